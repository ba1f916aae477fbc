/*
 * One table of rules yields both the Preferences type and the check made at run time, so a new
 * field needs a rule here and a value in the defaults, or the defaults no longer compile. Unknown
 * input goes through validPreferences field by field, and what comes back is a partial set, meant
 * to be spread over a complete one.
 */
import * as z from 'zod/mini';
import { COLOUR_PATTERN } from '#contracts/colours.ts';

/**
 * Both ends are allowed: with 0.5 to 1.5, a value of 1.5 passes and 1.51 fails.
 */
const between = (least: number, most: number) => z.number().check(z.gte(least), z.lte(most));
const Colour = z.string().check(z.regex(COLOUR_PATTERN));

const HudFlags = z.object({
  rail: z.boolean(),
  search: z.boolean(),
  minimap: z.boolean(),
  chatPreview: z.boolean(),
  meetingHints: z.boolean(),
  notifications: z.boolean(),
  controlLabels: z.boolean(),
});

const PREFERENCE_RULES = {
  quality: z.enum(['auto', 'low', 'medium', 'high', 'ultra']),
  renderScale: between(0.5, 1.5),
  shadows: z.boolean(),
  antialiasing: z.boolean(),
  camera: z.enum(['isometric', 'third-person', 'first-person']),
  sensitivity: between(0.2, 3),
  zoomSpeed: between(0.2, 3),
  volume: between(0, 1),
  reducedMotion: z.boolean(),
  uiScale: between(0.8, 1.5),
  language: z.enum(['en', 'ar']),
  debug: z.boolean(),
  debugBounds: z.boolean(),
  worldBackground: z.string().check(z.maxLength(40)),
  zoneOutlines: z.enum(['office', 'show', 'hide']),
  themeMode: z.enum(['dark', 'light', 'system']),
  accentPreset: z.enum([
    'blue',
    'violet',
    'cyan',
    'green',
    'orange',
    'rose',
    'monochrome',
    'custom',
  ]),
  customAccent: Colour,
  useOrganizationAccent: z.boolean(),
  /** By the id of the office world in which the accent was chosen. */
  organizationAccents: z.record(z.string(), Colour),
  glassTint: Colour,
  glassOpacity: between(0.5, 0.98),
  autoContrast: z.boolean(),
  hudPreset: z.enum(['minimal', 'balanced', 'full', 'custom']),
  hud: HudFlags,
  hudAutoHide: z.boolean(),
  dashboardLinked: z.boolean(),
};

export type PreferenceKey = keyof typeof PREFERENCE_RULES;
export type Preferences = { [Key in PreferenceKey]: z.infer<(typeof PREFERENCE_RULES)[Key]> };
export type HudFlags = z.infer<typeof HudFlags>;

const BALANCED_HUD: HudFlags = {
  rail: true,
  search: true,
  minimap: true,
  chatPreview: false,
  meetingHints: true,
  notifications: true,
  controlLabels: true,
};

/**
 * Each preset must name all the flags, and `satisfies` checks that while keeping the preset names
 * as known keys. There is no entry for 'custom', so that choice has to be handled before looking
 * one up here.
 */
export const HUD_PRESETS = {
  minimal: {
    rail: false,
    search: false,
    minimap: false,
    chatPreview: false,
    meetingHints: false,
    notifications: false,
    controlLabels: false,
  },
  balanced: BALANCED_HUD,
  full: { ...BALANCED_HUD, chatPreview: true },
} satisfies Record<string, HudFlags>;

export const DEFAULT_PREFERENCES: Preferences = {
  quality: 'auto',
  renderScale: 1,
  shadows: true,
  antialiasing: true,
  camera: 'isometric',
  sensitivity: 1,
  zoomSpeed: 1,
  volume: 0,
  reducedMotion: false,
  uiScale: 1,
  language: 'en',
  debug: false,
  debugBounds: false,
  worldBackground: '',
  zoneOutlines: 'office',
  themeMode: 'dark',
  accentPreset: 'blue',
  customAccent: '#6469ff',
  useOrganizationAccent: false,
  organizationAccents: {},
  glassTint: '#6469ff',
  glassOpacity: 0.72,
  autoContrast: true,
  hudPreset: 'balanced',
  hud: { ...BALANCED_HUD },
  hudAutoHide: false,
  dashboardLinked: false,
};

/** The members that are fields and pass their own rule: one bad field never costs the others. */
export function validPreferences(candidate: unknown): Partial<Preferences> {
  if (typeof candidate !== 'object' || candidate === null) return {};
  // A field that is absent reads as undefined, which no rule accepts, so it is left out of the
  // result and cannot overwrite a default. Keys without a rule are never looked up.
  const members = new Map(Object.entries(candidate));
  const passed = Object.entries(PREFERENCE_RULES).flatMap(([key, rule]) => {
    const result = z.safeParse(rule, members.get(key));
    // A nested value passes or fails as a whole: a `hud` of { rail: false } lacks the other flags
    // and is dropped entirely, and one bad colour in `organizationAccents` drops the whole record.
    return result.success ? [[key, result.data]] : [];
  });
  return Object.fromEntries(passed);
}
