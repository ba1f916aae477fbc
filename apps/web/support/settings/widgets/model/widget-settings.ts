/*
 * Moves widget settings between their three forms: schema defaults, an editable copy of a stored
 * record, and the cleaned version that is sent and previewed. Editing works on copies, so neither
 * the loaded record nor the shared default starters change. Normalizing comes last and builds new
 * objects from whatever the editor holds.
 */
import type { ReadinessCheck } from '#contracts/support/readiness.ts';
import { MAX_STARTERS } from '#contracts/support/support-limits.ts';
import {
  appearanceSchema,
  type ConversationStarter,
  DEFAULT_STARTERS,
  type LauncherAppearance,
  type SupportWidget,
  type WidgetSettings,
  widgetSettingsSchema,
} from '#contracts/support/widget.ts';

/**
 * Taken from the schema, so a copy leaves out whatever else a record carries, such as its draft,
 * and picks up new settings fields by itself.
 */
const SETTINGS_FIELDS = Object.keys(widgetSettingsSchema.shape) as (keyof WidgetSettings)[];

export function defaultWidgetSettings(): WidgetSettings {
  // The name serves only for the parse and is then blanked, so a new widget fails the name check
  // until one is typed.
  return { ...widgetSettingsSchema.parse({ name: 'New' }), name: '' };
}

export function defaultLauncher(): LauncherAppearance {
  return appearanceSchema.parse({}).launcher;
}

export function defaultStarters(): ConversationStarter[] {
  // Each starter is copied, since editing a shared object would change the defaults for later
  // widgets.
  return DEFAULT_STARTERS.map((starter) => ({ ...starter }));
}

/** Only the settings of a record, sharing nothing with it. */
function copyWidgetSettings(record: WidgetSettings): WidgetSettings {
  const fields = SETTINGS_FIELDS.map((field) => [field, structuredClone(record[field])]);
  const copy: WidgetSettings = Object.fromEntries(fields);
  // Validation and normalizing map over `contexts` without a check, so a record lacking it gets an
  // empty list.
  copy.experience.contexts ??= [];
  return copy;
}

export function editableWidgetSettings(widget: SupportWidget): WidgetSettings {
  // A pending draft takes precedence over the live settings, so editing continues from the draft.
  return copyWidgetSettings(widget.draft?.settings ?? widget);
}

export function trimOrNull(text: string | null | undefined): string | null {
  // `||` rather than `??`, because a text that is empty after trimming must become null too.
  return text?.trim() || null;
}

/** What is sent and previewed. */
export function normalizeWidgetSettings(settings: WidgetSettings): WidgetSettings {
  const { experience } = settings;
  const { launcher } = settings.appearance;
  // Starters and rules are rebuilt from named fields, which drops unknown keys; the spreads
  // further down keep unknown keys of the settings and the launcher.
  const starters = experience.starters.map((starter) => ({
    id: starter.id,
    kind: starter.kind,
    ...trimmed(starter, 'labelEn', 'labelAr', 'hintEn', 'hintAr'),
  }));
  const exists = (id: string) => starters.some((starter) => starter.id === id);
  // Ids are filtered before the cut, so a removed starter does not push a valid one past
  // MAX_STARTERS.
  const contexts = experience.contexts.map((rule) => ({
    id: rule.id,
    ...trimmed(rule, 'match', 'greetingEn', 'greetingAr', 'leadEn', 'leadAr'),
    starterIds: rule.starterIds.filter(exists).slice(0, MAX_STARTERS),
  }));
  return {
    ...settings,
    name: settings.name.trim(),
    privacyUrl: trimOrNull(settings.privacyUrl),
    termsUrl: trimOrNull(settings.termsUrl),
    appearance: {
      launcher: {
        ...launcher,
        ...trimmed(launcher, 'labelEn', 'labelAr'),
        background: trimOrNull(launcher.background),
        foreground: trimOrNull(launcher.foreground),
      },
    },
    experience: { ...experience, starters, contexts },
  };
}

export function checksOfWidget(checks: readonly ReadinessCheck[], widgetId: string) {
  return checks.filter((check) => check.widgetId === widgetId);
}

/**
 * NoInfer makes the listed names alone decide Field, so a name that is not a text field of the
 * record fails to compile.
 */
function trimmed<Field extends string>(record: Record<NoInfer<Field>, string>, ...fields: Field[]) {
  const texts = fields.map((field) => [field, record[field].trim()]);
  return Object.fromEntries(texts) as Record<Field, string>;
}
