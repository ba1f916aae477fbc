import * as fontkit from 'fontkit';
import { ARABIC } from './writable-letters.ts';

/**
 * Whoever copies from a file has its Arabic turned round letter by letter, also where two are drawn
 * as one: these are named in that order, or "لا" would be pasted as "ال".
 */
export const copyableLetters = {
  create(...file: Parameters<typeof fontkit.create>) {
    const font = fontkit.create(...file);
    if (!font || 'fonts' in font) throw new Error('The file holds no single font.');
    const draw = font.layout.bind(font);
    // The font keeps each glyph that it has drawn.
    const turned = new WeakSet<fontkit.Glyph>();
    function layout(text: string, features?: string[]) {
      const run = draw(text, features);
      for (const glyph of run.glyphs) {
        if (turned.has(glyph) || !ARABIC.test(String.fromCodePoint(...glyph.codePoints))) continue;
        turned.add(glyph);
        glyph.codePoints.reverse();
      }
      return run;
    }
    return Object.assign(font, { layout });
  },
};
