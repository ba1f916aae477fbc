/*
 * Builds the mail area's section list from the member's permissions and the current address, then
 * offers it to the dashboard's sidebar through useServiceNav. If the sidebar takes it, the
 * children are rendered as they are; otherwise PageSections wraps them with the same items, value
 * and handler. Both forms therefore mark the same section.
 */
import type { ReactNode } from 'react';
import { Link, useLocation, useNavigate } from 'react-router';
import { firstSegment, pathBelow } from '#core/administration/admin-rules.ts';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useServiceNav } from '#core/kit/page/surface.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { mailNavIcon } from './mail-nav-icon.tsx';
import { mailSectionHome, visibleMailNavigation } from './mail-navigation-rules.ts';

/** The area's sections: in the dashboard's sidebar, and over the office beside the page. */
export function MailSections({ children }: { children: ReactNode }) {
  const { t } = useMailText();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  // At "lists/42" below the area, the first segment "lists" becomes the section "contacts" further
  // down.
  const below = pathBelow(mailPath(), useLocation().pathname);
  const items = visibleMailNavigation(useWorkspace().membership.permissions).map(
    ({ path, label, icon }) => ({ value: path, label: t(label), icon: mailNavIcon(icon) }),
  );
  const sections = {
    label: t('mail'),
    items,
    value: mailSectionHome(firstSegment(below)),
    onChange: (path: string) => navigate(mailPath(path)),
  };
  // The string passed last changes with the current section, the language of the labels and the
  // set of visible entries.
  const isInSidebar = useServiceNav(
    {
      ...sections,
      title: t('mail'),
      render: () => <SidebarLinks items={items} current={sections.value} />,
    },
    JSON.stringify([sections.value, items.map(({ label }) => label)]),
  );
  return isInSidebar ? children : <PageSections {...sections}>{children}</PageSections>;
}

interface SidebarLinksProps {
  items: readonly { value: string; label: string; icon: ReactNode }[];
  current: string;
}

/** Links, unlike other services' sections, so that a section can be opened in another tab. */
function SidebarLinks({ items, current }: SidebarLinksProps) {
  const mailPath = useMailPath();
  // React leaves out an attribute that is undefined, so only the current section's link carries
  // aria-current.
  return items.map(({ value, label, icon }) => (
    <Link key={value} to={mailPath(value)} aria-current={value === current ? 'page' : undefined}>
      {icon}
      <span className="app-nav-label">{label}</span>
    </Link>
  ));
}
