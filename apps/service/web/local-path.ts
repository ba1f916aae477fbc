import { z } from 'zod';

/** A path on this origin to send a browser to. Browsers would read "//" and "/\" as a host. */
export const LocalPath = z
  .string()
  .max(512)
  .regex(/^\/(?!\/)[^\\\s]*$/, 'Expected a path of this application');
