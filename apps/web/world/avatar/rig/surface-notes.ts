import { z } from 'zod/mini';

/** The morph target that turns a surface of the masculine figure into the feminine one. */
export const FEMININE_TARGET = 'Feminine';

/** What our own models say about a surface, in its node's extras. Other models say nothing. */
export const surfaceNotesSchema = z.object({
  /** Worn by this figure only. */
  figure: z.optional(z.enum(['masculine', 'feminine'])),
  /** Not drawn while another surface covers this region, so it can never show through. */
  region: z.optional(z.string()),
  covers: z.optional(z.array(z.string())),
  /** Buttons, soles and the like, which a tint leaves alone. */
  keepsColour: z.optional(z.boolean()),
  /** Fewer triangles over the same vertices, for a person far away; see `packIndices`. */
  coarseIndices: z.optional(z.string()),
});

export type SurfaceNotes = z.infer<typeof surfaceNotesSchema>;
