/*
 * Shows who the customer of a conversation is and what hangs on them: contact facts, shortcuts,
 * the linked customer record, tasks, other conversations and privacy actions. Everything is read
 * from the conversation detail passed in. Changes run through useSupportAction and call onChanged,
 * or are handed to a host dialog through onDialog. Once the customer is erased, the shortcuts,
 * record section and privacy actions disappear, while tasks, a linked customer's records and other
 * conversations can still show.
 */
import { useState } from 'react';
import type { ConversationDetail, SupportIdentity } from '#contracts/support/conversations.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { customerDisplayName } from '#support/inbox/customer-name.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { RelativeTime } from '#support/parts/text-parts.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';
import type { ContextTabProps } from './context-panel.tsx';
import { CustomerRecords } from './customer-records.tsx';
import { CustomerShortcuts } from './customer-shortcuts.tsx';
import { RecordLink } from './record-link.tsx';

export function CustomerTab(props: ContextTabProps) {
  const { s } = useSupportText();
  const { customer, conversation } = props.detail;
  const { identity, otherIdentities = [], lastSeenAt } = customer;
  const record = linkedCustomer(props.detail);
  // Kept here because two siblings share it: the shortcuts raise it after a booking is made, and
  // the linked customer's records receive it.
  const [bookingsMade, setBookingsMade] = useState(0);
  return (
    <>
      <PanelSection title={<bdi>{customerDisplayName(conversation, s)}</bdi>}>
        <p className="app-note">
          {s(`ibId_${identity.kind}`)}{' '}
          {lastSeenAt && (
            <>
              · {s('ibLastSeen')} <RelativeTime time={lastSeenAt} />{' '}
            </>
          )}
          {isBlocked(props.detail) && <Chip tone="danger">{s('ibBlocked')}</Chip>}
        </p>
        {[identity, ...otherIdentities].map((one) => (
          <IdentityFacts key={one.id} identity={one} />
        ))}
        {!customer.erased && (
          <CustomerShortcuts {...props} onBooked={() => setBookingsMade(bookingsMade + 1)} />
        )}
      </PanelSection>
      {!customer.erased && <CustomerRecord {...props} />}
      <Tasks detail={props.detail} />
      {record && (
        <CustomerRecords key={record.id} customerId={record.id} bookingsMade={bookingsMade} />
      )}
      <Conversations detail={props.detail} />
      {!customer.erased && <Privacy {...props} />}
    </>
  );
}

/** A ticket names the linked customer too. */
function linkedCustomer({ customer: { record }, ticket }: ConversationDetail) {
  // Only an undefined record falls through to the ticket. Any other value, null included, counts
  // as the answer, so a ticket that still names a customer can't override it.
  if (record !== undefined || !ticket?.customerId) return record;
  return { id: ticket.customerId, name: ticket.customerName ?? '—' };
}

/**
 * An explicit customer.blocked wins, false included. The reason why replies are blocked is
 * consulted only when that flag is null or undefined, and then just the reason identity_blocked
 * counts.
 */
function isBlocked({ customer, abilities }: ConversationDetail): boolean {
  return customer.blocked ?? abilities.replyBlockedReason === 'identity_blocked';
}

function IdentityFacts({
  identity: { kind, username, email, phone },
}: {
  identity: SupportIdentity;
}) {
  // Facts without text are filtered out, so an identity with only an email yields a single row,
  // and one with nothing to show renders no list. The channel label uses the kind as its text key,
  // except web_visitor, whose key is ch_web.
  const { s } = useSupportText();
  const facts = [
    {
      label: s(kind === 'web_visitor' ? 'ch_web' : `ch_${kind}`),
      text: username && `@${username}`,
    },
    { label: s('ibEmail'), text: email },
    { label: s('ibPhone'), text: phone },
  ].filter(({ text }) => text);
  if (facts.length === 0) return null;
  return (
    <KeyValueList
      items={facts.map(({ label, text }) => ({ label, value: <span dir="ltr">{text}</span> }))}
    />
  );
}

