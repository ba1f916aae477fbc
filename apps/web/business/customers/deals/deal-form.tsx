import { ThumbsDown, ThumbsUp } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { useCurrencies } from '#business/customers/amounts.tsx';
import { useCustomersRunner, useDealsApi } from '#business/customers/customer-hooks.ts';
import { parseProbability } from '#business/customers/customer-rules.ts';
import { customersErrorMessage, useCustomersText } from '#business/customers/customer-texts.ts';
import { Problem } from '#business/customers/parts.tsx';
import { currencyExponent, minorToDecimal, parseMoneyToMinor } from '#business/finance/money.ts';
import { CRM_LENGTHS, type Deal } from '#contracts/customers/customers.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';

interface DealFormProps {
  deal: Deal;
  onChanged(): void;
  onClose(): void;
}

export function DealForm({ deal, onChanged, onClose }: DealFormProps) {
  const { t } = useText();
  const { c } = useCustomersText();
  const api = useDealsApi();
  const { form, isValid } = useDealForm(deal, onChanged);
  const closing = useCustomersRunner(onChanged);
  const [isAskingWhy, setAskingWhy] = useState(false);
  const { values, change } = form;
  const busy = form.busy || closing.busy;

  async function save(event: FormEvent) {
    event.preventDefault();
    if (await form.save()) onClose();
  }

  function closeAs(outcome: { outcome: 'won' } | { outcome: 'lost'; reason: string }) {
    const body = { ...outcome, version: deal.version };
    closing.run([body], (retry) => api.close(deal.id, body, retry), onClose);
  }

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
            <TextInput
              dir="ltr"
              inputMode="decimal"
              aria-invalid={!isValid}
              value={values.value}
              onChange={(value) => change({ value })}
            />
          </Field>
          <Field label={`${c('probability')} %`}>
            <TextInput
              inputMode="decimal"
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
          <SecondaryButton type="submit" disabled={busy || !isValid}>
            {t('save')}
          </SecondaryButton>
          <PrimaryButton
            icon={<ThumbsUp />}
            disabled={busy}
            onClick={() => closeAs({ outcome: 'won' })}
          >
            {c('markWon')}
          </PrimaryButton>
          <SecondaryButton icon={<ThumbsDown />} disabled={busy} onClick={() => setAskingWhy(true)}>
            {c('markLost')}
          </SecondaryButton>
        </div>
        <Problem of={form} />
        {!isAskingWhy && <Problem of={closing} />}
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
          <Problem of={closing} />
        </ReasonDialog>
      )}
    </Card>
  );
}

function useDealForm(deal: Deal, reload: () => void) {
  const api = useDealsApi();
  const exponent = currencyExponent(deal.currency, useCurrencies().exponents);
  const form = useVersionedForm({
    values: {
      name: deal.name,
      value: minorToDecimal(deal.amount, exponent),
      probability: String(deal.probability ?? ''),
      day: deal.expected_close_on?.slice(0, 10) ?? '',
      owner: deal.owner_user_id ?? '',
    },
    version: deal.version,
    save({ name, value, probability, day, owner }, version, retry) {
      const body = {
        version,
        name: name.trim(),
        amount: parseMoneyToMinor(value, exponent) ?? '',
        probability: parseProbability(probability),
        expectedCloseOn: day || null,
        ownerUserId: owner || null,
      };
      return api.update(deal.id, body, retry);
    },
    reload,
    describe: customersErrorMessage,
  });
  return { form, isValid: parseMoneyToMinor(form.values.value, exponent) !== null };
}
