/** What a program writes that saves words in another script than the file can hold. */
const LOST_WORD = /(?<![\p{L}\p{N}?])\?{3,}(?![\p{L}\p{N}?])|^\?\?$/u;

export function hasLostLetters(text: string): boolean {
  return text.includes('\uFFFD') || LOST_WORD.test(text);
}
