import { Refusal } from '#service/frame/refusals.ts';

/** What the signed file could not show must not come to count as agreed. */
export async function demandWritable(text: string): Promise<void> {
  // On first use, so that the service starts quickly.
  const { canWrite } = await import('./pdf-writing.ts');
  if (!(await canWrite(text)))
    throw new Refusal(400, 'SIGN_FIELD_LETTERS', 'Use Latin or Arabic letters.');
}
