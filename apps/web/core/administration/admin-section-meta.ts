/*
 * Supplies the icon and the optional introductory text that the hub's cards and the navigation
 * show for a section, looked up by its id.
 */
import {
  Building2,
  DoorOpen,
  FileSignature,
  Headset,
  LayoutDashboard,
  type LucideIcon,
  Mail,
  MapIcon,
  Plug,
  ShieldCheck,
  Sparkles,
  Users,
  Video,
} from 'lucide-react';
import type { AdminTextKey } from './admin-texts.ts';

interface SectionMeta {
  Icon: LucideIcon;
  lead?: AdminTextKey;
}

/**
 * The keys repeat the ids in `ADMIN_SECTIONS`. They are plain strings, so the compiler does not
 * notice a section without an entry.
 */
const ADMIN_SECTION_META: Readonly<Record<string, SectionMeta>> = {
  overview: { Icon: LayoutDashboard },
  people: { Icon: Users, lead: 'secLeadPeople' },
  access: { Icon: ShieldCheck, lead: 'secLeadAccess' },
  workspace: { Icon: MapIcon, lead: 'secLeadWorkspace' },
  communications: { Icon: Video, lead: 'secLeadCommunications' },
  email: { Icon: Mail, lead: 'secLeadEmail' },
  visitors: { Icon: DoorOpen, lead: 'secLeadVisitors' },
  support: { Icon: Headset, lead: 'secLeadSupport' },
  sign: { Icon: FileSignature, lead: 'secLeadSign' },
  ai: { Icon: Sparkles, lead: 'secLeadAi' },
  company: { Icon: Building2, lead: 'secLeadCompany' },
  integrations: { Icon: Plug, lead: 'secLeadIntegrations' },
};

export function sectionMeta(id: string): SectionMeta {
  // An id without an entry still gets an icon to draw, but no lead.
  return ADMIN_SECTION_META[id] ?? { Icon: LayoutDashboard };
}
