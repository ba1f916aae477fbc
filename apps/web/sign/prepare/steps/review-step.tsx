/*
 * Shows the last settings before sending beside a summary of the whole envelope. The left column
 * edits: the message and security cards report each change through `onEdit` and keep no state
 * themselves. The right column only reads: it gathers documents, turns, field counts and expiry,
 * and turns the readiness result into warnings or a single confirmation. As all of it is derived
 * while rendering, the summary follows an edit as soon as the parent passes the new settings.
 */
import { Check, TriangleAlert } from 'lucide-react';
import type { Envelope, SignField } from '#contracts/sign/sign.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { Readiness } from '#rules/sign/ready-to-send-rules.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { REMINDER_FIELDS } from '#sign/kit/reminder-fields.ts';
import { type DraftSettings, expiryOf } from '#sign/prepare/draft-values.ts';
import { RecipientOptionsCard } from '#sign/prepare/identity/recipient-options-card.tsx';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import { SelfSignCard } from './self-sign-card.tsx';

/**
 * Each value is also the ending of a text key, such as `auth_standard`, so a new method needs its
 * text as well.
 */
const METHODS = ['email_otp', 'standard'] as const;

/**
 * An edit carries only the settings that change, and the parent owns the full set. A nested value
 * such as `reminders` counts as one setting and has to be passed whole.
 */
interface SettingsForm {
  settings: DraftSettings;
  onEdit(edit: Partial<DraftSettings>): void;
}

interface ReviewStepProps extends StepProps, SettingsForm {
  fields: readonly SignField[];
  readiness: Readiness;
}

/**
 * Divides the props: the settings pair goes to the two form cards, and `step` to the cards that
 * make calls of their own. The expiry is worked out from the settings as they are being edited, so
 * the summary shows the date for the number of days now entered.
 */
export function ReviewStep({ settings, onEdit, fields, readiness, ...step }: ReviewStepProps) {
  const { detail } = step;
  const form = { settings, onEdit };
  return (
    <div className="sign-wizard-columns">
      <div className="sign-wizard-stack">
        <SelfSignCard {...step} review />
        <MessageCard {...form} sender={detail.sender.name} />
        <SecurityCard {...form} />
        <RecipientOptionsCard {...step} />
      </div>
      <SummaryCard {...{ detail, fields, readiness }} expiry={expiryOf(detail, settings)} />
    </div>
  );
}

/**
 * The sender's name is used for the hint below the subject and is not part of what is edited here.
 */
function MessageCard({ settings, onEdit, sender }: SettingsForm & { sender: string }) {
  const { s } = useSignText();
  return (
    <Card title={s('messageTitle')}>
      <div className="app-form">
        <Field label={s('draftSubject')} hint={s('subjectHint', { sender })}>
          <TextInput
            maxLength={150}
            value={settings.subject}
            onChange={(subject) => onEdit({ subject })}
          />
        </Field>
        <Field label={s('draftMessage')}>
          <TextArea
            rows={4}
            maxLength={4000}
            value={settings.message}
            onChange={(message) => onEdit({ message })}
          />
        </Field>
      </div>
    </Card>
  );
}

/**
 * The expiry starts at 1 day, while the reminder counts may be 0. The reminder inputs are built
 * from REMINDER_FIELDS, whose `name` must be a key of `settings.reminders`. Each edit copies the
 * other counts along, since an edit with one count alone would lack the rest.
 */
function SecurityCard({ settings, onEdit }: SettingsForm) {
  const { s } = useSignText();
  return (
    <Card title={s('securityTitle')}>
      <div className="app-form">
        <RadioGroup
          label={s('authentication')}
          hint={s('authHelp')}
          options={METHODS.map((value) => ({ value, label: s(`auth_${value}`) }))}
          value={settings.authMethod}
          onChange={(authMethod) => onEdit({ authMethod })}
        />
        <div className="sign-wizard-row">
          <Field label={s('expiry')}>
            <NumberInput
              required
              decimal
              min={1}
              max={365}
              value={settings.expiresInDays}
              onChange={(expiresInDays) => onEdit({ expiresInDays })}
            />
          </Field>
          {REMINDER_FIELDS.map(({ name, label, max }) => (
            <Field key={name} label={s(label)}>
              <NumberInput
                required
                decimal
                min={0}
                max={max}
                value={settings.reminders[name]}
                onChange={(count) =>
                  onEdit({ reminders: { ...settings.reminders, [name]: count } })
                }
              />
            </Field>
          ))}
        </div>
      </div>
    </Card>
  );
}

/**
 * The expiry comes in ready-made, so the card needs no settings. It may be null, and is handed to
 * the date format as it is.
 */
interface SummaryCardProps extends Pick<ReviewStepProps, 'detail' | 'fields' | 'readiness'> {
  expiry: string | null;
}

function SummaryCard({ detail, fields, readiness, expiry }: SummaryCardProps) {
  const { s, language } = useSignText();
  const problems = useProblems(detail, readiness);
  // One line for each turn, such as "2. Ben + Eva" for two people who act at the same time. The
  // number can serve as the key because `routeOf` gives each number once.
  const route = routeOf(detail.recipients).map(([order, names]) => (
    <div key={order}>
      {order}. <bdi>{names.join(' + ')}</bdi>
    </div>
  ));
  // Shown beside the total, so five fields of which three are required appear as 5 and 3, not as 2
  // and 3.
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

/**
 * Collects a message for each thing that stands in the way, in a fixed order, and an empty result
 * is what shows the draft as ready. The messages also serve as React keys in the list, so no two
 * may read the same.
 */
function useProblems(detail: Envelope, { signersMissing, witnessesUnlinked }: Readiness) {
  const { s, language } = useSignText();
  // Each entry is either a text or false, and the filter drops the false ones. `every` is true for
  // an empty list, so having no recipients and having only cc recipients lead to the same message.
  return [
    detail.documents.length === 0 && s('noDocuments'),
    detail.recipients.every(({ role }) => role === 'cc') && s('noRecipients'),
    signersMissing.length > 0 &&
      s('signersMissing', { names: joinNames(signersMissing, language) }),
    witnessesUnlinked.length > 0 &&
      `${s('err_SIGN_WITNESS_WITHOUT_SIGNER')} (${joinNames(witnessesUnlinked, language)})`,
  ].filter((problem) => problem !== false);
}

/** Those who act, grouped by their turn. `recipients` come in routing order. */
function routeOf(recipients: Envelope['recipients']): [order: number, names: string[]][] {
  // A Map keeps the order in which keys are first set, so the turns come out as the recipients
  // came in, and nothing is sorted here. Ana at 1, Ben and Eva at 2 and a cc at 3 give [1, [Ana]]
  // and [2, [Ben, Eva]]: the cc adds no turn.
  const turns = new Map<number, string[]>();
  for (const { role, routingOrder, name } of recipients) {
    if (role !== 'cc') turns.set(routingOrder, [...(turns.get(routingOrder) ?? []), name]);
  }
  return [...turns];
}
