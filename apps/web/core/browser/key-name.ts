/** In lower case. On a keyboard without Latin letters, the letter that has that place elsewhere. */
export function keyName(event: KeyboardEvent): string {
  // Filling in a form, the browser sends key events that name no key.
  if (!(event instanceof KeyboardEvent)) return '';
  const letterAtPlace = /^Key([A-Z])$/.exec(event.code)?.[1];
  const isLatin = /^[a-z]$/i.test(event.key);
  return (isLatin ? event.key : (letterAtPlace ?? event.key)).toLowerCase();
}
