/*
 * Lets an administrator decide who works with a company mailbox and ask an employee to connect it.
 * The picker is controlled: it holds no state and reports a whole new member list on each change,
 * which the members drawer keeps in a versioned form until it is saved. The connection request is
 * a separate dialog with its own action, so its errors stay inside it. Both work from the same
 * people list and compare by user id.
 */
import { useState } from 'react';
import {
  type CompanyMailbox,
  MAILBOX_ROLES,
  type MailboxMember,
} from '#contracts/mailbox/mailboxes.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { RecordDrawer } from '#mailbox/accounts/form-drawer.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailboxErrorMessage, useMailboxText } from '#mailbox/mailbox-texts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';

export interface Person {
  userId: string;
  name: string;
}

export const optionOf = ({ userId, name }: Person) => ({ value: userId, label: name });
export const isAmong = (list: readonly { userId: string }[], userId: string) =>
  list.some((one) => one.userId === userId);

interface MemberPickerProps {
  people: readonly Person[];
  value: MailboxMember[];
  onChange(members: MailboxMember[]): void;
}

export function MemberPicker({ people, value, onChange }: MemberPickerProps) {
  const { e } = useMailboxText();
  // Gives the member's present entry, or the defaults for somebody newly ticked. Existing entries
  // are reused, so ticking another person leaves roles and notices alone; somebody unticked and
  // ticked again starts over as 'member' with notices on.
  const entryOf = (userId: string): MailboxMember =>
    value.find((one) => one.userId === userId) ?? { userId, role: 'member', notify: true };
  // Replaces one entry and copies the list, leaving the value it was given untouched. An id that
  // is not in the list changes nothing.
  const change = (userId: string, changes: Partial<MailboxMember>) =>
    onChange(value.map((one) => (one.userId === userId ? { ...one, ...changes } : one)));
  return (
    <CheckList
      label={e('assignedMembers')}
      hint={e('roleHint')}
      empty={e('noMembers')}
      options={people.map(optionOf)}
      value={value.map(({ userId }) => userId)}
      onChange={(userIds) => onChange(userIds.map(entryOf))}
      beside={(userId) => (
        <>
          <Select
            size="sm"
            label={e('memberRole', {
              name: people.find((one) => one.userId === userId)?.name ?? '',
            })}
            options={MAILBOX_ROLES.map((role) => ({ value: role, label: e(`role_${role}`) }))}
            value={entryOf(userId).role}
            onChange={(role) => change(userId, { role })}
          />
          <CheckField
            label={e('notify')}
            checked={entryOf(userId).notify}
            onChange={(notify) => change(userId, { notify })}
          />
        </>
      )}
    />
  );
}

interface RowFormProps {
  row: CompanyMailbox;
  people: readonly Person[];
  onClose(): void;
}

export function MailboxMembersDrawer({
  row,
  people,
  reload,
  onClose,
  onSaved,
}: RowFormProps & { reload(): void; onSaved(): void }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  // Members are cut down to the three fields that can be edited, so nothing else of a member is
  // sent back. The key contains the mailbox id, which keeps the edits of two mailboxes apart.
  const form = useVersionedForm({
    values: { members: row.members.map((one) => fieldsOf(one, 'userId', 'role', 'notify')) },
    version: row.version,
    keptAs: `mailbox/${row.id}/members`,
    loaded: row,
    // The version goes along as the state that was seen, so a save names what it was based on.
    save: (values, version) => api.company.setMembers(row.id, values, { seen: { version } }),
    reload,
    describe: mailboxErrorMessage,
  });
  // Who has left the company can still be taken off.
  const offered = [...people, ...row.members.filter(({ userId }) => !isAmong(people, userId))];

  return (
    <RecordDrawer
      title={e('membersTitle', { address: row.address })}
      {...{ form, onClose, onSaved }}
    >
      <MemberPicker
        people={offered}
        value={form.values.members}
        onChange={(members) => form.change({ members })}
      />
    </RecordDrawer>
  );
}

export function RequestConnectionDialog({
  row,
  people,
  onClose,
  onSent,
}: RowFormProps & { onSent(name: string): void }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const [chosen, setChosen] = useState(row.connectUser?.userId);
  // Those already assigned to the mailbox rank 0 and come first.
  const rank = ({ userId }: Person) => (isAmong(row.members, userId) ? 0 : 1);
  // Sorted as a copy, because sort works in place and people is a prop. The sort is stable, so the
  // order within each group remains: of Ana, Ben and Cem with Ben assigned, the list becomes Ben,
  // Ana, Cem.
  const offered = [...people].sort((a, b) => rank(a) - rank(b));
  // Starts with the user named on the mailbox. If nobody is chosen, or the chosen one is not among
  // the people, the first offered person stands in, so the select shows whom the request would go
  // to. With no people at all it is undefined and the confirm button is disabled.
  const person = offered.find(({ userId }) => userId === chosen) ?? offered[0];

  // The name is reported only when the action gives a result; otherwise the dialog stays open and
  // shows the action's error.
  async function request({ userId, name }: Person) {
    if (await action.run(() => api.company.requestConnection(row.id, userId))) onSent(name);
  }

  return (
    <ConfirmDialog
      title={e('requestTitle', { address: row.address })}
      lead={e('requestLead')}
      confirm={e(action.busy ? 'working' : 'requestConnection')}
      busy={action.busy}
      disabled={!person}
      error={action.error}
      onConfirm={() => person && request(person)}
      onClose={onClose}
    >
      <Field label={e('requestEmployee')}>
        <Select
          label={e('requestEmployee')}
          options={offered.map(optionOf)}
          value={person?.userId ?? ''}
          onChange={setChosen}
        />
      </Field>
    </ConfirmDialog>
  );
}
