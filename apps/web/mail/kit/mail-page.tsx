/*
 * Lays out a page of the mail area as a header followed by its content. The header takes the
 * current path below the mail area's own and checks it against the member's permissions. A page
 * that is no tab gets the full `PageHeader`, while a tab page sends its actions through a portal
 * into the element that `MailTabbarSlot` provides.
 */
import { type ReactNode, use } from 'react';
import { createPortal } from 'react-dom';
import { useLocation } from 'react-router';
import { pathBelow } from '#core/administration/admin-rules.ts';
import { PageHeader, Toolbar } from '#core/kit/page/page.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isMailTabPage } from '#mail/frame/mail-navigation-rules.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { MailTabbarSlot } from './tabbar-slot.ts';
import './mail-page.css';

interface MailPageHeaderProps {
  title: ReactNode;
  actions?: ReactNode;
  eyebrow?: ReactNode;
}

/** A page of the area: its header, then what it shows. */
export function MailPage({ children, ...header }: MailPageHeaderProps & { children?: ReactNode }) {
  return (
    <div className="mail-page">
      <MailPageHeader {...header} />
      {children}
    </div>
  );
}

/** Where a tab names the page already, only the actions are left, and stand beside the tabs. */
function MailPageHeader({ title, actions, eyebrow }: MailPageHeaderProps) {
  const mailPath = useMailPath();
  const below = pathBelow(mailPath(), useLocation().pathname);
  const { permissions } = useWorkspace().membership;
  const slot = use(MailTabbarSlot);
  const { surface } = useSurface();
  if (!isMailTabPage(below, permissions)) {
    return <PageHeader title={title} actions={actions} eyebrow={eyebrow} />;
  }
  // A tab page shows no eyebrow, and its title remains only on the dashboard surface, as a hidden
  // heading. Without a slot the actions get a toolbar here, and none is drawn when there are no
  // actions.
  return (
    <>
      {surface === 'dashboard' && <h1 className="vk-visually-hidden">{title}</h1>}
      {slot ? createPortal(actions, slot) : actions && <Toolbar end={actions} />}
    </>
  );
}
