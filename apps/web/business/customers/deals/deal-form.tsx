/*
 * Edits a deal and closes it as won or lost. useDealForm turns the deal into values for the fields
 * and those back into the body that is sent, together with a version. Saving and closing are two
 * actions with their own failures, which share one busy state and one place for the problem.
 * Closing saves first if anything has changed, and then needs the version that this save has led
 * to.
 */
import { ThumbsDown, ThumbsUp } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { useCurrencies } from '#business/customers/amounts.tsx';
import { useCustomersRunner, useDealsApi } from '#business/customers/customer-hooks.ts';
import { customersErrorMessage, useCustomersText } from '#business/customers/customer-texts.ts';
import { Problem } from '#business/customers/parts.tsx';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import type { Deal } from '#contracts/customers/customers.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { MoneyInput } from '#core/kit/forms/money-input.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { amountIn, writtenAmount } from '#rules/finance/typed-amount.ts';

interface DealFormProps {
  deal: Deal;
  onChanged(): void;
  onClose(): void;
}

export function DealForm({ deal, onChanged, onClose }: DealFormProps) {
  const { c } = useCustomersText();
  const api = useDealsApi();
  const { form, hasChanges } = useDealForm(deal, onChanged);
  const { exponents } = useCurrencies();
  const closing = useCustomersRunner(onChanged);
  const [isAskingWhy, setAskingWhy] = useState(false);
  const { values, change } = form;
  // Either action disables all three buttons, so a save can't be started while the deal is being
  // closed.
  const busy = form.busy || closing.busy;
  // A problem of the form goes first. Otherwise that of the closing is shown, with the form's
  // aside put into it so that it isn't lost.
  const problem = (
    <Problem of={form.error || form.hasConflict ? form : { ...closing, aside: form.aside }} />
  );

  async function save(event: FormEvent) {
    event.preventDefault();
    // After a failed save the form stays open with the problem and with what was typed.
    if (await form.save()) onClose();
  }

  /** Closing is final, so what was typed is saved first. */
  async function closeAs(outcome: { outcome: 'won' } | { outcome: 'lost'; reason: string }) {
    // If the save fails, nothing is closed.
    if (hasChanges && !(await form.save())) return;
    async function close() {
      // The save has made the deal in the props out of date, so its version is read afresh: if
      // version 4 became 5, closing must not name 4. hasChanges is still the value from the render
      // that called closeAs, so it tells whether there was a save. Without one the deal at hand
      // will do.
      const { version } = hasChanges ? await api.record(deal.id) : deal;
      await api.close(deal.id, { ...outcome, version });
    }
    // The reading runs inside the action too, so its failure is reported like one of the closing
    // itself.
    closing.run(close, { onDone: onClose });
  }

  // The buttons for won and lost don't go through the submit, so they call reportValidity for the
  // checks a submit would make. In their handlers "form" is the HTML form around the button and
  // hides the versioned one. While the reason is asked for, the problem is shown in that dialog
  // instead of under the form.
  return (
    <Card title={c('editDeal')}>
      <form className="app-form" onSubmit={save}>
        <Field label={c('dealName')}>
          <TextInput
            required
            maxLength={CRM_LENGTHS.name}
            value={values.name}
            onChange={(name) => change({ name })}
          />
        </Field>
        <div className="cu-pairs">
          <Field label={`${c('value')} (${deal.currency})`}>
            <MoneyInput
              required
              currency={deal.currency}
              exponents={exponents}
              value={values.value}
              onChange={(value) => change({ value })}
            />
          </Field>
          <Field label={`${c('probability')} %`}>
            <NumberInput
              decimal
              min={0}
              max={100}
              value={values.probability}
              onChange={(probability) => change({ probability })}
            />
          </Field>
        </div>
        <Field label={c('expectedClose')}>
          <DateSelect
            label={c('expectedClose')}
            value={values.day}
            onChange={(day) => change({ day })}
          />
        </Field>
        <MemberSelect
          label={c('owner')}
          placeholder={c('noOwner')}
          value={values.owner}
          onChange={(owner) => change({ owner })}
        />
        <div className="cu-line cu-deal-buttons">
          <SecondaryButton type="submit" disabled={busy}>
            {c('save')}
          </SecondaryButton>
          <PrimaryButton
            icon={<ThumbsUp />}
            disabled={busy}
            onClick={({ currentTarget: { form } }) =>
              form?.reportValidity() && closeAs({ outcome: 'won' })
            }
          >
            {c('markWon')}
          </PrimaryButton>
          <SecondaryButton
            icon={<ThumbsDown />}
            disabled={busy}
            onClick={({ currentTarget: { form } }) => setAskingWhy(form?.reportValidity() ?? false)}
          >
            {c('markLost')}
          </SecondaryButton>
        </div>
        {!isAskingWhy && problem}
      </form>
      {isAskingWhy && (
        <ReasonDialog
          danger
          title={c('lostReason')}
          lead={c('lostReasonHint')}
          confirm={c('markLost')}
          minLength={1}
          maxLength={CRM_LENGTHS.reason}
          busy={busy}
          onConfirm={(reason) => closeAs({ outcome: 'lost', reason })}
          onClose={() => setAskingWhy(false)}
        >
          {problem}
        </ReasonDialog>
      )}
    </Card>
  );
}

/**
 * The key under which typed values are kept, such as "deal/7" for id 7. DealPanel uses it as well,
 * to see and to drop them, so both must get it from here.
 */
export const keptAsOf = ({ id }: Deal) => `deal/${id}`;

function useDealForm(deal: Deal, reload: () => void) {
  const api = useDealsApi();
  const { exponents } = useCurrencies();
  // What is missing becomes an empty value that a field can hold. bodyOf turns an empty day or
  // owner back into null, so an untouched field is no change.
  const stored = {
    name: deal.name,
    value: writtenAmount(deal, exponents),
    probability: deal.probability ?? null,
    day: deal.expected_close_on?.slice(0, 10) ?? '',
    owner: deal.owner_user_id ?? '',
  };
  // Text that yields no amount is sent as an empty string. That differs from any real amount, so
  // hasChanges notices it.
  const bodyOf = ({ name, value, probability, day, owner }: typeof stored) => ({
    name: name.trim(),
    amount: amountIn(deal.currency, value, exponents).minor ?? '',
    probability,
    expectedCloseOn: day || null,
    ownerUserId: owner || null,
  });
  const form = useVersionedForm({
    values: stored,
    version: deal.version,
    keptAs: keptAsOf(deal),
    // The version comes from the form along with the values, not from the deal in the props.
    save: (values, version) => api.update(deal.id, { ...bodyOf(values), version }),
    reload,
    describe: customersErrorMessage,
  });
  // Both sides are made by bodyOf, which gives their keys the same order. The comparison as JSON
  // needs that. In a currency with two decimals "95" and "95.00" are both 9500.
  const body = bodyOf(form.values);
  return {
    form,
    // By what would be sent: "95" typed over "95.00" changes nothing.
    hasChanges: JSON.stringify(body) !== JSON.stringify(bodyOf(stored)),
  };
}
