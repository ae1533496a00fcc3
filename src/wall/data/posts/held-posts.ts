import type { PostsChange } from './post-changes';
import type { DashboardPostItem } from '../dashboard-post-item';
import type { DashboardStateModel } from '../dashboard.token';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { isFound } from '~/core/helpers/name-search';

type Posts = readonly DashboardPostItem[];
type Wall = Pick<
  DashboardStateModel,
  'posts' | 'singlePost' | 'selectedPost' | 'currentSearch' | 'loadedFrom' | 'unsavedPosts' | 'wereRemoved'
>;

export function findPost({ singlePost, posts }: Pick<Wall, 'singlePost' | 'posts'>, postId: number) {
  return singlePost?.id === postId ? singlePost : posts.find(({ id }) => id === postId);
}

/** The wall after a change. A post that is deleted while somebody writes in it stays until the text is given up. */
export function changeWall(wall: Wall, change: PostsChange) {
  const stays = ({ id, isPermanentlyDeleted, unsentComment }: DashboardPostItem) =>
    !isPermanentlyDeleted || !!unsentComment || wall.unsavedPosts.some(({ postId }) => postId === id);
  const changeOne = (held: DashboardPostItem | null) =>
    (held && change([held], ({ id }) => id === held.id).find(stays)) ?? null;

  const posts = change(wall.posts, post => isHit(wall, post))
    .filter(post => stays(post) && isLoaded(wall, post))
    .toSorted(inWallOrder);
  return {
    posts,
    singlePost: changeOne(wall.singlePost),
    selectedPost: changeOne(wall.selectedPost),
    wereRemoved: wall.wereRemoved || posts.length < wall.posts.length,
  };
}

/** `later` is what was told since the page was asked for. */
export function showFirstPage(wall: Wall, page: Posts, later: PostsChange) {
  const stillWritten = wall.posts.filter(({ isPermanentlyDeleted }) => isPermanentlyDeleted);
  const loadedFrom = page.at(-1)?.createDate ?? 0;
  const shown = changeWall({ ...wall, posts: [...stillWritten, ...page], loadedFrom }, later);
  return { ...shown, loadedFrom, wereRemoved: false };
}

/** A page that brings nothing new is the last one. */
export function addPage(wall: Wall, page: Posts, later: PostsChange) {
  const fresh = page.filter(({ id }) => !wall.posts.some(held => held.id === id));
  const loadedFrom = fresh.at(-1)?.createDate ?? 0;
  const shown = changeWall({ ...wall, posts: [...wall.posts, ...fresh], loadedFrom }, later);
  return { ...shown, loadedFrom, wereRemoved: false };
}

function isHit({ currentSearch }: Wall, { comment, personName }: DashboardPostItem) {
  return isFound(currentSearch, HtmlTextHelper.extractText(comment), personName);
}

/** An older post comes with its page. */
function isLoaded({ loadedFrom }: Wall, { createDate, isFavorite, isPermanentlyDeleted }: DashboardPostItem) {
  return createDate >= loadedFrom || isFavorite || isPermanentlyDeleted;
}

/** The featured post, then the newest first, as the server pages them. */
function inWallOrder(one: DashboardPostItem, other: DashboardPostItem) {
  return (
    Number(!!other.isFavorite) - Number(!!one.isFavorite) || other.createDate - one.createDate || other.id - one.id
  );
}
