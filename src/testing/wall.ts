import { provideStates } from '@ngxs/store';
import { setUpChat } from './chat';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { DashboardPost } from '~/core/models/dashboard-post';
import { DashboardPostSearch } from '~/wall/data/dashboard-post-search';
import { CreatePost, SearchPosts } from '~/wall/data/dashboard.actions';
import { DashboardState } from '~/wall/data/dashboard.state';
import type { DashboardStateModel } from '~/wall/data/dashboard.token';

/** The chat's and the wall's slices. Person 1 owns team 1. */
export function setUpWall(...providers: Parameters<typeof setUpChat>) {
  const chat = setUpChat([provideStates([DashboardState, HaveChangesState]), ...(providers[0] ?? [])]);
  const { store, requestsTo } = chat;
  const wall = () => store.selectSnapshot(state => state.dashboardState as DashboardStateModel);
  /** The requests for posts that have come since the last call. */
  const pages = () => requestsTo('DashboardPost/Search');
  const search = (query = '') => {
    store.dispatch(new SearchPosts(new DashboardPostSearch({ query })));
    return pages().at(-1)!;
  };
  /** Gives the request that creates it, once the server has named this window's team. */
  const create = (comment: string, programId = 1) => {
    store.dispatch(new CreatePost(aPost(0, { comment, programId })));
    chat.agreeOnTeam(programId);
    return requestsTo('DashboardPost/Create')[0];
  };
  return { ...chat, wall, pages, search, create, ids: () => wall().posts.map(({ id }) => id) };
}

/** The higher its number, the newer it is. */
export function aPost(id: number, fields: Partial<DashboardPost> = {}) {
  return new DashboardPost({ id, programId: 1, personId: 2, createDate: id, comment: '<p>Hall B</p>', ...fields });
}
