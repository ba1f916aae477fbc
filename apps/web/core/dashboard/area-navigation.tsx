/*
 * Sorts the dashboard's areas into the sidebar's groups and gives an area its name and picture.
 * The groups are fixed tables; what a member may see comes from `visibleAreas`, and
 * `visibleGroups` lays the one over the other, so a change of rights needs no change here. Names
 * and icons are looked up by the area's key, each with a fallback for a key that its table lacks.
 */
import {
  Briefcase,
  Building2,
  CalendarClock,
  ChartColumn,
  FilePenLine,
  FolderOpen,
  Headset,
  House,
  Landmark,
  type LucideIcon,
  Mail,
  Megaphone,
  MessageCircle,
  Settings,
  ShieldCheck,
  Sparkles,
  Users,
  Video,
} from 'lucide-react';
import type { ReactNode } from 'react';
import type { Membership } from '#contracts/accounts/session.ts';
import type { Language } from '#contracts/language.ts';
import { type AreaKey, visibleAreas } from '#core/session/navigation-areas.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

interface NavGroup {
  key: DictionaryKey;
  areas: readonly AreaKey[];
}

/** What stands in which group. The order inside one is that of `NAV_AREAS`. */
export const NAV_GROUPS: readonly NavGroup[] = [
  { key: 'wsGroupCollaborate', areas: ['people', 'meetings'] },
  { key: 'wsGroupWork', areas: ['work', 'files', 'bookings'] },
  { key: 'wsGroupCustomers', areas: ['customers', 'support', 'sign', 'mail'] },
  { key: 'wsGroupCompany', areas: ['home', 'email', 'finance', 'reports', 'ailune', 'admin'] },
];

/** The office reaches these two through controls of its own. */
const DASHBOARD_ADDITIONS: Partial<Record<DictionaryKey, AreaKey[]>> = {
  wsGroupCollaborate: ['messages'],
  wsGroupCompany: ['settings'],
};

/**
 * Home moves out of the company's group into a first group that has no key, and the additions go
 * to the end of theirs. The company's group thus becomes email, finance, reports, ailune, admin,
 * settings.
 */
const DASHBOARD_NAV_GROUPS: readonly (Partial<NavGroup> & Pick<NavGroup, 'areas'>)[] = [
  { areas: ['home'] },
  ...NAV_GROUPS.map(({ key, areas }) => ({
    key,
    areas: [...areas.filter((area) => area !== 'home'), ...(DASHBOARD_ADDITIONS[key] ?? [])],
  })),
];

/** The groups that hold anything for this member; inside each, the order of the product's areas. */
export function visibleGroups(membership: Membership) {
  const visible = visibleAreas(membership);
  // Filtering `visible`, and not `areas`, is what keeps the product's order within a group. An
  // area that stands in no group would be missing from the sidebar, however visible it is.
  return DASHBOARD_NAV_GROUPS.map(({ key, areas }) => ({
    key,
    rows: visible.filter(({ area }) => areas.includes(area)),
  })).filter(({ rows }) => rows.length > 0);
}

const FIXED_LABELS = defineTexts({
  home: ['Company overview', 'ملخص الشركة'],
  email: ['Work email', 'بريد العمل'],
  mail: ['Email marketing', 'التسويق بالبريد'],
  reports: ['Company reports', 'تقارير الشركة'],
});

/**
 * The caller hands in the translated label as `fallback`; "people", which has no fixed label,
 * comes back as that.
 */
export function areaLabel(area: string, language: Language, fallback: string): string {
  return FIXED_LABELS.has(area) ? FIXED_LABELS.text(language, area) : fallback;
}

/**
 * A map, so that a key such as "constructor" finds nothing, where a plain object would hand back
 * an inherited function.
 */
const AREA_ICONS = new Map(
  Object.entries<LucideIcon>({
    home: House,
    people: Users,
    work: Briefcase,
    customers: Building2,
    meetings: Video,
    bookings: CalendarClock,
    messages: MessageCircle,
    files: FolderOpen,
    finance: Landmark,
    reports: ChartColumn,
    ailune: Sparkles,
    email: Mail,
    mail: Megaphone,
    sign: FilePenLine,
    support: Headset,
    admin: ShieldCheck,
  }),
);

export function areaIcon(area: string): ReactNode {
  // Settings has no entry of its own and gets its icon through this fallback, as does an unknown
  // area.
  const Icon = AREA_ICONS.get(area) ?? Settings;
  return <Icon />;
}
