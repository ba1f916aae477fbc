/*
 * Provides the dialogs that act on a customer's identity: link it to an existing customer, create
 * a customer from it, merge it with another identity, or erase its data. Each one passes its
 * dialog props to useDialogAction, sends its API call through action.run and draws itself with
 * FormDialog, which receives the same action. Linking happens on the click of a result, while the
 * others go through a confirm button whose enabled flag is computed from the fields. The two
 * searches wait for a debounced, trimmed query before they load again.
 */
import { useState } from 'react';
import { isEmailAddress } from '#contracts/email-address.ts';
import { isPhone } from '#contracts/phone-number.ts';
import type { SupportIdentity } from '#contracts/support/conversations.ts';
import { MAX_REASON_LENGTH } from '#contracts/support/support-limits.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { CUSTOMERS, customerNote } from '#core/resources/record-source.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { customerDisplayName } from '#support/inbox/customer-name.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import {
  type ConversationDialogProps,
  FormDialog,
  ReasonField,
  useDialogAction,
} from '#support/parts/form-dialog.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

/**
 * Counted after trimming, so five spaces don't pass as a reason for erasing.
 */
const LEAST_REASON = 5;
/**
 * Cuts the found customers down after the search has answered; a longer result is shortened
 * without notice, and the member has to narrow the query.
 */
const MOST_FOUND = 10;

type IdentityDialogProps = ConversationDialogProps & { identity: SupportIdentity };

export function LinkCustomerDialog({ identity, ...dialog }: IdentityDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { organizationId } = useWorkspace();
  const action = useDialogAction(dialog);
  // The search starts with what is known of the person, the email before the display name, so
  // likely matches can appear before anything is typed.
  const [search, setSearch] = useState(identity.email ?? identity.displayName ?? '');
  const q = useDebouncedValue(search.trim());
  // Loads again when the organization or the debounced query changes. The loading note below
  // appears only while there is no data, so results already at hand are not replaced by it.
  const { state, data, error } = useSupportResource(
    async () => (await CUSTOMERS.search(organizationId, q)).items.slice(0, MOST_FOUND),
    [organizationId, q],
  );
  return (
    <FormDialog
      {...dialog}
      title={s('ibLinkCustomer')}
      lead={s('ibLinkCustomerLead')}
      action={action}
    >
      <TextInput
        data-autofocus
        type="search"
        aria-label={s('ibSearchCustomers')}
        placeholder={s('ibSearchCustomers')}
        value={search}
        onChange={setSearch}
      />
      {state === 'loading' && !data && <p className="app-note">{s('ibLoading')}</p>}
      {data?.length === 0 && <p className="app-note">{s('ibNoCustomers')}</p>}
      <div className="sup-choices">
        {data?.map((customer) => (
          <SteadyButton
            key={customer.id}
            className="sup-record"
            disabled={action.busy}
            onClick={() => action.run(() => api.linkCustomer(identity.id, customer.id))}
          >
            <bdi>{customer.name}</bdi>
            <small className="app-note">{customerNote(customer, data)}</small>
          </SteadyButton>
        ))}
      </div>
      <SupportError error={error} />
    </FormDialog>
  );
}

export function CreateCustomerDialog({ identity, ...dialog }: IdentityDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useDialogAction(dialog);
  const blank = {
    name: identity.displayName ?? '',
    kind: 'individual' as 'individual' | 'business',
    email: identity.email ?? '',
    phone: identity.phone ?? '',
  };
  // The draft is kept under a key with the identity's id, so what was typed for one person doesn't
  // turn up in the form of another. The identity's own values are the starting point.
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(
    `new-customer/${identity.id}`,
    blank,
  );
  const { name, kind, email, phone } = draft;
  // What is sent is the trimmed draft, and the inputs keep the raw text. A blank email or phone
  // becomes undefined, so it is left out and not sent as an empty string.
  const customer = {
    name: name.trim(),
    kind,
    email: email.trim() || undefined,
    phone: phone.trim() || undefined,
  };
  // The checks run on the trimmed values, and an undefined one is no problem: both contacts are
  // optional.
  const isBadEmail = customer.email !== undefined && !isEmailAddress(customer.email);
  const isBadPhone = customer.phone !== undefined && !isPhone(customer.phone);
  const confirm = {
    label: s('ibCreate'),
    enabled: customer.name !== '',
    act: () =>
      action.run(async () => {
        // The draft is dropped only after the call has succeeded. If it throws, dropSent is not
        // reached and the typed values remain for another try.
        await api.createCustomer(identity.id, customer);
        dropSent();
      }),
  };
  // Closing by hand discards the draft before the host is told, unlike a failed request, which
  // keeps it.
  function close(): void {
    drop();
    dialog.onClose();
  }
  const kinds = [
    { value: 'individual', label: s('ibKindIndividual') },
    { value: 'business', label: s('ibKindBusiness') },
  ] as const;
  return (
    <FormDialog
      {...dialog}
      title={s('ibCreateCustomer')}
      isBegun={isBegun}
      onClose={close}
      action={action}
      confirm={confirm}
    >
      <Field label={s('ibCustomerName')}>
        <TextInput
          data-autofocus
          value={name}
          onChange={(name) => change({ name })}
          maxLength={160}
        />
      </Field>
      <Field label={s('ibCustomerKind')}>
        <Select value={kind} onChange={(kind) => change({ kind })} options={kinds} />
      </Field>
      <Field label={s('ibEmail')}>
        <TextInput
          type="email"
          dir="ltr"
          value={email}
          onChange={(email) => change({ email })}
          problem={isBadEmail ? s('ibEmailUnread') : ''}
        />
      </Field>
      <Field label={s('ibPhone')}>
        <TextInput
          type="tel"
          dir="ltr"
          value={phone}
          onChange={(phone) => change({ phone })}
          maxLength={24}
          problem={isBadPhone ? s('ibPhoneUnread') : ''}
        />
      </Field>
    </FormDialog>
  );
}

