/*
 * Asks for a name and a kind and creates a customer from them. onCreated runs when the request has
 * ended, also after a failure, since the customer may have been stored without an answer coming
 * back. Success is then announced and the dialog closed, while a failure leaves it open with the
 * error and the input kept.
 */
import { useState } from 'react';
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import type { CustomerKind } from '#contracts/customers/customers.ts';
import { useAction } from '#core/async/use-action.ts';
import { announce } from '#core/browser/announce.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';

export function NewCustomerDialog({ onClose, onCreated }: { onClose(): void; onCreated(): void }) {
  const { c } = useCustomersText();
  const api = useCustomerApi();
  const { run, busy, error } = useAction();
  const [name, setName] = useState('');
  const [kind, setKind] = useState<CustomerKind>('business');
  // Trimmed once for the button, the request and the announcement: " Acme " is saved and announced
  // as "Acme", and a name of only spaces keeps the button disabled.
  const body = { name: name.trim(), kind };
  return (
    <ConfirmDialog
      title={c('newCustomer')}
      confirm={c('save')}
      disabled={!body.name}
      onConfirm={() =>
        run(() => api.createCustomer(body).finally(onCreated), {
          onDone: () => {
            // Announced as well as closed, because the dialog that held the name is about to
            // disappear.
            announce(c('customerAdded', { name: body.name }));
            onClose();
          },
        })
      }
      {...{ busy, error, onClose }}
    >
      <Field label={c('name')}>
        <TextInput
          required
          data-autofocus
          maxLength={CRM_LENGTHS.name}
          value={name}
          onChange={setName}
        />
      </Field>
      <Field label={c('kind')}>
        <Select<CustomerKind>
          value={kind}
          onChange={setKind}
          options={[
            { value: 'business', label: c('kindBusiness') },
            { value: 'individual', label: c('kindIndividual') },
          ]}
        />
      </Field>
    </ConfirmDialog>
  );
}
