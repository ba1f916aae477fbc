/*
 * Changes what a block says or shows: its words are replaced or cut to the first sentence, or its
 * image gives way to the next in the library. Both skills start from the block that is meant, and
 * return undefined when it is of another kind or would stay as it is.
 */
import { plainTextOf } from '#service/bytes/plain-text.ts';
import { blockName, meantBlock, type Skill } from './task.ts';

/**
 * Takes 1 to 1000 characters between quotation marks. The two marks need not be a pair.
 */
const QUOTED = /["“”«]([^"“”«»]{1,1000})["“”»]/;
const SHORTER = /\bshort(er|en)\b|اختصر|أقصر|قصّر/i;
const ANOTHER_PICTURE = /\b(replace|change|swap|another|different|new)\b|استبدل|بدّل|بدل|غيّر|غير/i;

export const rewrite: Skill = (task) => {
  const { intent, say } = task;
  const quoted = QUOTED.exec(intent)?.[1];
  const isShorter = SHORTER.test(intent);
  const block = meantBlock(task);
  if (!block || !(quoted || isShorter)) return undefined;
  if (block.type !== 'text' && block.type !== 'heading' && block.type !== 'button')
    return undefined;
  // Line breaks and runs of blanks become single blanks, so that a sentence can be found across
  // lines.
  const present = block.type === 'text' ? plainTextOf(block.html).replace(/\s+/g, ' ') : block.text;
  // Quoted words win over a wish for something shorter.
  const text = quoted ?? firstSentence(present);
  if (text === present) return undefined;
  const name = blockName(block.type, task);
  return {
    summary: quoted
      ? say(`The ${name} reads as you wrote it.`, `نص ${name} الآن كما كتبته.`)
      : say(`The ${name} keeps its first sentence.`, `اختصار ${name} إلى الجملة الأولى.`),
    operations: [{ op: 'rewriteText', blockId: block.id, text }],
  };
};

export const replacePicture: Skill = (task) => {
  const block = meantBlock(task);
  if (block?.type !== 'image' || !ANOTHER_PICTURE.test(task.intent)) return undefined;
  const { pictures, say } = task;
  // An image from outside the library gives -1 and so starts at the first picture; the last one
  // wraps round to the first. An empty library yields NaN as the index, hence undefined, which the
  // next line catches.
  const next = pictures[(pictures.findIndex(({ src }) => src === block.src) + 1) % pictures.length];
  if (!next || next.src === block.src) return undefined;
  return {
    summary: say(
      'The image is replaced by another of your library.',
      'تُستبدل الصورة بأخرى من مكتبتك.',
    ),
    operations: [{ op: 'replaceImage', blockId: block.id, ...next }],
  };
};

function firstSentence(text: string): string {
  // A mark ends the sentence only before a blank or the end: "Costs 3.5 dirhams. Order now." gives
  // "Costs 3.5 dirhams." Without such a mark the text stays whole.
  return /^.+?[.!?؟](?=\s|$)/.exec(text)?.[0] ?? text;
}
