import { useState } from 'react';
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import type { CustomerKind } from '#contracts/customers/customers.ts';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';

export function NewCustomerDialog({ onClose, onCreated }: { onClose(): void; onCreated(): void }) {
  const { t } = useText();
  const api = useCustomerApi();
  const { run, busy, error } = useWorkRunner();
  const [name, setName] = useState('');
  const [kind, setKind] = useState<CustomerKind>('business');
  const body = { name: name.trim(), kind };
  return (
    <ConfirmDialog
      title={t('newCustomer')}
      confirm={t('save')}
      disabled={!body.name}
      onConfirm={() => run(() => api.createCustomer(body).finally(onCreated), onClose)}
      {...{ busy, error, onClose }}
    >
      <Field label={t('name')}>
        <TextInput
          required
          data-autofocus
          maxLength={CRM_LENGTHS.name}
          value={name}
          onChange={setName}
        />
      </Field>
      <Field label={t('kind')}>
        <Select<CustomerKind>
          value={kind}
          onChange={setKind}
          options={[
            { value: 'business', label: t('kindBusiness') },
            { value: 'individual', label: t('kindIndividual') },
          ]}
        />
      </Field>
    </ConfirmDialog>
  );
}
