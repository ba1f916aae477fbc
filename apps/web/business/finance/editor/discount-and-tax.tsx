import { useFinanceText } from '#business/finance/finance-texts.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { InvoiceDraft, InvoicePreview } from '#rules/finance/invoice-draft-rules.ts';

interface DiscountAndTaxProps {
  draft: InvoiceDraft;
  preview: InvoicePreview;
  onChange(changes: Partial<InvoiceDraft>): void;
}

export function DiscountAndTax({ draft, preview, onChange }: DiscountAndTaxProps) {
  const { f } = useFinanceText();
  const isDiscountWrong = preview.discount === null;
  const isRateWrong = preview.taxRateBp === null;
  return (
    <div className="fn-editor-pairs">
      <Field label={f('discount')} hint={isDiscountWrong && f('discountTooLarge')}>
        <TextInput
          dir="ltr"
          inputMode="decimal"
          aria-invalid={isDiscountWrong}
          value={draft.discount}
          onChange={(discount) => onChange({ discount })}
        />
      </Field>
      <Field label={f('taxRate')} hint={f(isRateWrong ? 'taxRateInvalid' : 'taxRateHint')}>
        <TextInput
          dir="ltr"
          inputMode="decimal"
          placeholder="0"
          aria-invalid={isRateWrong}
          value={draft.taxPercent}
          onChange={(taxPercent) => onChange({ taxPercent })}
        />
      </Field>
    </div>
  );
}
