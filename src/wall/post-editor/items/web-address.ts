/** Makes whole what people type for a page of the web. Nothing comes of what leads to none. */
export function webAddress(typed: string) {
  const address = /^[a-z]+:\/\//i.test(typed.trim()) ? typed.trim() : `https://${typed.trim()}`;
  if (!URL.canParse(address)) return null;
  const { protocol, hostname, username } = new URL(address);
  return /^https?:$/.test(protocol) && /[^.]\.[^.]/.test(hostname) && !username ? address : null;
}