/** The other person is found by one of their conversations. */
export function MergeIdentityDialog({ identity, ...dialog }: IdentityDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useDialogAction(dialog);
  // State holds the identity from the first render. If the conversation comes to show another
  // identity while the dialog is open, the merge still concerns the person it was opened for.
  const [sourceId] = useState(identity.id);
  const [search, setSearch] = useState('');
  const [chosenId, setChosenId] = useState('');
  const [reason, setReason] = useState('');
  const q = useDebouncedValue(search.trim());
  const { data, error } = useSupportResource(() => api.search(q), [api, q]);
  // Hits are conversations, but the choice is between people, so they are keyed by identity. For
  // hits A1, B1, A2 the map holds A with A2 and B with B1, in that order: the later hit replaces
  // the value, the first one fixes the position.
  const people = new Map(data?.map((hit) => [hit.customer.identityId, hit]));
  // An identity can't be merged with itself, so its own conversations don't count as matches.
  people.delete(sourceId);
  // The choice must still be among the current results. If a new search no longer contains the
  // chosen person, the button is disabled, and nobody is merged who isn't on the screen.
  const confirm = {
    label: s('ibMerge'),
    enabled: people.has(chosenId),
    danger: true,
    // The reason is optional here, and a blank one is sent as undefined.
    act: () => action.run(() => api.mergeIdentity(sourceId, chosenId, reason.trim() || undefined)),
  };
  return (
    <FormDialog
      {...dialog}
      title={s('ibMergeIdentity')}
      lead={s('ibMergeIdentityLead')}
      action={action}
      confirm={confirm}
    >
      <TextInput
        data-autofocus
        type="search"
        aria-label={s('ibSearch')}
        placeholder={s('ibSearchPlaceholder')}
        value={search}
        onChange={setSearch}
      />
      {q && people.size === 0 && <p className="app-note">{s('ibAssignNoMatch')}</p>}
      <div className="sup-choices">
        {[...people].map(([id, hit]) => (
          <button
            key={id}
            type="button"
            className="sup-record"
            aria-pressed={id === chosenId}
            onClick={() => setChosenId(id)}
          >
            <bdi>{customerDisplayName(hit, s)}</bdi>
            <small className="app-note">
              {hit.ticket && `#${hit.ticket.number} · `}
              {s(`ch_${hit.channelType}`)} · <bdi>{hit.subject}</bdi>
            </small>
          </button>
        ))}
      </div>
      <SupportError error={error} />
      <ReasonField value={reason} onChange={setReason} />
    </FormDialog>
  );
}

/**
 * The count may be undefined, in which case the note is left out; a count of 0 is still shown.
 * Unlike in a merge, the reason is required.
 */
export function EraseIdentityDialog({
  identity,
  count,
  ...dialog
}: IdentityDialogProps & { count: number | undefined }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useDialogAction(dialog);
  const [reason, setReason] = useState('');
  // Measures the same trimmed text that is sent: "  ok  " has six characters but counts as two and
  // leaves the button disabled.
  const confirm = {
    label: s('ibEraseConfirm'),
    enabled: reason.trim().length >= LEAST_REASON,
    danger: true,
    act: () => action.run(() => api.eraseIdentity(identity.id, reason.trim())),
  };
  return (
    <FormDialog
      {...dialog}
      title={s('ibEraseTitle')}
      lead={s('ibEraseLead')}
      action={action}
      confirm={confirm}
    >
      {count !== undefined && <p className="app-note">{s('ibEraseCount', { count })}</p>}
      <Field label={s('ibEraseReason')}>
        <TextArea
          data-autofocus
          value={reason}
          onChange={setReason}
          minLength={LEAST_REASON}
          maxLength={MAX_REASON_LENGTH}
        />
      </Field>
    </FormDialog>
  );
}