function CustomerRecord({ detail, onDialog, onChanged }: ContextTabProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { run, busy, error } = useSupportAction();
  const { membership } = useWorkspace();
  const { crm, update } = useSupportPermissions();
  const record = linkedCustomer(detail);
  // Linking to null removes the link. onChanged goes in as onDone so that the host learns of the
  // change.
  const unlink = () =>
    run(() => api.linkCustomer(detail.customer.identity.id, null), { onDone: onChanged });
  // Without the crm permission neither the link nor the "not linked" section is shown; the update
  // permission further decides whether the buttons appear.
  if (!crm) return null;
  if (record) {
    return (
      <PanelSection title={s('ibCrmSection')}>
        <RecordLink path={recordPath('customers', record.id)} title={record.name}>
          {s('ixOpenCustomer')}
        </RecordLink>
        {update && (
          <div className="sup-line">
            <SecondaryButton size="sm" disabled={busy} onClick={unlink}>
              {s('ixUnlinkCustomer')}
            </SecondaryButton>
          </div>
        )}
        <SupportError error={error} />
      </PanelSection>
    );
  }
  // Linking and creating both need the support permission to update. Creating also needs
  // crm.create, which comes from the workspace membership and not from the support permissions.
  return (
    <PanelSection title={s('ixNotLinked')}>
      <p className="app-note">{s('ixNotLinkedLead')}</p>
      {update && (
        <div className="sup-line">
          <SecondaryButton size="sm" onClick={() => onDialog('link')}>
            {s('ibLinkCustomer')}
          </SecondaryButton>
          {membership.permissions.includes('crm.create') && (
            <SecondaryButton size="sm" onClick={() => onDialog('create')}>
              {s('ibCreateCustomer')}
            </SecondaryButton>
          )}
        </div>
      )}
    </PanelSection>
  );
}

/** The history names them too, without their state. */
function tasksOf({ tasks, events }: ConversationDetail) {
  // An empty list is truthy and therefore returned as it is; the events are read only when tasks
  // is absent. There, a task_created event without a target is skipped, a missing name becomes a
  // dash, and the null status leaves the row without a state text.
  if (tasks) return tasks;
  return events.flatMap(({ type, payload: { target, name = '—' } }) =>
    type === 'task_created' && target ? [{ id: target, name, status: null }] : [],
  );
}

function Tasks({ detail }: { detail: ConversationDetail }) {
  const { s } = useSupportText();
  const tasks = tasksOf(detail);
  if (tasks.length === 0) return null;
  return (
    <PanelSection title={s('ixTasks')} count={tasks.length}>
      {tasks.map(({ id, name, status }) => (
        <RecordLink key={id} path={recordPath('tasks', id)} title={name}>
          {status && s(supportTextKey('ibTask', status))}
        </RecordLink>
      ))}
    </PanelSection>
  );
}

function Conversations({ detail }: { detail: ConversationDetail }) {
  const { s } = useSupportText();
  const { conversations = [] } = detail.customer;
  // The list includes the conversation being viewed, which would otherwise link to itself. A
  // customer whose only conversation is this one gets no section.
  const others = conversations.filter(({ id }) => id !== detail.conversation.id);
  if (others.length === 0) return null;
  return (
    <PanelSection title={s('ixConversations')}>
      {others.map(({ id, subject, channelType, status, lastMessageAt }) => (
        <RecordLink key={id} path={`support/inbox/${id}`} title={subject || s(`ch_${channelType}`)}>
          {s(`ch_${channelType}`)} · {s(`cs_${status}`)} · <RelativeTime time={lastMessageAt} />
        </RecordLink>
      ))}
    </PanelSection>
  );
}

function Privacy({ detail, onDialog, onChanged }: ContextTabProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  // export is a reserved word in JavaScript, so it has to be renamed when destructured.
  const { manage, erase, export: canExport } = useSupportPermissions();
  const { run, busy, error } = useSupportAction();
  const { identity } = detail.customer;
  // Decides both the button's label and the value sent: a blocked identity shows the unblock text
  // and sends blocked: false, the others the reverse.
  const blocked = isBlocked(detail);
  // Each action below has its own permission, so the section appears as soon as one of the three
  // is held. manage covers both blocking and merging.
  if (!manage && !erase && !canExport) return null;
  return (
    <PanelSection title={s('ixPrivacy')}>
      <p className="app-note">{s('ixPrivacyLead')}</p>
      <div className="sup-line">
        {canExport && (
          <a
            className="vk-btn vk-btn-secondary vk-btn-sm"
            href={api.identityExportUrl(identity.id)}
            download
          >
            {s('ibExportData')}
          </a>
        )}
        {manage && (
          <>
            <SecondaryButton
              size="sm"
              disabled={busy}
              onClick={() =>
                run(() => api.blockIdentity(identity.id, { blocked: !blocked }), {
                  onDone: onChanged,
                })
              }
            >
              {s(blocked ? 'ibUnblock' : 'ibBlock')}
            </SecondaryButton>
            <SecondaryButton size="sm" onClick={() => onDialog('mergeIdentity')}>
              {s('ibMergeIdentity')}
            </SecondaryButton>
          </>
        )}
        {erase && (
          <Button size="sm" variant="danger" onClick={() => onDialog('erase')}>
            {s('ibEraseData')}
          </Button>
        )}
      </div>
      <SupportError error={error} />
    </PanelSection>
  );
}
