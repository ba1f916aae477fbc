/*
 * Renders the support navigation and names the open view for the browser's tab. Both exports build
 * the same items from the menu data and the current section, so the marked link and the title
 * agree. The items run from the inbox views over the channels to the remaining sections.
 */
import {
  AtSign,
  ChartColumn,
  Globe,
  Inbox,
  MessagesSquare,
  Settings,
  Ticket,
  UserRoundX,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import type { SupportSection } from '#support/model/support-section.ts';
import { useSupportText } from '#support/support-texts.ts';
import type { SupportMenuData } from './support-context.ts';
import '#support/parts/parts.css';

const INBOX_NAV_ITEMS = [
  { view: 'mine', label: 'ixNavMine', icon: <Inbox /> },
  { view: 'mentions', label: 'ixNavMentions', icon: <AtSign /> },
  { view: 'unassigned', label: 'ixNavUnassigned', icon: <UserRoundX /> },
  { view: 'all', label: 'ixNavAll', icon: <MessagesSquare /> },
] as const;

interface SupportMenuProps extends SupportMenuData {
  current: SupportSection;
  presence?: ReactNode;
}

interface MenuItem {
  path: string;
  label: string;
  icon: ReactNode;
  /**
   * Missing or 0 shows no number.
   */
  count?: number;
  isCurrent: boolean;
}

export function SupportMenu({ presence, ...menu }: SupportMenuProps) {
  const items = useMenuItems(menu);
  return (
    <>
      {items.map(({ path, label, icon, count = 0, isCurrent }) => (
        <Link
          key={path}
          to={`${menu.base}/${path}`}
          className={isCurrent ? 'active' : undefined}
          aria-current={isCurrent ? 'page' : undefined}
        >
          {icon}
          <span className="app-nav-label">{label}</span>
          {count > 0 && <span className="app-nav-count">{count}</span>}
        </Link>
      ))}
      {presence}
    </>
  );
}

/** Names the browser's tab after the view that is open. Settings do so by themselves. */
export function useMenuTitle(menu: Omit<SupportMenuProps, 'presence'>): string | undefined {
  // The items come from a hook, so they are built before the settings are ruled out.
  const current = useMenuItems(menu).find(({ isCurrent }) => isCurrent);
  return menu.current.section === 'settings' ? undefined : current?.label;
}

function useMenuItems({
  current,
  sidebar,
  channels,
  admin,
  visitors,
}: SupportMenuProps): MenuItem[] {
  const { s } = useSupportText();
  // The view of all has the plain inbox path, and its fixed 0 keeps a number from being drawn.
  // While a channel is chosen no view is current, so the mark is on the channel alone.
  const views = INBOX_NAV_ITEMS.map(({ view, label, icon }) => ({
    path: view === 'all' ? 'inbox' : `inbox?view=${view}`,
    label: s(label),
    icon,
    count: view === 'all' ? 0 : sidebar?.[view],
    isCurrent: !current.channel && current.view === view,
  }));
  // A channel that is no longer connected stays listed as long as the sidebar has a count other
  // than 0 for it. The order is that of SUPPORT_CHANNELS, not of the channels passed in.
  const inUse = SUPPORT_CHANNELS.filter(
    (type) => channels.includes(type) || sidebar?.channels[type],
  );
  const channelItems = inUse.map((type) => ({
    path: `inbox?channel=${type}`,
    label: s(`ch_${type}`),
    icon: <i className="sup-channel-dot" data-channel={type} />,
    count: sidebar?.channels[type],
    isCurrent: current.channel === type,
  }));
  // Visitors are compared with null rather than tested for truth: 0 keeps the item and only hides
  // its number. flatMap drops the entries that are false. The path doubles as the name of the
  // section, so an item whose path differs from it would never be marked.
  const sections = [
    visitors !== null && { path: 'visitors', label: s('viNav'), icon: <Globe />, count: visitors },
    { path: 'tickets', label: s('ixNavTickets'), icon: <Ticket /> },
    { path: 'analytics', label: s('ixNavAnalytics'), icon: <ChartColumn /> },
    admin && { path: 'settings', label: s('ixNavSettings'), icon: <Settings /> },
  ].flatMap((item) => (item ? { ...item, isCurrent: current.section === item.path } : []));
  return [...views, ...channelItems, ...sections];
}
