import { useState } from 'react';
import { useFinanceApi, useFinanceRunner } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { BANK_FIELDS } from '#business/finance/invoice-parts.tsx';
import {
  IBAN_CHARACTERS,
  INSTRUCTION_LENGTHS,
  type PaymentInstructions,
  SWIFT_CHARACTERS,
} from '#contracts/finance/finance.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

interface PaymentInstructionsDialogProps {
  onClose(): void;
  onSaved?(): void;
}

export function PaymentInstructionsDialog({ onClose, onSaved }: PaymentInstructionsDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const stored = useResource(() => api.paymentInstructions(), [api]);
  const { run, busy, error } = useFinanceRunner(onSaved);
  const [edits, setEdits] = useState<PaymentInstructions>({});
  const form = { ...stored.data?.instructions, ...edits };
  const isWrong: Record<string, boolean> = {
    iban: !IBAN_CHARACTERS.test(form.iban ?? ''),
    swift: !SWIFT_CHARACTERS.test(form.swift ?? ''),
  };

  const control = (key: keyof PaymentInstructions) => ({
    maxLength: INSTRUCTION_LENGTHS[key],
    value: form[key] ?? '',
    onChange: (text: string) => setEdits((was) => ({ ...was, [key]: text })),
  });

  function save() {
    const filled = Object.entries(form).filter(([, text]) => text.trim() !== '');
    run(() => api.savePaymentInstructions(Object.fromEntries(filled)), { onDone: onClose });
  }

  return (
    <ConfirmDialog
      size="md"
      title={f('paymentInstructions')}
      lead={f('paymentInstructionsLead')}
      confirm={f('save')}
      disabled={!stored.data || isWrong.iban || isWrong.swift}
      onConfirm={save}
      {...{ busy, error, onClose }}
    >
      <ResourceView resource={stored} keep>
        {() => (
          <>
            {BANK_FIELDS.map(({ key, dir }) => (
              <Field key={key} label={f(key)}>
                <TextInput dir={dir} aria-invalid={isWrong[key]} {...control(key)} />
              </Field>
            ))}
            <Field label={f('noteForCustomers')}>
              <TextArea {...control('note')} />
            </Field>
          </>
        )}
      </ResourceView>
    </ConfirmDialog>
  );
}
