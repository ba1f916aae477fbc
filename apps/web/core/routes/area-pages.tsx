import type { ComponentType } from 'react';
import type { AreaKey } from '#core/session/navigation-areas.ts';
import { lazyPage } from './lazy-page.tsx';

/** The administration is not among them: it brings routes of its own, `AdminRoutes`. */
export type PagedArea = Exclude<AreaKey, 'admin'>;

/**
 * The page of each area, for the dashboard and the office's sheet alike. An area joins with one
 * line, which keeps its code out of everyone else's:
 * `work: lazyPage(() => import('#work/work-area.tsx'), 'WorkArea'),`
 */
const AREA_PAGES: Record<PagedArea, ComponentType> = {
  support: lazyPage(() => import('#support/support-area.tsx'), 'SupportArea'),
  sign: lazyPage(() => import('#sign/sign-area.tsx'), 'SignArea'),
  people: lazyPage(() => import('#people/people-page.tsx'), 'People'),
  customers: lazyPage(() => import('#business/customers/customers-page.tsx'), 'Customers'),
  finance: lazyPage(() => import('#business/finance/finance-page.tsx'), 'Finance'),
  reports: lazyPage(() => import('#business/finance/reports/reports-page.tsx'), 'Reports'),
  home: lazyPage(() => import('#home/home-page.tsx'), 'Home'),
  work: lazyPage(() => import('#work/work-area.tsx'), 'WorkArea'),
  meetings: lazyPage(() => import('#communications/meetings/meetings-area.tsx'), 'Meetings'),
  messages: lazyPage(() => import('#communications/messenger/messages-page.tsx'), 'MessagesPage'),
  settings: lazyPage(() => import('#admin/settings/settings-page.tsx'), 'SettingsPage'),
  ailune: lazyPage(() => import('#assistant/ailune-area.tsx'), 'AiluneArea'),
  bookings: lazyPage(() => import('#business/bookings/bookings-area.tsx'), 'BookingsArea'),
  mail: lazyPage(() => import('#mail/mail-area.tsx'), 'MailArea'),
  email: lazyPage(() => import('#mailbox/email-area.tsx'), 'EmailArea'),
  files: lazyPage(() => import('#business/files/files-page.tsx'), 'Files'),
};

/** Suspends while the area's code is fetched: each surface has its own way to show that. */
export function AreaPage({ area }: { area: PagedArea }) {
  const Shown = AREA_PAGES[area];
  return <Shown />;
}
