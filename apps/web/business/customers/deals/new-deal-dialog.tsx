/*
 * Shows the form for a new deal and sends it. One draft object holds what the user entered;
 * currency, amount and the contacts on offer are worked out from it on each render, together with
 * the currency settings and the chosen customer's record. Saving needs settled currencies, a
 * customer, a name and a readable amount. onCreated runs as soon as the request has ended, and
 * onClose follows only when it is done.
 */
import { useState } from 'react';
import { useCurrencies } from '#business/customers/amounts.tsx';
import { useCustomerApi, useDealsApi } from '#business/customers/customer-hooks.ts';
import { customersErrorMessage, useCustomersText } from '#business/customers/customer-texts.ts';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { MoneyInput } from '#core/kit/forms/money-input.tsx';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { repeatedIn } from '#core/kit/forms/use-namesakes.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { CUSTOMERS, customerNote } from '#core/resources/record-source.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { amountIn, NO_AMOUNT } from '#rules/finance/typed-amount.ts';

/**
 * The last resort, when the user has chosen no currency and the settings name no base currency.
 */
const FALLBACK_CURRENCY = 'USD';
const BLANK = { name: '', value: NO_AMOUNT, currency: '', day: '', personId: '' };

interface NewDealDialogProps {
  customerId?: string;
  onClose(): void;
  onCreated(): void;
}

/**
 * A given customerId fills in the customer and puts the focus on the name instead of the customer
 * field. The customer can still be changed.
 */
export function NewDealDialog({ customerId = '', onClose, onCreated }: NewDealDialogProps) {
  const { c } = useCustomersText();
  const api = useDealsApi();
  const { run, busy, error } = useAction({ describe: customersErrorMessage });
  const [draft, setDraft] = useState({ ...BLANK, customerId });
  // Merges into the latest draft, so two changes made before the next render do not undo each
  // other.
  const change = (changes: Partial<typeof draft>) => setDraft((was) => ({ ...was, ...changes }));
  const chosen = useChosenCustomer(draft.customerId);
  const contacts = chosen?.contacts ?? [];
  // Contacts whose name is in this set get an extra note in their label, since the name alone
  // would not tell them apart.
  const namesakes = repeatedIn(contacts.map(({ name }) => name));

  const { settings, exponents, isSettled } = useCurrencies();
  // None while it loads: an amount would be read in another than the one that stood there.
  const currency = isSettled ? draft.currency || settings?.baseCurrency || FALLBACK_CURRENCY : '';
  // Without settings the list holds just the currency in use, so the select still has an option
  // for its value.
  const codes = settings?.currencies.map(({ code }) => code) ?? [currency];
  // The value is optional: text of nothing but spaces is trimmed away and counts as '0'. Other
  // text is read in the chosen currency into minor units, and null means it could not be read.
  const amount = draft.value.text.trim() ? amountIn(currency, draft.value, exponents).minor : '0';

  function save() {
    // The confirm button does not check the amount, so this is what keeps an unreadable one from
    // being sent.
    if (amount === null) return;
    // The name is trimmed just as in the check for the button. A day or contact that was not
    // chosen becomes undefined instead of an empty value.
    const body = {
      customerId: draft.customerId,
      name: draft.name.trim(),
      amount,
      currency,
      expectedCloseOn: draft.day || undefined,
      contactPersonId: draft.personId || undefined,
    };
    // With finally, onCreated also runs after a failure, when the deal may have been stored
    // although no answer came. The failure still passes through to run, so the dialog stays open
    // and can show it.
    run(() => api.create(body).finally(onCreated), { onDone: onClose });
  }

  return (
    <ConfirmDialog
      size="md"
      title={c('newDeal')}
      confirm={c('save')}
      disabled={!isSettled || !draft.customerId || !draft.name.trim()}
      onConfirm={save}
      {...{ busy, error, onClose }}
    >
      <Field label={c('customer')}>
        <RecordChoice
          source={CUSTOMERS}
          data-autofocus={customerId ? undefined : true}
          value={draft.customerId}
          onChange={(id) => change({ customerId: id, personId: '' })}
        />
      </Field>
      <Field label={c('dealName')}>
        <TextInput
          required
          data-autofocus={customerId ? true : undefined}
          maxLength={CRM_LENGTHS.name}
          value={draft.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <div className="cu-pairs">
        <Field label={c('value')}>
          <MoneyInput
            currency={currency}
            exponents={exponents}
            value={draft.value}
            onChange={(value) => change({ value })}
          />
        </Field>
        <Field label={c('currency')}>
          <Select
            value={currency}
            onChange={(code) => change({ currency: code })}
            options={codes.map((code) => ({ value: code, label: code }))}
          />
        </Field>
      </div>
      <Field label={c('expectedClose')}>
        <DateSelect
          label={c('expectedClose')}
          value={draft.day}
          onChange={(day) => change({ day })}
        />
      </Field>
      <Field label={c('contact')}>
        <Select
          placeholder={c('noContact')}
          disabled={contacts.length === 0}
          value={draft.personId}
          onChange={(personId) => change({ personId })}
          options={contacts.map((contact) => ({
            value: contact.person_id,
            label: [
              contact.name,
              contact.title,
              namesakes.has(contact.name) && customerNote(contact, contacts),
            ]
              .filter(Boolean)
              .join(' · '),
          }))}
        />
      </Field>
    </ConfirmDialog>
  );
}

/** Null until it is loaded: the contacts of the customer before must not be offered. */
function useChosenCustomer(id: string) {
  // Without an id nothing is requested and the result is null.
  const api = useCustomerApi();
  const { data } = useResource(async () => (id ? api.customer(id) : null), [api, id]);
  // After a change from customer A to B, data can still be A's record. Its id then differs from
  // the wanted one, so null is returned and the contact select stays disabled until B has arrived.
  return data?.customer.id === id ? data : null;
}
