/*
 * Defines what a chat widget can be set to, and derives its types from the same schemas that check
 * it. Small helpers for texts, links, colours and offsets are put together into launcher, starters
 * and page rules, and these into widgetSettingsSchema. Defaults are filled in while parsing, so
 * the output types have those fields present even where the input left them out. SupportWidget
 * then adds to the settings what belongs to a stored widget, such as its draft, its assets and its
 * version.
 */
import { z } from 'zod';
import { domainSchema } from '#contracts/domain-names.ts';
import { visibleName } from '#contracts/names.ts';
import { keptMemberOf, type Open } from '#contracts/open-set.ts';
import {
  MAX_LAUNCHER_OFFSET,
  MAX_PAGE_RULES,
  MAX_STARTERS,
  WIDGET_LENGTHS,
} from './support-limits.ts';
import { DEFAULT_WIDGET_ACCENT, isWidgetColour } from './widget-colours.ts';

/**
 * Letters, digits, underscore, slash, dot and hyphen only: "/pricing" fits, while
 * "/pricing?plan=1" does not because of the question mark and the equals sign.
 */
export const PAGE_MATCH = /^[\w/.-]{1,80}$/;

export const SECURE_LINK = /^https:\/\/[^\s"'<>]{1,492}$/;

/**
 * Missing text becomes '', but null is refused, since a default stands in for undefined only.
 * Nothing is trimmed.
 */
const text = (max: number) => z.string().max(max).default('');

const colour = z.string().refine((value): boolean => isWidgetColour(value), 'Not a colour');

/**
 * A missing offset is 16, but 0 is a real value and is kept.
 */
const offset = z.int().min(0).max(MAX_LAUNCHER_OFFSET).default(16);

const reference = z.string().nullable().default(null);

const link = z.string().regex(SECURE_LINK).nullable().default(null);

/**
 * Has no default of its own. Only when prechat is missing altogether do its fallbacks apply: name
 * and email optional, phone off.
 */
const question = keptMemberOf(['off', 'optional', 'required']);

/**
 * prefault, unlike default, sends its value through the schema. So a missing placement('circle')
 * comes out as circle, md and 16 by 16; default({}) would hand back the bare {} without these. The
 * shape passed in is only the fallback, and either shape may be chosen for desktop and mobile.
 */
const placement = (shape: 'pill' | 'circle') =>
  z
    .object({
      shape: z.enum(['pill', 'circle']).default(shape),
      size: z.enum(['md', 'lg']).default('md'),
      offsetX: offset,
      offsetY: offset,
    })
    .prefault({});

// Loose: what a newer widget has added to launcher or experience survives an older page's save.
const launcherSchema = z.looseObject({
  background: colour.nullable().default(null),
  foreground: colour.nullable().default(null),
  labelEn: text(WIDGET_LENGTHS.buttonLabel),
  labelAr: text(WIDGET_LENGTHS.buttonLabel),
  desktop: placement('pill'),
  mobile: placement('circle'),
});

/**
 * Only the launcher itself is loose. An unknown key beside it, or inside its desktop or mobile
 * placement, is dropped.
 */
export const appearanceSchema = z.object({ launcher: launcherSchema.prefault({}) });

const starterSchema = z.object({
  id: z.string().min(1).max(40),
  kind: keptMemberOf(['message', 'help', 'history']),
  labelEn: text(WIDGET_LENGTHS.starterLabel),
  labelAr: text(WIDGET_LENGTHS.starterLabel),
  hintEn: text(WIDGET_LENGTHS.starterHint),
  hintAr: text(WIDGET_LENGTHS.starterHint),
});

/**
 * An empty greeting or lead passes, but match has no default, so a rule without it is refused.
 */
const pageRuleSchema = z.object({
  id: z.string().min(1).max(40),
  match: z.string().regex(PAGE_MATCH),
  greetingEn: text(WIDGET_LENGTHS.greeting),
  greetingAr: text(WIDGET_LENGTHS.greeting),
  leadEn: text(WIDGET_LENGTHS.lead),
  leadAr: text(WIDGET_LENGTHS.lead),
  starterIds: z.array(z.string()).max(MAX_STARTERS).default([]),
});

/**
 * Stands in when the starters are missing; an empty list is kept as it is. These entries go
 * through starterSchema and the maximum too, so MAX_STARTERS must not fall below three and the
 * texts must keep within WIDGET_LENGTHS.
 */
export const DEFAULT_STARTERS: readonly ConversationStarter[] = [
  {
    id: 'ask',
    kind: 'message',
    labelEn: 'Ask a question',
    labelAr: 'اطرح سؤالاً',
    hintEn: 'Write to our team',
    hintAr: 'راسل فريقنا',
  },
  {
    id: 'help',
    kind: 'help',
    labelEn: 'Find an answer',
    labelAr: 'ابحث عن إجابة',
    hintEn: 'Search our help articles',
    hintAr: 'ابحث في مقالات المساعدة',
  },
  {
    id: 'history',
    kind: 'history',
    labelEn: 'Continue a conversation',
    labelAr: 'تابع محادثة',
    hintEn: 'See your earlier messages',
    hintAr: 'اطّلع على رسائلك السابقة',
  },
];

/**
 * Loose for its own keys only: an unknown key inside a starter or a page rule is dropped.
 */
const experienceSchema = z.looseObject({
  starters: z
    .array(starterSchema)
    .max(MAX_STARTERS)
    .prefault([...DEFAULT_STARTERS]),
  contexts: z.array(pageRuleSchema).max(MAX_PAGE_RULES).default([]),
  help: z.boolean().default(true),
  history: z.boolean().default(true),
});

/** Everything but the name has its default. */
export const widgetSettingsSchema = z.object({
  name: visibleName({ max: 120 }),
  status: keptMemberOf(['active', 'disabled']).default('active'),
  inboxId: reference,
  queueId: reference,
  businessHoursId: reference,
  brandName: text(WIDGET_LENGTHS.brandName),
  welcomeMessage: text(WIDGET_LENGTHS.message),
  offlineMessage: text(WIDGET_LENGTHS.message),
  language: keptMemberOf(['auto', 'en', 'ar']).default('auto'),
  position: keptMemberOf(['start', 'end']).default('end'),
  buttonLabel: text(WIDGET_LENGTHS.buttonLabel),
  accent: colour.default(DEFAULT_WIDGET_ACCENT),
  offlineBehavior: keptMemberOf(['form', 'message', 'hide']).default('form'),
  prechat: z
    .object({ enabled: z.boolean(), name: question, email: question, phone: question })
    .prefault({ enabled: false, name: 'optional', email: 'optional', phone: 'off' }),
  allowedDomains: z.array(domainSchema).default([]),
  uploadsEnabled: z.boolean().default(true),
  soundEnabled: z.boolean().default(true),
  privacyUrl: link,
  termsUrl: link,
  directLinkEnabled: z.boolean().default(true),
  csatEnabled: z.boolean().default(true),
  theme: keptMemberOf(['light', 'dark', 'auto']).default('light'),
  appearance: appearanceSchema.prefault({}),
  experience: experienceSchema.prefault({}),
  typingMode: keptMemberOf(['off', 'indicator', 'preview']).default('indicator'),
});

export type LauncherAppearance = z.output<typeof launcherSchema>;

export type ConversationStarter = z.output<typeof starterSchema>;

export type PageRule = z.output<typeof pageRuleSchema>;

export type WidgetExperience = z.output<typeof experienceSchema>;

/**
 * The settings after parsing, with the defaults in place. A form that has yet to be parsed may
 * hold less than this type promises.
 */
export type WidgetSettings = z.output<typeof widgetSettingsSchema>;

/**
 * Desktop and mobile have the same type, as they differ only in their default shape.
 */
export type LauncherPlacement = LauncherAppearance['desktop'];

/**
 * A kind added here becomes a required key of assets in SupportWidget.
 */
export const WIDGET_ASSET_KINDS = ['logoLight', 'logoDark', 'aiAvatar', 'launcherIcon'] as const;

export type WidgetAssetKind = (typeof WIDGET_ASSET_KINDS)[number];

/** The settings at its top level are the published ones. */
export interface SupportWidget extends WidgetSettings {
  id: string;
  publicId: string;
  /**
   * A complete set of settings, not just the fields that differ from the published ones.
   */
  draft: { settings: WidgetSettings } | null;
  install: { snippet: string; directLink: string; embedUrl: string };
  visitorTracking: boolean;
  lastActivityAt: string | null;
  assets: Record<WidgetAssetKind, string | null>;
  version: number;
}

export interface WidgetVersion {
  number: number;
  current: boolean;
  source: Open<'initial' | 'publish' | 'restore'>;
  restoredFrom: number | null;
  createdAt: string;
  createdByName: string;
}
