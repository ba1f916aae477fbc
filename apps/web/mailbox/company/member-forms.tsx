import { useState } from 'react';
import {
  type CompanyMailbox,
  MAILBOX_ROLES,
  type MailboxMember,
} from '#contracts/mailbox/mailboxes.ts';
import { overColleagues } from '#core/async/over-colleagues.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { FormDrawer } from '#mailbox/accounts/form-drawer.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { membersOverNewest } from './member-rules.ts';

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
  const entryOf = (userId: string): MailboxMember =>
    value.find((one) => one.userId === userId) ?? { userId, role: 'member', notify: true };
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
  onClose,
  onSaved,
}: RowFormProps & { onSaved(): void }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const [before] = useState(() =>
    row.members.map(({ userId, role, notify }) => ({ userId, role, notify })),
  );
  const [members, setMembers] = useState(before);
  useQuestionBeforeClosing(members !== before);
  // Who has left the company can still be taken off.
  const offered = [...people, ...row.members.filter(({ userId }) => !isAmong(people, userId))];

  async function saveOverNewest() {
    const { items } = await api.company.list();
    const { members: newest, version } = items.find(({ id }) => id === row.id) ?? row;
    const merged = membersOverNewest(newest, row.members, members);
    return api.company.setMembers(row.id, { members: merged }, { seen: { version } });
  }

  async function save() {
    if (await action.run(() => overColleagues(saveOverNewest))) onSaved();
  }

  return (
    <FormDrawer
      title={e('membersTitle', { address: row.address })}
      submitLabel={e(action.busy ? 'saving' : 'save')}
      onSubmit={save}
      {...{ action, onClose }}
    >
      <MemberPicker people={offered} value={members} onChange={setMembers} />
    </FormDrawer>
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
  const rank = ({ userId }: Person) => (isAmong(row.members, userId) ? 0 : 1);
  const offered = [...people].sort((a, b) => rank(a) - rank(b));
  const person = offered.find(({ userId }) => userId === chosen) ?? offered[0];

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
