import { z } from 'zod';

/** What marketing mail's lists in pages are asked with. */
export const PageQuery = z.object({ limit: z.string().optional(), cursor: z.string().optional() });
