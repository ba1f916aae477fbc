import { MAX_LOGO_BYTES } from '#contracts/uploads.ts';

export const LOGO_TYPES = ['image/png', 'image/jpeg', 'image/webp'];

/** Why the file is not sent at all. */
export function logoProblem({ type, size }: Pick<File, 'type' | 'size'>) {
  if (!LOGO_TYPES.includes(type)) return 'logoType';
  return size > MAX_LOGO_BYTES ? 'logoTooLarge' : null;
}
