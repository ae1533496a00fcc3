/** Takes a data address as well. */
export async function base64toBlob(text: string, contentType = '') {
  const address = text.startsWith('data:') ? text : `data:${contentType};base64,${text}`;
  return (await fetch(address)).blob();
}
