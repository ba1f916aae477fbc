/*
 * Checks widget settings field by field and folds the findings into one flag for each step of the
 * editor. validateWidgetSettings produces the findings and widgetStepProblems groups them, so a
 * newly checked field has to be added to both. The small rules are exported to give other modules
 * the same verdict on a single offset, starter or page match.
 */
import { MAX_LAUNCHER_OFFSET } from '#contracts/support/support-limits.ts';
import {
  type ConversationStarter,
  PAGE_MATCH,
  type WidgetSettings,
} from '#contracts/support/widget.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { isHexColour, isSecureLink } from '#support/settings/field-rules.ts';

export const WIDGET_EDITOR_STEPS = [
  'identity',
  'launcher',
  'experience',
  'operation',
  'privacy',
  'publish',
] as const;
export const LAUNCHER_DEVICES = ['desktop', 'mobile'] as const;
export const OFFSET_RANGE = { min: 0, max: MAX_LAUNCHER_OFFSET };

export type EditorStep = (typeof WIDGET_EDITOR_STEPS)[number];
export type LauncherDevice = (typeof LAUNCHER_DEVICES)[number];
export type WidgetProblems = ReturnType<typeof validateWidgetSettings>;

export function isLauncherOffset(value: number): boolean {
  return isWholeIn(value, OFFSET_RANGE);
}

export function starterHasLabel({ labelEn, labelAr }: ConversationStarter): boolean {
  return labelEn.trim() !== '' || labelAr.trim() !== '';
}

/**
 * Judges the trimmed text, so ' /pricing ' is tested as '/pricing' and blanks alone count as
 * 'required'.
 */
export function pageMatchProblem(match: string): 'required' | 'invalid' | null {
  if (!match.trim()) return 'required';
  return PAGE_MATCH.test(match.trim()) ? null : 'invalid';
}

export function validateWidgetSettings(settings: WidgetSettings) {
  const { launcher } = settings.appearance;
  const offsets = LAUNCHER_DEVICES.flatMap((on) => [launcher[on].offsetX, launcher[on].offsetY]);
  // A truthy entry is a problem. `starters` and `contexts` keep one entry for each item, in list
  // order, so an index here is the index of the item in the settings.
  const problems = {
    name: !settings.name.trim(),
    accent: !isHexColour(settings.accent),
    launcherBackground: isSetAndFails(launcher.background, isHexColour),
    launcherForeground: isSetAndFails(launcher.foreground, isHexColour),
    offsets: !offsets.every(isLauncherOffset),
    privacyUrl: isSetAndFails(settings.privacyUrl, isSecureLink),
    termsUrl: isSetAndFails(settings.termsUrl, isSecureLink),
    starters: settings.experience.starters.map((starter) => !starterHasLabel(starter)),
    contexts: settings.experience.contexts.map(({ match }) => pageMatchProblem(match)),
  };
  // flat() opens the two lists first: an array is truthy even when empty, so without it `any`
  // would be true for faultless settings.
  return { ...problems, any: Object.values(problems).flat().some(Boolean) };
}

export function widgetStepProblems(problems: WidgetProblems): Record<EditorStep, boolean> {
  // The Record type makes the compiler ask for a flag for each step, including the two that have
  // no checked fields.
  return {
    identity: problems.name || problems.accent,
    launcher: problems.launcherBackground || problems.launcherForeground || problems.offsets,
    experience: [...problems.starters, ...problems.contexts].some(Boolean),
    operation: false,
    privacy: problems.privacyUrl || problems.termsUrl,
    publish: false,
  };
}

/**
 * Null, undefined and blank text pass, because these fields may be left unset. Other text is
 * trimmed before the rule sees it.
 */
function isSetAndFails(value: string | null, rule: (text: string) => boolean): boolean {
  const text = value?.trim();
  return text ? !rule(text) : false;
}
