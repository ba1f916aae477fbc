/*
 * Edits the bank details and the note that make up the payment instructions. The stored record is
 * loaded as a resource and feeds a versioned form, which hands the edited values and the version
 * they were based on back to the save call. Saving stays disabled until the record has arrived and
 * while the IBAN or SWIFT text fails its character check.
 */
import { useFinanceApi } from '#business/finance/finance-hooks.ts';
import { financeErrorMessage, useFinanceText } from '#business/finance/finance-texts.ts';
import { BANK_FIELDS } from '#business/finance/invoice-parts.tsx';
import {
  IBAN_CHARACTERS,
  type PaymentInstructions,
  SWIFT_CHARACTERS,
} from '#contracts/finance/finance.ts';
import { INSTRUCTION_LENGTHS } from '#contracts/finance/finance-limits.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

/**
 * One constant object, so `loaded` keeps its identity from render to render until data arrives.
 * Its null instructions also cover the time before loading, and turn into an empty form below.
 */
const NOT_LOADED = { instructions: null, version: undefined };

interface PaymentInstructionsDialogProps {
  onClose(): void;
  onSaved?(): void;
}

export function PaymentInstructionsDialog({ onClose, onSaved }: PaymentInstructionsDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const stored = useResource(() => api.paymentInstructions(), [api]);
  const loaded = stored.data ?? NOT_LOADED;
  const form = useVersionedForm({
    values: loaded.instructions ?? ({} as PaymentInstructions),
    version: loaded.version,
    keptAs: 'payment-instructions',
    loaded,
    save(values, version) {
      // Blank fields are left out of what is sent, so clearing a field removes its key instead of
      // storing an empty text. The trim serves the test alone: a text with spaces around it is
      // sent with them.
      const filled = Object.entries(values).filter(([, text]) => text.trim() !== '');
      return api.savePaymentInstructions(Object.fromEntries(filled), { seen: { version } });
    },
    reload: stored.reload,
    describe: financeErrorMessage,
  });
  const { values } = form;
  // Typed by plain string so that any key of BANK_FIELDS can be looked up. Fields other than these
  // two give undefined and get no invalid mark.
  const isWrong: Record<string, boolean> = {
    iban: !IBAN_CHARACTERS.test(values.iban ?? ''),
    swift: !SWIFT_CHARACTERS.test(values.swift ?? ''),
  };

  // Gives the bank fields and the note the same wiring. A key missing from the record shows as an
  // empty text, which keeps the input controlled, and a change passes on just the key that was
  // edited.
  const control = (key: keyof PaymentInstructions) => ({
    maxLength: INSTRUCTION_LENGTHS[key],
    value: values[key] ?? '',
    onChange: (text: string) => form.change({ [key]: text }),
  });

  return (
    <RecordDialog
      size="md"
      title={f('paymentInstructions')}
      lead={f('paymentInstructionsLead')}
      disabled={!stored.data || isWrong.iban || isWrong.swift}
      {...{ form, onClose, onSaved }}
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
    </RecordDialog>
  );
}
