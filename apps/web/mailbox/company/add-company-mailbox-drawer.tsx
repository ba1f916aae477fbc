/*
 * Shows the drawer in which a company mailbox is set up: its address, name, provider and members,
 * and the one member who is asked to connect it. The fields live in one draft from useKeptFields,
 * and each input writes only its own part through change. Submitting checks the draft, sends it
 * through the mailbox action, and only after a success drops the draft and tells the parent.
 * Closing drops the draft as well.
 */
import { useState } from 'react';
import { mailAddressRule } from '#contracts/mailbox/mailbox-fields.ts';
import {
  MAILBOX_PROVIDERS,
  type MailboxMember,
  type MailboxProvider,
  type ProviderAvailability,
} from '#contracts/mailbox/mailboxes.ts';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { AddressField, DisplayNameField, FormDrawer } from '#mailbox/accounts/form-drawer.tsx';
import { reasonKey } from '#mailbox/accounts/provider-rules.ts';
import { providerAvailability } from '#mailbox/kit/health-rules.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { isAmong, MemberPicker, optionOf, type Person } from './member-forms.tsx';

/**
 * After a success only onCreated is called by the submit, not onClose, so the parent has to take
 * the drawer away in both.
 */
interface AddCompanyMailboxDrawerProps {
  providers: readonly ProviderAvailability[];
  people: readonly Person[];
  onClose(): void;
  onCreated(): void;
}

export function AddCompanyMailboxDrawer({
  providers,
  people,
  onClose,
  onCreated,
}: AddCompanyMailboxDrawerProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const isAvailable = (one: MailboxProvider) => providerAvailability(providers, one).available;
  // The first usable provider in the order of MAILBOX_PROVIDERS is chosen beforehand. If none is
  // usable, "imap" fills the field, and create then stops at its own check.
  const blank = {
    address: '',
    displayName: '',
    provider: MAILBOX_PROVIDERS.find(isAvailable) ?? 'imap',
    members: [] as MailboxMember[],
    asked: '',
  };
  // Taking a member off the list leaves asked as it was, so choosing that member again brings the
  // request back too.
  const { draft, isBegun, change, drop, dropSent } = useKeptFields('company-mailbox/new', blank);
  const { address, displayName, provider, members, asked } = draft;
  const [showErrors, setShowErrors] = useState(false);
  // Who is no longer chosen is no longer shown as asked, and so is not asked.
  const connectUserId = isAmong(members, asked) ? asked : null;

  // Errors are switched on before the check, so a refused address is marked in its field. Nothing
  // is sent while the address breaks the rule or the provider cannot be used.
  async function create() {
    setShowErrors(true);
    if (!mailAddressRule.safeParse(address).success || !isAvailable(provider)) return;
    const body = {
      address: address.trim(),
      displayName: displayName.trim(),
      provider,
      members,
      connectUserId,
    };
    // When the action does not succeed, the draft and the drawer stay, and the same fields can be
    // sent again.
    if (!(await action.run(() => api.company.create(body)))) return;
    dropSent();
    onCreated();
  }

  // A provider that cannot be used stays in the list, disabled and with the reason beside its
  // name. The text key is built from the value, so each provider needs its own "prov_" text.
  function providerOption(value: MailboxProvider) {
    const { available, reason } = providerAvailability(providers, value);
    const name = e(`prov_${value}`);
    const label = available
      ? name
      : e('providerOption', { provider: name, reason: e(reasonKey(reason)) });
    return { value, label, disabled: !available };
  }

  return (
    <FormDrawer
      title={e('addTitle')}
      lead={e('admOnlyCompany')}
      submitLabel={e(action.busy ? 'saving' : 'admAdd')}
      onSubmit={create}
      action={action}
      isBegun={isBegun}
      onClose={() => {
        drop();
        onClose();
      }}
    >
      <AddressField
        label={e('address')}
        value={address}
        onChange={(typed) => change({ address: typed })}
        showErrors={showErrors}
      />
      <DisplayNameField
        label={e('displayName')}
        value={displayName}
        onChange={(typed) => change({ displayName: typed })}
      />
      <Field label={e('provider')}>
        <Select
          label={e('provider')}
          options={MAILBOX_PROVIDERS.map(providerOption)}
          value={provider}
          onChange={(chosen) => change({ provider: chosen })}
        />
      </Field>
      <MemberPicker
        people={people}
        value={members}
        onChange={(chosen) => change({ members: chosen })}
      />
      <Field label={e('askToConnect')}>
        <Select
          label={e('askToConnect')}
          placeholder={e('askNobody')}
          options={people.filter(({ userId }) => isAmong(members, userId)).map(optionOf)}
          value={connectUserId ?? ''}
          onChange={(userId) => change({ asked: userId })}
        />
      </Field>
    </FormDrawer>
  );
}
