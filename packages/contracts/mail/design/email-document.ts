import { z } from 'zod';
import {
  Address,
  BlockBox,
  BoxPadding,
  Colour,
  Condition,
  EmailBlock,
  ItemId,
} from './email-blocks.ts';
import { EmailDocumentSettings } from './email-look.ts';

const EmailColumn = z.object({
  id: ItemId,
  /** Percent of its section. */
  width: z.int().min(10).max(100),
  background: Colour.optional(),
  padding: BoxPadding.optional(),
  valign: z.enum(['top', 'middle', 'bottom']).optional(),
  blocks: z.array(EmailBlock).max(60),
});
export type EmailColumn = z.infer<typeof EmailColumn>;

const SectionMobileOverride = z.object({
  hidden: z.boolean().optional(),
  padding: BoxPadding.optional(),
  background: Colour.optional(),
});
export type SectionMobileOverride = z.infer<typeof SectionMobileOverride>;

export const EmailSection = z.object({
  id: ItemId,
  type: z.literal('section'),
  /** Left out of the mail that is sent. */
  hidden: z.boolean().optional(),
  condition: Condition,
  box: BlockBox.optional(),
  mobile: SectionMobileOverride.optional(),
  background: Colour.optional(),
  backgroundImage: Address.optional(),
  padding: BoxPadding.optional(),
  /** The background reaches over the whole page, not only over the mail's width. */
  fullWidth: z.boolean().optional(),
  columns: z
    .array(EmailColumn)
    .min(1)
    .max(4)
    .refine((columns) => columns.reduce((sum, { width }) => sum + width, 0) === 100, {
      message: 'Column widths must add up to 100',
    }),
});
export type EmailSection = z.infer<typeof EmailSection>;

/** The design of one mail. It is never changed in place: undo keeps earlier ones. */
export const EmailDocument = z.object({
  version: z.literal(1),
  settings: EmailDocumentSettings,
  sections: z.array(EmailSection).max(80),
});
export type EmailDocument = z.infer<typeof EmailDocument>;
