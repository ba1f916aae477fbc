import { Refusal } from '#service/frame/refusals.ts';

/** What the signed file could not show must not come to count as agreed. */
export async function demandWritable(text: string): Promise<void> {
  if (!(await canWriteAmong(text))(text))
    throw new Refusal(400, 'SIGN_FIELD_LETTERS', 'Some of these letters cannot be shown.');
}

/** Looks at `all` at once, and then tells for any part of it whether the signed file can show it. */
export async function canWriteAmong(all: string): Promise<(part: string) => boolean> {
  // On first use, so that the service starts quickly.
  const { unwritableLettersIn } = await import('./pdf-writing.ts');
  const unwritable = await unwritableLettersIn(all);
  return (part) => ![...part].some((letter) => unwritable.has(letter));
}
