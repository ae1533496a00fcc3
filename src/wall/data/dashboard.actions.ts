export class InitialLoadPosts {
  static readonly type = '[Dashboard] Initial load posts';
}
