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

const ButtonSettings = z.object({
  background: Colour.default('#6469ff'),
  color: Colour.default('#ffffff'),
  radius: z.int().min(0).max(64).default(8),
  fontSize: z.int().min(0).max(48).default(16),
  padding: BoxPadding.default({ top: 12, right: 24, bottom: 12, left: 24 }),
});

export const EmailDocumentSettings = z.object({
  contentWidth: z.int().min(320).max(800).default(600),
  pageBackground: Colour.default('#f3f4f8'),
  contentBackground: Colour.default('#ffffff'),
  textColor: Colour.default('#14161c'),
  headingColor: Colour.default('#14161c'),
  linkColor: Colour.default('#6469ff'),
  fontFamily: z.string().max(200).default('Helvetica, Arial, sans-serif'),
  fontSize: z.int().min(10).max(32).default(16),
  lineHeight: z.number().min(1).max(2.5).default(1.6),
  direction: z.enum(['ltr', 'rtl']).default('ltr'),
  language: z.string().max(10).default('en'),
  button: ButtonSettings.prefault({}),
});
export type EmailDocumentSettings = z.infer<typeof EmailDocumentSettings>;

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
