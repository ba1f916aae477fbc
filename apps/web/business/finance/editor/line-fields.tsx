/*
 * Edits the lines of an invoice draft and shows their subtotal. The component keeps no lines of
 * its own: every edit builds a new array and passes it to `onChange`, and the parent returns both
 * the lines and a preview priced from them. Rows are drawn from the preview, while changes are
 * applied to the plain draft lines, with `key` joining the two. Focus is handled here as well, so
 * that adding a line leads straight into it.
 */
import { Plus, Trash2 } from 'lucide-react';
import { type ReactNode, type Ref, useRef } from 'react';
import { flushSync } from 'react-dom';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { Total, Totals } from '#business/finance/invoice-parts.tsx';
import { MAX_INVOICE_LINES, MAX_LINE_DESCRIPTION } from '#contracts/finance/finance-limits.ts';
import { MoneyInput } from '#core/kit/forms/money-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import {
  type DraftLine,
  type InvoicePreview,
  type PricedLine,
  withNewLine,
} from '#rules/finance/invoice-draft-rules.ts';
import type { ExponentMap } from '#rules/finance/money.ts';

interface Pricing {
  currency: string;
  exponents: ExponentMap;
  /**
   * Renders an amount in the invoice's currency. It must also accept null, for a line or subtotal
   * that has no amount.
   */
  money(amount: bigint | null): ReactNode;
}

interface LineFieldsProps extends Pricing {
  lines: readonly DraftLine[];
  preview: InvoicePreview;
  onChange(lines: DraftLine[]): void;
}

export function LineFields({ lines, preview, onChange, ...pricing }: LineFieldsProps) {
  const { f } = useFinanceText();
  // Finds the line by its key, not its position, and copies only that one; the others keep their
  // identity.
  const change = (key: number, changes: Partial<DraftLine>) =>
    onChange(lines.map((line) => (line.key === key ? { ...line, ...changes } : line)));
  // Points to the description field of the last line, since only that row is given the ref.
  const newest = useRef<HTMLInputElement>(null);

  function add() {
    // The new row must be in the DOM before it can take the focus. With two lines, flushSync
    // renders the third at once and the ref moves to it; without it, the next statement would
    // focus the second.
    flushSync(() => onChange(withNewLine(lines)));
    newest.current?.focus();
  }

  return (
    <fieldset ref={keepFocusInList} className="fn-editor-lines" aria-label={f('lineItems')}>
      {preview.lines.map((line, at) => (
        <Line
          key={line.key}
          first={at === lines.length - 1 ? newest : undefined}
          place={at + 1}
          line={line}
          isOnly={lines.length === 1}
          onChange={(changes) => change(line.key, changes)}
          onRemove={() => onChange(lines.filter(({ key }) => key !== line.key))}
          {...pricing}
        />
      ))}
      <div className="fn-row-end">
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          disabled={lines.length >= MAX_INVOICE_LINES}
          onClick={add}
        >
          {f('addLine')}
        </SecondaryButton>
        <Totals>
          <Total label={f('subtotal')}>{pricing.money(preview.subtotal)}</Total>
        </Totals>
      </div>
    </fieldset>
  );
}

interface LineProps extends Pricing {
  /** Its first field. */
  first: Ref<HTMLInputElement> | undefined;
  /**
   * Counted from 1, and used in the group's label for screen readers, as in "2. Design".
   */
  place: number;
  /**
   * The draft line as priced by the preview: it carries the typed texts as well as the amount and
   * whether the quantity is wrong.
   */
  line: PricedLine;
  /**
   * Disables the remove button, so that the draft keeps at least one line.
   */
  isOnly: boolean;
  onChange(changes: Partial<DraftLine>): void;
  onRemove(): void;
}

/**
 * `beside` is left with the currency and the exponents, just what the price field needs. Taking
 * `money` out by name keeps that function from being passed on to the input.
 */
function Line({ first, place, line, isOnly, money, onChange, onRemove, ...beside }: LineProps) {
  const { f } = useFinanceText();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="fn-editor-line" role="group" aria-label={`${place}. ${line.description}`}>
      <Field label={f('description')}>
        <TextInput
          ref={first}
          dir={line.description ? 'auto' : undefined}
          maxLength={MAX_LINE_DESCRIPTION}
          value={line.description}
          onChange={(description) => onChange({ description })}
        />
      </Field>
      <Field label={f('quantity')} hint={line.isQuantityWrong && f('invalidQuantity')}>
        <TextInput
          dir="ltr"
          inputMode="numeric"
          aria-invalid={line.isQuantityWrong}
          value={line.quantity}
          onChange={(quantity) => onChange({ quantity })}
        />
      </Field>
      <Field label={f('unitPrice')}>
        <MoneyInput
          positive
          value={line.price}
          onChange={(price) => onChange({ price })}
          {...beside}
        />
      </Field>
      <div className="app-field fn-editor-amount">
        <span>{f('lineTotal')}</span>
        <p>{money(line.amount)}</p>
      </div>
      <IconButton label={f('removeLine')} icon={<Trash2 />} disabled={isOnly} onClick={onRemove} />
    </div>
  );
}
