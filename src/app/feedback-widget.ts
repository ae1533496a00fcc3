const files = 'assets/vendors/feedback-widget';

/** The help desk's own button; its vendor delivers both files. */
export function addFeedbackWidget() {
  const style = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: `${files}.css` });
  // While a sheet that applies is on its way, Safari draws nothing new. A change of the link would fetch it again.
  style.media = 'print';
  style.onload = () => (style.sheet!.media.mediaText = 'all');
  const script = Object.assign(document.createElement('script'), { src: `${files}.js` });
  document.head.append(style, script);
}
