import { type ReactNode, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { pathBelow } from '#core/administration/admin-rules.ts';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MailTabbarSlot } from '#mail/kit/tabbar-slot.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { bestMailNavEntry, mailTabsOf } from './mail-navigation-rules.ts';
import './frame.css';

/** The tabs of the section that the page belongs to. A single one would lead nowhere. */
export function MailTabbar({ children }: { children: ReactNode }) {
  const { t } = useMailText();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  const { permissions } = useWorkspace().membership;
  const [actions, setActions] = useState<HTMLElement | null>(null);
  const below = pathBelow(mailPath(), pathname);
  const tabs = mailTabsOf(below, permissions);
  if (tabs.length < 2) return children;
  return (
    <>
      <div className="mail-tabbar">
        <PageTabs
          label={t('mail')}
          items={tabs.map(({ to, label }) => ({ value: to, label: t(label) }))}
          // None for a page that is open to members who do not see its tab, such as the brand kit.
          value={bestMailNavEntry(tabs, below, search) ?? ''}
          onChange={(to) => navigate(mailPath(to))}
        />
        <div className="mail-tabbar-actions" ref={setActions} />
      </div>
      <MailTabbarSlot value={actions}>{children}</MailTabbarSlot>
    </>
  );
}
