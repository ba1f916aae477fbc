import { foldSpelling } from './search-matching.ts';

const ARABIC = 'بتثجحخدذرزسشصضطظعغفقكلمنه';
const LATIN = 'bttjhkddrzsxsdtz.jfkklmnh';
const ALIKE: Record<string, string> = { g: 'j', q: 'k', c: 'k', v: 'f', p: 'b' };

/** The same for "Yusuf", "Youssef" and «يوسف»: each script writes vowels in its own way, or none. */
export function soundOfName(name: string): string {
  return foldSpelling(name)
    .replace(/(\p{L})\1/gu, '$1')
    .replace(/[ء-ي]/g, (letter) => LATIN[ARABIC.indexOf(letter)] ?? '')
    .replace(/h(?!\p{L})/gu, '')
    .replace(/[sc]h/g, 'x')
    .replace(/(?<=[ktdg])h/g, '')
    .replace(/[gqcvp]/g, (letter) => ALIKE[letter] ?? '')
    .replace(/[^bdfhjklmnrstxz]/g, '');
}
