/** Converts a data URL or plain base64 text. */
export async function base64toBlob(text: string, contentType = '') {
  const address = text.startsWith('data:') ? text : `data:${contentType};base64,${text}`;
  return (await fetch(address)).blob();
}
