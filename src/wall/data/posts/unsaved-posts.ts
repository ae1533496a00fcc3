import { FormControl } from '@angular/forms';
import type { DashboardStateModel, UnsavedPost } from '../dashboard.token';
import { withoutUploads } from '../post-text/unsaved-pictures';
import type { DashboardPost } from '~/core/models/dashboard-post';
import { KeptWork } from '~/core/session/kept-work';
import { FormValidators } from '~/shared/validators/form-validators';

type Writing = Pick<DashboardStateModel, 'unsavedPosts' | 'files'>;
type Place = Pick<UnsavedPost, 'teamId' | 'postId'>;

const place = 'wall';

/** The latest text of a post takes the place of the one before. What says nothing new is not kept. */
export function keepUnsaved(unsavedPosts: readonly UnsavedPost[], latest: UnsavedPost, saved?: DashboardPost) {
  const held = findUnsaved(unsavedPosts, latest);
  const written = {
    ...held,
    ...latest,
    former: latest.former ?? held?.former ?? saved?.comment,
    hasLostPictures: held?.hasLostPictures && !latest.comment.includes('blob:'),
  };
  const others = withoutUnsaved(unsavedPosts, latest);
  return isChanged(written, saved) ? [...others, written] : others;
}

export function findUnsaved(unsavedPosts: readonly UnsavedPost[], { teamId, postId }: Place) {
  return unsavedPosts.find(other => other.teamId === teamId && other.postId === postId);
}

export function withoutUnsaved(unsavedPosts: readonly UnsavedPost[], { teamId, postId }: Place) {
  return unsavedPosts.filter(other => other.teamId !== teamId || other.postId !== postId);
}

/** What outlives the page, by team. */
export function unsavedWork({ unsavedPosts, files }: Writing) {
  const written = unsavedPosts.map(post => ({
    ...post,
    comment: withoutUploads(post.comment, files),
    hasLostPictures: post.hasLostPictures || files.some(({ uuid }) => post.comment.includes(uuid)),
    isOnItsWay: false,
  }));
  const teamIds = new Set(written.map(({ teamId }) => teamId));
  return [...teamIds].map(teamId => ({
    teamId,
    place,
    work: written.filter(post => post.teamId === teamId),
    isSent: unsavedPosts.every(post => post.teamId !== teamId || post.isOnItsWay),
  }));
}

/** What was being written in the team when it was last open, here or on a former page. */
export function returnTo(teamId: number, unsavedPosts: readonly UnsavedPost[]) {
  const held = unsavedPosts.filter(post => post.teamId === teamId);
  const kept = KeptWork.take<UnsavedPost[]>({ teamId, place }) ?? [];
  const missing = kept.filter(({ postId }) => !held.some(post => post.postId === postId));
  return {
    unsavedPosts: [...unsavedPosts, ...missing],
    editedPostIds: [...held, ...missing].map(({ postId }) => postId),
  };
}

function isChanged({ postId, comment, isDisableComments, former, sent }: UnsavedPost, saved?: DashboardPost) {
  if (!postId) return !FormValidators.noEmptyRecordValidator(new FormControl(comment));
  if (sent) return true;
  return comment !== former || (isDisableComments ?? !!saved?.isDisableComments) !== !!saved?.isDisableComments;
}
