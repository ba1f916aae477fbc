/*
 * Edits an invoice draft's discount and tax rate. Both fields show the draft's raw text and report
 * each change as a partial draft, while the preview, worked out elsewhere, tells whether that text
 * is acceptable. Invalid input therefore stays in the field next to its message.
 */
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { MoneyInput } from '#core/kit/forms/money-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { InvoiceDraft, InvoicePreview } from '#rules/finance/invoice-draft-rules.ts';
import type { ExponentMap } from '#rules/finance/money.ts';

interface DiscountAndTaxProps {
  draft: InvoiceDraft;
  preview: InvoicePreview;
  exponents: ExponentMap;
  onChange(changes: Partial<InvoiceDraft>): void;
}

export function DiscountAndTax({ draft, preview, exponents, onChange }: DiscountAndTaxProps) {
  const { f } = useFinanceText();
  // Null is the preview's sign for a value it could not accept. The comparison is strict, so a
  // discount or a rate of zero is not reported as wrong.
  const isDiscountWrong = preview.discount === null;
  const isRateWrong = preview.taxRateBp === null;
  return (
    <div className="fn-editor-pairs">
      <Field label={f('discount')}>
        <MoneyInput
          currency={draft.currency}
          exponents={exponents}
          problem={isDiscountWrong ? f('discountTooLarge') : ''}
          value={draft.discount}
          onChange={(discount) => onChange({ discount })}
        />
      </Field>
      <Field label={f('taxRate')} hint={f('taxRateHint')}>
        <TextInput
          dir="ltr"
          inputMode="decimal"
          placeholder="0"
          problem={isRateWrong ? f('taxRateInvalid') : ''}
          value={draft.taxPercent}
          onChange={(taxPercent) => onChange({ taxPercent })}
        />
      </Field>
    </div>
  );
}
