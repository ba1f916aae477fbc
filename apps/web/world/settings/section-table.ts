/*
 * Holds the table of settings sections and the functions that choose among them. A section carries
 * its texts, icon and body together with the keys it can be found by and the preferences it can
 * restore. The session first narrows the table to the offered sections; finding a section by id or
 * a setting by words then works on that narrowed list. Search results point back to the section
 * object itself, so that a caller can open it directly.
 */
import {
  Accessibility,
  Bell,
  Eye,
  Gauge,
  Keyboard,
  type LucideIcon,
  Monitor,
  Palette,
  Volume2,
} from 'lucide-react';
import type { ComponentType } from 'react';
import type { Preferences } from '#core/preferences/preferences.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { normalizeSearchText, searchTerms } from '#rules/texts/search-matching.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import type { WorldTextKey } from '#world/vocabulary/world-texts.ts';
import { DeviceSettings } from './devices/device-settings.tsx';
import { AccessibilitySection } from './sections/accessibility-section.tsx';
import { AppearanceSection } from './sections/appearance-section.tsx';
import { ControlsSection, keyboardHelp } from './sections/controls-section.tsx';
import { DesktopSection } from './sections/desktop-section.tsx';
import { GraphicsSection } from './sections/graphics-section.tsx';
import { NotificationsSection } from './sections/notifications-section.tsx';
import { WorldViewSection } from './sections/world-view-section.tsx';

export interface SettingsSection {
  id: string;
  label: WorldTextKey;
  lead: WorldTextKey;
  Icon: LucideIcon;
  Body: ComponentType;
  /** What it can be found by, besides its label. */
  settings: readonly WorldTextKey[];
  /** What "Restore this section" sets back. */
  fields?: readonly (keyof Preferences)[];
  /**
   * Without this function the section is offered to everyone.
   */
  isOffered?(session: WorldSession): boolean;
}

/**
 * Stands apart from the table because `findSection` falls back to it. It has no `isOffered`, so
 * that fallback is available in every session.
 */
const APPEARANCE: SettingsSection = {
  id: 'appearance',
  label: 'secAppearance',
  lead: 'secAppearanceLead',
  Icon: Palette,
  Body: AppearanceSection,
  settings: [
    'themeHeading',
    'themeLight',
    'themeDark',
    'worldBackgroundHeading',
    'zoneOutlinesHeading',
    'accentHeading',
    'useWorkspaceAccent',
    'language',
    'uiScale',
    'glassTintLabel',
    'glassOpacityLabel',
    'hudHeading',
    'hudSearch',
    'hudMinimap',
    'hudMeetingHints',
    'hudControlLabels',
    'hudAutoHideLabel',
  ],
  // Not the language: whoever cannot read the default one would not find the way back.
  fields: [
    'themeMode',
    'worldBackground',
    'zoneOutlines',
    'accentPreset',
    'customAccent',
    'useOrganizationAccent',
    'uiScale',
    'glassTint',
    'glassOpacity',
    'hudPreset',
    'hud',
    'hudAutoHide',
  ],
};

/**
 * The order here is the order in which sections are offered and search results appear.
 */
const SECTIONS: readonly SettingsSection[] = [
  APPEARANCE,
  {
    id: 'devices',
    label: 'secDevices',
    lead: 'secDevicesLead',
    Icon: Volume2,
    Body: DeviceSettings,
    settings: ['volume', 'microphone', 'speaker', 'videoCamera'],
  },
  {
    id: 'desktop',
    label: 'secDesktop',
    lead: 'secDesktopLead',
    Icon: Monitor,
    Body: DesktopSection,
    settings: ['secDesktopLead'],
    isOffered: () => isDesktop,
  },
  {
    id: 'notifications',
    label: 'secNotifications',
    lead: 'secNotificationsLead',
    Icon: Bell,
    Body: NotificationsSection,
    settings: ['settingsNotificationSearch'],
    // Other modes, such as a guest's, do not get this section.
    isOffered: ({ mode }) => mode === 'member',
  },
  {
    id: 'worldView',
    label: 'secWorldView',
    lead: 'secWorldViewLead',
    Icon: Eye,
    Body: WorldViewSection,
    settings: ['perspective', 'isometric', 'third', 'first', 'lookSensitivity', 'zoomSpeed'],
    fields: ['camera', 'sensitivity', 'zoomSpeed'],
  },
  {
    id: 'graphics',
    label: 'secGraphics',
    lead: 'secGraphicsLead',
    Icon: Gauge,
    Body: GraphicsSection,
    settings: ['quality', 'renderScale', 'shadows', 'antialiasing'],
    fields: ['quality', 'renderScale', 'shadows', 'antialiasing'],
  },
  {
    id: 'controls',
    label: 'secControls',
    lead: 'secControlsLead',
    Icon: Keyboard,
    Body: ControlsSection,
    settings: keyboardHelp().map(({ label }) => label),
  },
  {
    id: 'accessibility',
    label: 'secAccessibility',
    lead: 'secAccessibilityLead',
    Icon: Accessibility,
    Body: AccessibilitySection,
    settings: ['reducedMotion', 'autoContrastLabel'],
    fields: ['reducedMotion', 'autoContrast'],
  },
];

/**
 * Filtering keeps the table's order and hands out the same section objects, which the tabs compare
 * by identity to mark the shown one.
 */
export function offeredSections(session: WorldSession): SettingsSection[] {
  return SECTIONS.filter(({ isOffered }) => isOffered?.(session) ?? true);
}

/** The first of these ids that is offered, else the first section. */
export function findSection(offered: readonly SettingsSection[], ...ids: (string | null)[]) {
  // The order of the ids decides, not that of the sections. With 'notifications' and 'devices'
  // asked for in a session that is not a member's, the first finds nothing and 'devices' is taken.
  // A null id matches no section.
  return ids.flatMap((wanted) => offered.filter(({ id }) => id === wanted))[0] ?? APPEARANCE;
}

/**
 * The key is either one of the section's settings or its own label, when the section as a whole
 * matched.
 */
export interface FoundSetting {
  section: SettingsSection;
  key: WorldTextKey;
}

/** Words that people look for and that no label holds, in both languages. */
const ALSO_CALLED: Partial<Record<WorldTextKey, string>> = {
  uiScale: 'font text size خط نص',
  microphone: 'mute كتم',
  quality: 'fps frame rate performance أداء إطارات',
  secControls: 'keyboard shortcuts keys لوحة مفاتيح اختصارات',
};

/** The settings whose text holds every word of the query. */
export function findSettings(
  sections: readonly SettingsSection[],
  query: string,
  textOf: (key: WorldTextKey) => string,
): FoundSetting[] {
  const terms = searchTerms(query);
  // `every` is true for an empty list of terms, so without this a blank query would find all
  // settings.
  if (terms.length === 0) return [];
  return sections.flatMap((section) =>
    [section.label, ...section.settings]
      .filter((key) => {
        // The extra words are added to the text in the current language, so "font" finds `uiScale`
        // in an Arabic interface too.
        const text = normalizeSearchText(`${textOf(key)} ${ALSO_CALLED[key] ?? ''}`);
        // Parts of words count as well. All terms must occur in the text of one key; they may not
        // be spread over a section's label and one of its settings.
        return terms.every((term) => text.includes(term));
      })
      .map((key) => ({ section, key })),
  );
}
