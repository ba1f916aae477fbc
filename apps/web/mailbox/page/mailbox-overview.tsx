/*
 * Loads the list of mailboxes, keeps it fresh and decides from the address which one to show.
 * Without an id in the address, `MailboxRouter` goes on to the first visible mailbox or invites
 * the member to add one. With an id, `OpenMailbox` takes the entry from the list, and
 * `MailboxLoader` fetches it by itself if the list lacks it. `onChanged` leads back up to a reload
 * of the list.
 */
import { useState } from 'react';
import { Link, Navigate, useParams } from 'react-router';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { usePollWhileVisible } from '#core/async/use-interval.ts';
import { Page } from '#core/kit/page/page.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MailboxResourceView } from '#mailbox/kit/mailbox-states.tsx';
import { LOOK_FOR_MAIL_MS } from '#mailbox/kit/new-mail-polling.ts';
import { NoAccounts } from '#mailbox/kit/no-accounts.tsx';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { MailboxPage, type MailboxPageProps } from './mailbox-page.tsx';
import { visibleMailboxes } from './use-folder-sidebar.tsx';

export function MailboxOverview() {
  const api = useMailboxApi();
  const list = useMailboxResource(() => api.list(), [api]);
  // Waits for the first list and pauses while a load is running, so that polling starts no second
  // one.
  usePollWhileVisible(list.reload, LOOK_FOR_MAIL_MS, list.state !== 'loading' && !!list.data);
  return (
    <Page className="mb-area">
      <MailboxResourceView resource={list} loading={<SkeletonLines rows={6} />}>
        {({ mailboxes }) => <MailboxRouter listed={mailboxes} onChanged={list.reload} />}
      </MailboxResourceView>
    </Page>
  );
}

function MailboxRouter({ listed, onChanged }: { listed: Mailbox[]; onChanged(): void }) {
  const { e } = useMailboxText();
  const base = mailPath(useWorkspace().organizationId);
  const { mailboxId } = useParams();
  const mailboxes = visibleMailboxes(listed);
  if (!mailboxId) {
    // `replace` keeps the bare address out of the history; otherwise Back would lead to it and
    // straight forward again.
    if (mailboxes[0]) return <Navigate to={`${base}/m/${mailboxes[0].id}`} replace />;
    const add = (
      <Link className="vk-btn vk-btn-primary" to={`${base}/accounts`}>
        {e('addAccount')}
      </Link>
    );
    return (
      <>
        <h1 className="vk-visually-hidden">{e('accounts')}</h1>
        <NoAccounts add={add} />
      </>
    );
  }
  // Searched in the whole list, so that a mailbox missing from the navigation still opens by its
  // address.
  const mailbox = listed.find(({ id }) => id === mailboxId);
  // An id that is no UUID cannot belong to a mailbox, so no request is made for it.
  if (!mailbox && !isUuid(mailboxId)) return <EmptyState title={e('mailboxNotFound')} />;
  // The key starts anew for another mailbox; otherwise `known` would still hold the former one.
  return <OpenMailbox key={mailboxId} {...{ mailboxId, mailbox, mailboxes, onChanged }} />;
}

/** Somebody may be writing when the mailbox is taken from them, so its page stays. */
function OpenMailbox({
  mailboxId,
  mailbox,
  ...page
}: Omit<MailboxPageProps, 'mailbox'> & { mailboxId: string; mailbox: Mailbox | undefined }) {
  const [known, setKnown] = useState(mailbox);
  // Setting state while rendering makes React render again at once, and the comparison ends that
  // after one round. When the mailbox drops out of the list, `known` keeps its last entry.
  if (mailbox && mailbox !== known) setKnown(mailbox);
  if (known) return <MailboxPage {...page} mailbox={known} />;
  return <MailboxLoader {...page} mailboxId={mailboxId} />;
}

/** For a mailbox outside the member's own list, as an administrator may open. */
function MailboxLoader({
  mailboxId,
  ...page
}: Omit<MailboxPageProps, 'mailbox'> & { mailboxId: string }) {
  const api = useMailboxApi();
  const resource = useMailboxResource(() => api.get(mailboxId), [api, mailboxId]);
  return (
    <MailboxResourceView resource={resource} loading={<SkeletonLines rows={6} />}>
      {(mailbox) => <MailboxPage {...page} mailbox={mailbox} />}
    </MailboxResourceView>
  );
}
