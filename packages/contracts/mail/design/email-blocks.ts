/*
 * Defines the blocks that a mail design is built from, as schemas that check input and supply the
 * types. Small shared pieces, such as colours, paddings and the fields in `common`, are put
 * together into one schema for each kind of block. `EmailBlock` joins these into a union told
 * apart by `type`, from which the block types at the end are derived.
 */
import { z } from 'zod';
import { MAIL_COLOUR_PATTERN } from '#contracts/colours.ts';
import { BLOCK_LENGTHS, MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';

export const Colour = z.string().regex(MAIL_COLOUR_PATTERN, 'Use a hex colour');

/**
 * Between 1 and 40 letters, digits, underscores or hyphens; an empty id fails.
 */
export const ItemId = z.string().regex(/^[a-zA-Z0-9_-]{1,40}$/);

export const Address = z.string().max(MAX_WEB_ADDRESS_LENGTH);

/**
 * Whole numbers from 0 up to and including `most`, so 12.5 and -1 both fail.
 */
const pixels = (most: number) => z.int().min(0).max(most);

/**
 * A padding names all four sides. One that sets only `top` fails; a side without space is written
 * as 0.
 */
export const BoxPadding = z.object({
  top: pixels(120),
  right: pixels(120),
  bottom: pixels(120),
  left: pixels(120),
});
export type BoxPadding = z.infer<typeof BoxPadding>;

const Alignment = z.enum(['left', 'center', 'right']);
export type Alignment = z.infer<typeof Alignment>;

/** A frame around a block or a section. */
export const BlockBox = z.object({
  margin: BoxPadding.optional(),
  border: z
    .object({
      width: pixels(20),
      color: Colour,
      style: z.enum(['solid', 'dashed', 'dotted']).optional(),
    })
    .optional(),
  radius: pixels(64).optional(),
  background: Colour.optional(),
});
export type BlockBox = z.infer<typeof BlockBox>;

/** What differs on screens narrower than the mail; anything left out is as on wide ones. */
const BlockMobileOverride = z.object({
  hidden: z.boolean().optional(),
  align: Alignment.optional(),
  fontSize: pixels(96).optional(),
  padding: BoxPadding.optional(),
  width: pixels(1200).optional(),
  height: pixels(1200).optional(),
});
export type BlockMobileOverride = z.infer<typeof BlockMobileOverride>;

/** Nothing here sets a condition. Designs that carry one keep it. */
export const Condition = z.string().max(200).optional();

/**
 * A plain object rather than a schema, so that each block can spread it beside its own `type`. A
 * field added here reaches every block.
 */
const common = {
  id: ItemId,
  /** Left out of the mail that is sent. */
  hidden: z.boolean().optional(),
  condition: Condition,
  box: BlockBox.optional(),
  mobile: BlockMobileOverride.optional(),
};
/**
 * These three are named after the fields they fill, so that blocks can list them in short form.
 * They are optional already.
 */
const padding = BoxPadding.optional();
const align = Alignment.optional();
const color = Colour.optional();

/**
 * A heading without a `level` is parsed as level 1, so code that reads a parsed block finds a
 * number there.
 */
const HeadingBlock = z.object({
  ...common,
  type: z.literal('heading'),
  level: z.union([z.literal(1), z.literal(2), z.literal(3)]).default(1),
  text: z.string().max(BLOCK_LENGTHS.heading),
  align,
  color,
  fontSize: pixels(96).optional(),
  lineHeight: z.number().min(0.8).max(3).optional(),
  fontWeight: z.enum(['normal', 'bold']).optional(),
  padding,
});

const TextBlock = z.object({
  ...common,
  type: z.literal('text'),
  html: z.string().max(BLOCK_LENGTHS.text),
  align,
  color,
  fontSize: pixels(72).optional(),
  lineHeight: z.number().min(0.8).max(3).optional(),
  padding,
});

/**
 * A crop needs its height, while the focus may be left out: `{ height: 200 }` is parsed as `{
 * height: 200, focus: 'center' }`.
 */
const ImageBlock = z.object({
  ...common,
  type: z.literal('image'),
  src: Address,
  alt: z.string().max(BLOCK_LENGTHS.alt.image).default(''),
  width: pixels(1200).optional(),
  align,
  link: Address.optional(),
  radius: pixels(64).optional(),
  padding,
  crop: z
    .object({ height: pixels(1200), focus: z.enum(['top', 'center', 'bottom']).default('center') })
    .optional(),
});
export type ImageBlock = z.infer<typeof ImageBlock>;

/**
 * `background` and `innerPadding` reuse the shared `color` and `padding` checks under other names,
 * so a change to those applies here too.
 */
const ButtonBlock = z.object({
  ...common,
  type: z.literal('button'),
  text: z.string().max(BLOCK_LENGTHS.button),
  url: Address,
  align,
  background: color,
  color,
  radius: pixels(64).optional(),
  fontSize: pixels(48).optional(),
  fullWidth: z.boolean().optional(),
  /** Between the button's edge and its text; `padding` lies around the button. */
  innerPadding: padding,
  padding,
});
export type ButtonBlock = z.infer<typeof ButtonBlock>;

const DividerBlock = z.object({
  ...common,
  type: z.literal('divider'),
  color,
  thickness: pixels(20).optional(),
  width: z.int().min(10).max(100).optional(),
  padding,
});

/**
 * A missing height becomes 24. A height of 0 is kept, since a default replaces only what is
 * undefined.
 */
const SpacerBlock = z.object({
  ...common,
  type: z.literal('spacer'),
  height: pixels(240).default(24),
});

export const SOCIAL_NETWORKS = [
  'facebook',
  'instagram',
  'x',
  'linkedin',
  'youtube',
  'tiktok',
  'telegram',
  'whatsapp',
  'website',
] as const;
export type SocialNetwork = (typeof SOCIAL_NETWORKS)[number];

/**
 * There are 9 networks but room for 12 links, and a network may appear more than once.
 */
const SocialBlock = z.object({
  ...common,
  type: z.literal('social'),
  links: z
    .array(
      z.object({
        network: z.enum(SOCIAL_NETWORKS),
        url: Address,
        label: z.string().max(BLOCK_LENGTHS.socialLabel).optional(),
      }),
    )
    .max(12),
  align,
  color,
  padding,
});
export type SocialBlock = z.infer<typeof SocialBlock>;

/**
 * Unlike an image block, a logo may come without `src`, so code that draws it has to handle that
 * case.
 */
const LogoBlock = z.object({
  ...common,
  type: z.literal('logo'),
  src: Address.optional(),
  alt: z.string().max(BLOCK_LENGTHS.alt.logo).default(''),
  width: pixels(600).optional(),
  align,
  link: Address.optional(),
  padding,
});

const MenuBlock = z.object({
  ...common,
  type: z.literal('menu'),
  items: z
    .array(z.object({ label: z.string().max(BLOCK_LENGTHS.menuLabel), url: Address }))
    .max(10),
  align,
  color,
  fontSize: pixels(48).optional(),
  padding,
});

const HtmlBlock = z.object({
  ...common,
  type: z.literal('html'),
  html: z.string().max(BLOCK_LENGTHS.html),
  padding,
});
export type HtmlBlock = z.infer<typeof HtmlBlock>;

/**
 * An id and the type are enough: the rest is parsed as empty `html` with the address shown.
 */
const FooterBlock = z.object({
  ...common,
  type: z.literal('footer'),
  html: z.string().max(BLOCK_LENGTHS.footer).default(''),
  /** The company's postal address. */
  showAddress: z.boolean().default(true),
  align,
  color,
  fontSize: pixels(48).optional(),
  padding,
});

/**
 * The default text stands in only when `text` is left out; an empty string passes and stays empty.
 */
const UnsubscribeBlock = z.object({
  ...common,
  type: z.literal('unsubscribe'),
  text: z.string().max(BLOCK_LENGTHS.unsubscribe).default('Unsubscribe'),
  /** The text of a second link, which leads to the preference centre. */
  preferenceText: z.string().max(BLOCK_LENGTHS.unsubscribe).optional(),
  align,
  color,
  fontSize: pixels(48).optional(),
  padding,
});

/**
 * The value of `type` picks the one schema that is then applied, so errors concern that kind of
 * block alone, and an unknown type fails. A new block has to be listed here to be accepted and to
 * appear in the types below.
 */
export const EmailBlock = z.discriminatedUnion('type', [
  HeadingBlock,
  TextBlock,
  ImageBlock,
  ButtonBlock,
  DividerBlock,
  SpacerBlock,
  SocialBlock,
  LogoBlock,
  MenuBlock,
  HtmlBlock,
  FooterBlock,
  UnsubscribeBlock,
]);
/**
 * The type after parsing: fields with a default, such as `alt` of an image, are always present,
 * though input may omit them.
 */
export type EmailBlock = z.infer<typeof EmailBlock>;
export type BlockType = EmailBlock['type'];
/**
 * Picks blocks by their `type`: `BlockOf<'image'>` is the image block, and `BlockOf<'image' |
 * 'logo'>` is either of the two.
 */
export type BlockOf<Type extends BlockType> = Extract<EmailBlock, { type: Type }>;
