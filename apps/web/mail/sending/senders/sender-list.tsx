/*
 * Shows the senders of a workspace and lets an admin add, verify, remove or make one the default.
 * These changes go through one useAction, which shares its busy state, error and notice among them
 * and is given onChanged as its reload. The add form opens above the table and writes to a kept
 * draft. After a verification, the sender is looked up again in the loaded list to tell what came
 * of it.
 */
import { AtSign, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { Sender } from '#contracts/mail/sending/sending.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import type { SendingLists } from '#mail/sending/sending-lists.ts';
import { describeSendingError, useSendingText } from '#mail/sending/sending-texts.ts';
import { NO_SENDER, SenderForm } from './sender-form.tsx';
import { senderReasonKey } from './sender-reason.ts';
import { useSenderColumns } from './use-sender-columns.tsx';

export function SenderList({ domains, senders, onChanged }: SendingLists) {
  const { t } = useSendingText();
  const api = useSendingApi();
  // Decides whether the add buttons and the row actions are drawn at all; others see the plain
  // table.
  const isAdmin = useMay()('marketing.admin');
  // One action state for the whole page: while a call runs, busy disables the row buttons and the
  // form alike, and a failure shows in the single InlineError below the table.
  const { run, busy, error, notice } = useAction({
    reload: onChanged,
    describe: describeSendingError,
  });
  const { ask, dialog } = useConfirm();
  const columns = useSenderColumns();
  /** Each opening of the form is another one: a late answer closes only its own. */
  const [opening, setOpening] = useState<object | null>(null);
  const isAdding = opening !== null;
  // A fresh object each time, since openings are told apart by identity and not by content.
  const openForm = () => setOpening({});
  // Outlasts the form, which may be closed to look something up.
  const { draft, change, dropSent } = useKeptFields('sender/new', NO_SENDER);

  // Sends a trimmed copy and leaves the draft as typed. The draft is dropped in onDone and not on
  // submit, so the words are still there while the call runs.
  function add() {
    const sender = { name: draft.name.trim(), email: draft.email.trim() };
    const onDone = () => {
      dropSent();
      // Compares the opening that sent the call with the one on screen now. If the form was
      // cancelled and opened again meanwhile, the two objects differ and the new form stays open.
      setOpening((now) => (now === opening ? null : now));
    };
    void run(() => api.addSender(sender), { onDone });
  }

  const [askedId, setAskedId] = useState('');
  // Found by id in the current list instead of being kept as an object, so the note shows the
  // status after a reload and goes away when the sender is removed.
  const asked = senders.data?.items.find(({ id }) => id === askedId);
  const verify = ({ id }: Sender) =>
    run(() => api.verifySender(id), { onDone: () => setAskedId(id), notice: 'verify' });

  // The call is handed to ask as a callback, and the dialog must stay rendered at the end of the
  // page for the question to appear.
  const remove = ({ id, email }: Sender) =>
    ask(
      { title: t('removeSenderConfirm', { email }), confirm: t('remove'), danger: true },
      () => void run(() => api.removeSender(id)),
    );
  // An unverified sender can be verified, a verified one can become the default, and the present
  // default offers removal only.
  const rowActions = (sender: Sender) => (
    <>
      {sender.status !== 'verified' && (
        <SecondaryButton size="sm" disabled={busy} onClick={() => verify(sender)}>
          {t('verify')}
        </SecondaryButton>
      )}
      {sender.status === 'verified' && !sender.isDefault && (
        <SecondaryButton
          size="sm"
          disabled={busy}
          onClick={() => run(() => api.makeDefault(sender.id))}
        >
          {t('makeDefault')}
        </SecondaryButton>
      )}
      <IconButton
        size="sm"
        label={`${t('remove')}: ${sender.email}`}
        icon={<Trash2 />}
        disabled={busy}
        onClick={() => remove(sender)}
      />
    </>
  );

  // False while the form is open, so that an empty table does not invite to add a sender right
  // below the form that does it.
  const empty = !isAdding && (
    <EmptyState
      icon={<AtSign />}
      title={t('noSenders')}
      lead={t('noSendersLead')}
      action={isAdmin && <PrimaryButton onClick={openForm}>{t('addSender')}</PrimaryButton>}
    />
  );
  // The header button waits for a list with at least one sender. With none, the empty state has
  // its own button, and two would do the same thing.
  const canOpenForm = isAdmin && !isAdding && !!senders.data?.items.length;
  return (
    <MailPage
      title={t('sendersTitle')}
      actions={
        canOpenForm && (
          <SecondaryButton icon={<Plus />} onClick={openForm}>
            {t('addSender')}
          </SecondaryButton>
        )
      }
    >
      {isAdding && (
        <SenderForm
          value={draft}
          onChange={change}
          domains={domains.data?.items ?? []}
          busy={busy}
          onSubmit={add}
          onCancel={() => setOpening(null)}
        />
      )}
      <Card flush>
        <ResourceView resource={senders} keep>
          {({ items }) => (
            <DataTable
              label={t('sendersTitle')}
              rows={items}
              columns={columns}
              rowActions={isAdmin ? rowActions : undefined}
              empty={empty}
            />
          )}
        </ResourceView>
      </Card>
      <InlineError error={error} />
      {notice && asked && <Verification sender={asked} />}
      {dialog}
    </MailPage>
  );
}

/** What came of it: a sender that stays pending looks as if nothing had happened. */
function Verification({ sender }: { sender: Sender }) {
  // A null reason means the sender is verified, so the fallback is the text of success; otherwise
  // the reason itself is shown.
  const { t } = useSendingText();
  return (
    <p className="app-note" role="status">
      <bdi dir="ltr">{sender.email}</bdi>: {t(senderReasonKey(sender) ?? 'senderVerified')}
    </p>
  );
}
