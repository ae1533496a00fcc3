const files = 'assets/vendors/feedback-widget';

/** The help desk's own button; its vendor delivers both files. */
export function addFeedbackWidget() {
  const style = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: `${files}.css` });
  const script = Object.assign(document.createElement('script'), { src: `${files}.js` });
  document.head.append(style, script);
}
