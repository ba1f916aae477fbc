/*
 * Builds the settings page from a table of sections and shows one of them at a time. The member's
 * permissions decide which sections are offered, and the `section` query parameter decides which
 * of those is open. Choosing a section only rewrites that parameter; the page then renders again
 * and derives the open section from it, with no state of its own to keep in step.
 */
import {
  Building2,
  Link2,
  Lock,
  type LucideIcon,
  Settings,
  ShieldCheck,
  User,
  Zap,
} from 'lucide-react';
import type { ComponentType } from 'react';
import { useSearchParams } from 'react-router';
import { type SettingsKey, useSettingsText } from '#admin/settings-texts.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AccessSection } from './access/access-section.tsx';
import { AutomationRecipesSection } from './automations/automation-recipes-section.tsx';
import { PersonalSection } from './personal/personal-section.tsx';
import { PrivacySection } from './privacy/privacy-section.tsx';
import { ConnectionsSection } from './workspace/connections-section.tsx';
import { WorkspaceSection } from './workspace/workspace-section.tsx';
import './settings.css';

interface SettingsSection {
  value: string;
  label: SettingsKey;
  Icon: LucideIcon;
  Body: ComponentType;
  /** Any one of them opens a section of the company. Without, it is the member's own. */
  needs?: readonly Permission[];
}

/**
 * Stands apart from the table because it is also the fallback for the open section and the one
 * that has no query parameter. It has no `needs`, so it is offered to everybody.
 */
const PERSONAL: SettingsSection = {
  value: 'personal',
  label: 'settingsPersonal',
  Icon: User,
  Body: PersonalSection,
};

const SETTINGS_SECTIONS: readonly SettingsSection[] = [
  PERSONAL,
  { value: 'access', label: 'settingsAccess', Icon: ShieldCheck, Body: AccessSection },
  { value: 'privacy', label: 'settingsPrivacy', Icon: Lock, Body: PrivacySection },
  {
    value: 'workspace',
    label: 'settingsWorkspace',
    Icon: Building2,
    Body: WorkspaceSection,
    needs: ['people.admin', 'world.invite'],
  },
  {
    value: 'automations',
    label: 'settingsAutomations',
    Icon: Zap,
    Body: AutomationRecipesSection,
    needs: ['automation.admin'],
  },
  {
    value: 'connections',
    label: 'settingsConnections',
    Icon: Link2,
    Body: ConnectionsSection,
    needs: ['people.admin'],
  },
];

export function SettingsPage() {
  const { s } = useSettingsText();
  const { permissions } = useWorkspace().membership;
  const [query, setQuery] = useSearchParams();
  // Without `needs` the optional call gives undefined, and `?? true` keeps the section. With
  // `['people.admin', 'world.invite']`, a member holding just `world.invite` passes.
  const sections = SETTINGS_SECTIONS.filter(
    ({ needs }) => needs?.some((right) => permissions.includes(right)) ?? true,
  );
  // The search runs over the filtered list, so `?section=automations` opens the personal section
  // for a member without `automation.admin`, just as an unknown name does.
  const current = sections.find(({ value }) => value === query.get('section')) ?? PERSONAL;
  const items = sections.map(({ value, label, Icon, needs }) => ({
    value,
    label: s(label),
    icon: <Icon />,
    group: s(needs ? 'settingsGroupCompany' : 'settingsGroupMine'),
  }));
  // Personal clears the whole query instead of writing `section=personal`. `replace` keeps section
  // changes out of the browser history, so going back leaves the settings at once.
  const open = (section: string) =>
    setQuery(section === PERSONAL.value ? {} : { section }, { replace: true });

  return (
    <Page>
      <PageHeader
        service
        icon={<Settings />}
        title={s('navSettings')}
        lead={s('settingsPageLead')}
      />
      <PageSections label={s('navSettings')} value={current.value} items={items} onChange={open}>
        <div className="st-section">
          <current.Body />
        </div>
      </PageSections>
    </Page>
  );
}
