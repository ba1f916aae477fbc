export function sentencesOf(text: string): string[] {
  return text.split(/(?<=[.!?؟])\s+|\s*\n\s*/).filter(Boolean);
}

/** The sentences that were passed on to nobody as they were written. */
export function ownWords(note: string | null, passedOn: readonly (string | null)[]): string {
  const isOwn = (sentence: string) => !passedOn.some((text) => text?.includes(sentence));
  return sentencesOf(note ?? '')
    .filter(isOwn)
    .join(' ');
}
