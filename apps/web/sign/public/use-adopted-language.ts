import { useEffect, useState } from 'react';
import type { Language } from '#contracts/language.ts';
import { speakHere } from '#core/preferences/preferences.ts';

/**
 * Takes over the first language that it is given, on this page alone: whoever gets a document to
 * sign keeps their own everywhere else. After that the visitor's choice holds.
 */
export function useAdoptedLanguage(language: Language | undefined): void {
  const [adopted, setAdopted] = useState(language);
  if (language && !adopted) setAdopted(language);
  useEffect(() => (adopted ? speakHere(adopted) : undefined), [adopted]);
}
