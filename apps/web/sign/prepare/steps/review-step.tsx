import { Check, TriangleAlert } from 'lucide-react';
import { useId, useState } from 'react';
import type { Envelope, SignField } from '#contracts/sign/sign.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { Readiness } from '#rules/sign/draft-rules.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { REMINDER_FIELDS } from '#sign/kit/reminder-fields.ts';
import { RecipientOptionsCard } from '#sign/prepare/identity/recipient-options-card.tsx';
import { useSignDeliveryText } from '#sign/texts/delivery-texts.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import {
  changedSettings,
  DAY_MS,
  expiryDaysOf,
  type ReviewSettings,
  routeOf,
} from './review-rules.ts';
import { SelfSignCard } from './self-sign-card.tsx';
import { type SavingStepProps, useSavedOnLeaving } from './use-saved-on-leaving.ts';

const METHODS = ['email_otp', 'standard'] as const;

interface ReviewStepProps extends SavingStepProps {
  fields: readonly SignField[];
  readiness: Readiness;
}

export function ReviewStep({ fields, readiness, ...step }: ReviewStepProps) {
  const { detail } = step;
  const { subject, message, authMethod, reminders, expiresAt } = detail;
  const [nowMs] = useState(Date.now);
  const keptAs = `envelope/${detail.id}/settings`;
  const [edits, setEdits] = useKeptState<Partial<ReviewSettings>>(keptAs);
  const expiresInDays = expiryDaysOf(expiresAt, nowMs);
  const saved = { subject, message, authMethod, reminders, expiresInDays };
  const changes = changedSettings(saved, edits ?? {});
  useSavedOnLeaving(step, changes, { keptAs, forget: () => setEdits(undefined) });

  const values = { ...saved, ...edits };
  const form = { values, onEdit: (edit: typeof edits) => setEdits({ ...edits, ...edit }) };
  const expiry =
    expiresAt || changes.expiresInDays
      ? new Date(nowMs + values.expiresInDays * DAY_MS).toISOString()
      : null;
  return (
    <div className="sign-wizard-columns">
      <div className="sign-wizard-stack">
        <SelfSignCard {...step} review />
        <MessageCard {...form} sender={detail.sender.name} />
        <SecurityCard {...form} />
        <RecipientOptionsCard {...step} />
      </div>
      <SummaryCard {...{ detail, fields, readiness, expiry }} />
    </div>
  );
}

interface SettingsForm {
  values: ReviewSettings;
  onEdit(edit: Partial<ReviewSettings>): void;
}

function MessageCard({ values, onEdit, sender }: SettingsForm & { sender: string }) {
  const { s } = useSignText();
  const { t } = useSignDeliveryText();
  return (
    <Card title={s('messageTitle')}>
      <div className="app-form">
        <Field label={s('draftSubject')} hint={t('subjectHint', { sender })}>
          <TextInput
            maxLength={150}
            value={values.subject}
            onChange={(subject) => onEdit({ subject })}
          />
        </Field>
        <Field label={s('draftMessage')}>
          <TextArea
            rows={4}
            maxLength={4000}
            value={values.message}
            onChange={(message) => onEdit({ message })}
          />
        </Field>
      </div>
    </Card>
  );
}

function SecurityCard({ values, onEdit }: SettingsForm) {
  const { s } = useSignText();
  const group = useId();
  return (
    <Card title={s('securityTitle')}>
      <div className="app-form">
        <fieldset>
          <legend>{s('authentication')}</legend>
          <div className="sign-choices">
            {METHODS.map((authMethod) => (
              <label key={authMethod}>
                <input
                  type="radio"
                  name={group}
                  checked={values.authMethod === authMethod}
                  onChange={() => onEdit({ authMethod })}
                />
                {s(`auth_${authMethod}`)}
              </label>
            ))}
          </div>
          <p className="app-note">{s('authHelp')}</p>
        </fieldset>
        <div className="sign-wizard-row">
          <Field label={s('expiry')}>
            <NumberInput
              decimal
              min={1}
              max={365}
              value={values.expiresInDays}
              onChange={(days) => onEdit({ expiresInDays: days ?? 1 })}
            />
          </Field>
          {REMINDER_FIELDS.map(({ name, label, max }) => (
            <Field key={name} label={s(label)}>
              <NumberInput
                decimal
                min={0}
                max={max}
                value={values.reminders[name]}
                onChange={(count) =>
                  onEdit({ reminders: { ...values.reminders, [name]: count ?? 0 } })
                }
              />
            </Field>
          ))}
        </div>
      </div>
    </Card>
  );
}

interface SummaryCardProps extends Pick<ReviewStepProps, 'detail' | 'fields' | 'readiness'> {
  expiry: string | null;
}

function SummaryCard({ detail, fields, readiness, expiry }: SummaryCardProps) {
  const { s, language } = useSignText();
  const problems = useProblems(detail, readiness);
  const route = routeOf(detail.recipients).map(([order, names]) => (
    <div key={order}>
      {order}. <bdi>{names.join(' + ')}</bdi>
    </div>
  ));
  const required = fields.filter((field) => field.required).length;
  return (
    <Card title={s('summary')}>
      <div className="sign-verdicts">
        {problems.map((problem) => (
          <Callout key={problem} tone="warning">
            <TriangleAlert />
            {problem}
          </Callout>
        ))}
        {problems.length === 0 && (
          <Callout tone="success">
            <Check />
            {s('readyToSend')}
          </Callout>
        )}
        <KeyValueList
          items={[
            {
              label: s('documents'),
              value:
                joinNames(
                  detail.documents.map(({ name }) => name),
                  language,
                ) || '—',
            },
            { label: s('recipients'), value: route.length > 0 ? route : '—' },
            {
              label: s('palette'),
              value: `${s('fieldCount', { n: fields.length })} · ${s('requiredFields', { n: required })}`,
            },
            { label: s('expires'), value: formatSignDate(expiry, language) },
            {
              label: s('classification'),
              value: <Chip tone="warning">{s(`cl_${detail.classification}`)}</Chip>,
            },
          ]}
        />
        <p className="app-note">{s('frozenNote')}</p>
      </div>
    </Card>
  );
}

function useProblems(detail: Envelope, { signersMissing, witnessesUnlinked }: Readiness) {
  const { s, language } = useSignText();
  return [
    detail.documents.length === 0 && s('noDocuments'),
    detail.recipients.every(({ role }) => role === 'cc') && s('noRecipients'),
    signersMissing.length > 0 &&
      s('signersMissing', { names: joinNames(signersMissing, language) }),
    witnessesUnlinked.length > 0 &&
      `${s('err_SIGN_WITNESS_WITHOUT_SIGNER')} (${joinNames(witnessesUnlinked, language)})`,
  ].filter((problem) => problem !== false);
}
