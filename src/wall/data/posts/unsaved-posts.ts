import { FormControl } from '@angular/forms';
import type { DashboardStateModel, UnsavedPost } from '../dashboard.token';
import { withoutUploads } from '../post-text/unsaved-pictures';
import type { DashboardPost } from '~/core/models/dashboard-post';
import { KeptWork } from '~/core/session/kept-work';
import { FormValidators } from '~/shared/validators/form-validators';

type Writing = Pick<DashboardStateModel, 'unsavedPosts' | 'files'>;

const place = 'wall';

/** The latest text of a post takes the place of the former one. What says nothing new is not kept. */
export function keepUnsaved(unsavedPosts: readonly UnsavedPost[], latest: UnsavedPost, saved?: DashboardPost) {
  const others = withoutUnsaved(unsavedPosts, latest);
  return isChanged(latest, saved) ? [...others, latest] : others;
}

export function withoutUnsaved(
  unsavedPosts: readonly UnsavedPost[],
  { teamId, postId }: Pick<UnsavedPost, 'teamId' | 'postId'>,
) {
  return unsavedPosts.filter(other => other.teamId !== teamId || other.postId !== postId);
}

/** What outlives the page, by team. */
export function unsavedWork({ unsavedPosts, files }: Writing) {
  const written = unsavedPosts.map(post => ({ ...post, comment: withoutUploads(post.comment, files) }));
  const teamIds = new Set(written.map(({ teamId }) => teamId));
  return [...teamIds].map(teamId => ({ teamId, place, work: written.filter(post => post.teamId === teamId) }));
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

function isChanged({ postId, comment, isDisableComments }: UnsavedPost, saved?: DashboardPost) {
  if (!postId) return !FormValidators.noEmptyRecordValidator(new FormControl(comment));
  return comment !== saved?.comment || (isDisableComments ?? !!saved.isDisableComments) !== !!saved.isDisableComments;
}
