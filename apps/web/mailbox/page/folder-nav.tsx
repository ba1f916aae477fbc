/*
 * Draws the mailbox navigation: a button for a new message, the folders of the current mailbox,
 * then the mailboxes and the account settings. `FolderNav` passes its own props on to
 * `FolderLinks`, which turns views and custom folders into links through `scopePath`. `NavLink`
 * and `Count` are shared by both groups, so marking the current entry and hiding a zero work alike
 * throughout. Nothing is fetched or kept here; the caller supplies the data and hears of clicks
 * through `onNavigate`.
 */
import {
  Archive,
  Building2,
  FilePen,
  Folder,
  Inbox,
  Lock,
  type LucideIcon,
  Mails,
  OctagonAlert,
  PenLine,
  Send,
  Settings2,
  Star,
  Tag,
  Trash2,
  TriangleAlert,
} from 'lucide-react';
import type { ComponentProps } from 'react';
import { Link } from 'react-router';
import { type MailFolder, SYSTEM_VIEWS, type SystemView } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import {
  SERVICE_SETTINGS_TITLES,
  ServiceSettingsLink,
} from '#core/administration/service-settings-link.tsx';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { mailboxHealth } from '#mailbox/kit/health-rules.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { type MailScope, scopePath } from './scope-rules.ts';
import '#core/kit/page/nav-rows.css';
import './folder-nav.css';

/**
 * As a full Record, this fails to compile when a view is added without an icon.
 */
const VIEW_ICONS: Record<SystemView, LucideIcon> = {
  inbox: Inbox,
  starred: Star,
  sent: Send,
  drafts: FilePen,
  archive: Archive,
  spam: OctagonAlert,
  trash: Trash2,
  all: Mails,
};
/**
 * These views show no number, even if their folder has unread mail.
 */
const UNCOUNTED_VIEWS: readonly SystemView[] = ['all', 'sent', 'trash'];

export interface FolderNavProps {
  /** The area's path. */
  base: string;
  mailboxes: readonly Mailbox[];
  /**
   * Without it there are neither folder links nor a button for a new message.
   */
  current?: Mailbox;
  /**
   * May be missing: the system views are still listed, only without counts.
   */
  folders?: readonly MailFolder[];
  scope?: MailScope;
  /**
   * Marks the accounts link as the current page and takes the mark from the open mailbox.
   */
  accountsActive?: boolean;
  /**
   * The button needs both this and the right to send from the current mailbox.
   */
  onCompose?(): void;
  /**
   * Called on a click on a link and after composing starts, so that a caller can close a
   * navigation laid over the page.
   */
  onNavigate?(): void;
}

export function FolderNav(props: FolderNavProps) {
  const { e, language } = useMailboxText();
  const { base, mailboxes, current, accountsActive = false, onCompose, onNavigate } = props;
  return (
    <div className="mb-nav app-nav-rows">
      {onCompose && current?.access.send && (
        <SecondaryButton
          block
          icon={<PenLine />}
          onClick={() => {
            onCompose();
            onNavigate?.();
          }}
        >
          {e('newMessage')}
        </SecondaryButton>
      )}
      {current && <FolderLinks {...props} current={current} />}
      <div className="mb-nav-group">
        {mailboxes.map((mailbox) => (
          <NavLink
            key={mailbox.id}
            to={`${base}/m/${mailbox.id}`}
            title={mailbox.address}
            current={mailbox.id === current?.id && !accountsActive && 'true'}
            onClick={onNavigate}
          >
            <MailboxEntry mailbox={mailbox} />
          </NavLink>
        ))}
        <NavLink to={`${base}/accounts`} current={accountsActive && 'page'} onClick={onNavigate}>
          <Settings2 />
          <span>{e('accountsSettings')}</span>
        </NavLink>
        <ServiceSettingsLink
          service="email"
          label={SERVICE_SETTINGS_TITLES.email[language]}
          onNavigate={onNavigate}
        />
      </div>
    </div>
  );
}

function FolderLinks({
  base,
  current,
  folders = [],
  scope,
  onNavigate,
}: FolderNavProps & { current: Mailbox }) {
  const { e, language } = useMailboxText();
  const pathOf = (target: MailScope) => `${base}/${scopePath(current.id, target)}`;
  // `filter` makes a new array, so sorting it leaves the caller's `folders` untouched. Entries of
  // one kind stay together, and names within a kind follow the order of the reader's language.
  const custom = folders
    .filter(({ specialUse, selectable }) => specialUse === 'custom' && selectable)
    .sort((a, b) => a.kind.localeCompare(b.kind) || a.name.localeCompare(b.name, language));
  return (
    <div>
      {SYSTEM_VIEWS.map((view) => {
        const Icon = VIEW_ICONS[view];
        // A mailbox may have no folder for a view. The link stays, and the missing count is
        // treated as 0.
        const folder = folders.find(({ specialUse }) => specialUse === view);
        return (
          <NavLink
            key={view}
            to={pathOf({ view })}
            current={scope?.view === view && 'page'}
            onClick={onNavigate}
          >
            <Icon />
            <span>{e(`v_${view}`)}</span>
            {!UNCOUNTED_VIEWS.includes(view) && <Count count={folder?.unreadCount} />}
          </NavLink>
        );
      })}
      {custom.map(({ id, kind, name, parentId, unreadCount }) => (
        <NavLink
          key={id}
          to={pathOf({ folderId: id })}
          current={scope?.folderId === id && 'page'}
          data-nested={parentId ? '' : undefined}
          onClick={onNavigate}
        >
          {kind === 'label' ? <Tag /> : <Folder />}
          <bdi>{name}</bdi>
          <Count count={unreadCount} />
        </NavLink>
      ))}
    </div>
  );
}

function MailboxEntry({ mailbox }: { mailbox: Mailbox }) {
  const { e } = useMailboxText();
  // For 'ok' and 'initial' the unread count is shown; in any other state a warning takes its
  // place.
  const health = mailboxHealth(mailbox);
  return (
    <>
      <i className="mb-nav-dot" style={{ background: avatarColor(mailbox.address) }} />
      <bdi>{mailbox.displayName || mailbox.address}</bdi>
      {health === 'ok' || health === 'initial' ? (
        <Count count={mailbox.unreadCount} />
      ) : (
        <TriangleAlert className="mb-nav-attention" role="img" aria-label={e('needsAttention')} />
      )}
      {mailbox.ownership === 'personal' ? (
        <Lock role="img" aria-label={e('personalAccount')} />
      ) : (
        <Building2 role="img" aria-label={e('companyMailbox')} />
      )}
    </>
  );
}

/**
 * 'page' marks the view or folder that is shown, 'true' the mailbox it belongs to.
 */
function NavLink({
  current,
  ...link
}: ComponentProps<typeof Link> & { current: 'page' | 'true' | false }) {
  // React would write false out as the text "false" for an aria attribute; undefined leaves the
  // attribute off.
  return <Link {...link} aria-current={current || undefined} />;
}

function Count({ count = 0 }: { count?: number }) {
  // Comparing first matters: `count && …` would print a 0, while false prints nothing.
  return count > 0 && <small className="mb-nav-count">{count}</small>;
}
