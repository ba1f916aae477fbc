/*
 * Draws one card of meeting rules and saves each change as soon as it is made, without a save
 * button. PolicyCard loads the policy with useMeetingPolicy and passes it to its children together
 * with a save function, which they hand on to PolicySwitch and PolicyNumber. Every change goes
 * through saveFor, which asks first when recordings would be kept for fewer days. PolicyNumber
 * holds text apart from the saved number until the field is left.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { communicationsApi } from '#communications/meetings/communications-api.ts';
import { MEETING_POLICY_RANGES } from '#contracts/communications/meeting-limits.ts';
import type { MeetingPolicy } from '#contracts/communications/meeting-policy.ts';
import type { CommunicationsStatus } from '#contracts/communications/meetings.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeepingQuestion } from '#core/kit/forms/use-keeping-question.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { typedNumber } from '#rules/reading/numbers.ts';
import { useMeetingPolicy } from './use-meeting-policy.ts';
import './policy-card.css';

/**
 * What a card gives its children. A change names only the fields that differ, and the rest of the
 * policy is filled in when it is stored.
 */
interface PolicyForm {
  policy: MeetingPolicy;
  /** `onNo`: who was asked whether to delete what is older does not want that. */
  save(changes: Partial<MeetingPolicy>, onNo?: () => void): void;
}

interface PolicyCardProps {
  title: string;
  children(form: PolicyForm, status: CommunicationsStatus): ReactNode;
}

export function PolicyCard({ title, children }: PolicyCardProps) {
  const { ta } = useAdminText();
  const { status, save, state, error, isTheirs } = useMeetingPolicy();
  const { askFirst, dialog } = useKeepingQuestion();
  const api = communicationsApi(useWorkspace().organizationId);

  // Only a shorter time asks first. From 90 days to 30, countOlder asks the server what is older
  // than 30 days and save waits for the answer; from 30 to 90 it saves at once. A change without
  // retentionDays takes the present value for days, so it never counts as shorter.
  function saveFor(
    { retentionDays: before }: MeetingPolicy,
    ...[changes, onNo]: Parameters<PolicyForm['save']>
  ) {
    const { retentionDays: days = before } = changes;
    const countOlder = () => api.countOlder({ days: String(days) }).then(({ count }) => count);
    void (days < before ? askFirst(countOlder, () => save(changes), onNo) : save(changes));
  }

  return (
    <ResourceView resource={status} keep>
      {({ policy, ...loaded }) => (
        <Card title={title} className="cm-policy">
          <KeyValueList
            items={[{ label: ta('providerStatus'), value: <Provider {...loaded} /> }]}
          />
          {policy ? (
            <>
              <fieldset aria-label={title} aria-busy={state === 'saving'}>
                {children({ policy, save: (...wish) => saveFor(policy, ...wish) }, loaded)}
              </fieldset>
              <p className="app-note" role="status">
                {state === 'saved' && ta('saved')}
              </p>
              {dialog}
              <ErrorLine error={isTheirs ? { message: ta('policyOvertaken') } : error} />
            </>
          ) : (
            <p className="app-note">{ta('notEnabled')}</p>
          )}
        </Card>
      )}
    </ResourceView>
  );
}

/**
 * An enabled service without a provider name shows the plain word for switched on.
 */
function Provider({ enabled, provider }: CommunicationsStatus) {
  const { ta } = useAdminText();
  return (
    <Chip dot tone={enabled ? 'success' : 'muted'}>
      {enabled ? provider || ta('enabled') : ta('notEnabled')}
    </Chip>
  );
}

/**
 * The names serve both as policy fields and as text keys, so a new switch needs its label in the
 * texts as well.
 */
type SwitchName =
  | 'transcription'
  | 'externalGuests'
  | 'waitingRoom'
  | 'guestUpload'
  | 'guestRestrictedFiles'
  | 'video'
  | 'screenSharing';

export function PolicySwitch({ name, policy, save }: PolicyForm & { name: SwitchName }) {
  const { ta } = useAdminText();
  return (
    <CheckField
      label={ta(name)}
      checked={policy[name]}
      onChange={(isOn) => save({ [name]: isOn })}
    />
  );
}

interface PolicyNumberProps extends PolicyForm {
  name: keyof typeof MEETING_POLICY_RANGES;
}

/** Saves on leaving the field. What cannot be saved stays as typed, and is marked. */
export function PolicyNumber({ name, policy, save }: PolicyNumberProps) {
  const { ta } = useAdminText();
  const { min, max } = MEETING_POLICY_RANGES[name];
  const saved = policy[name];
  const key = `meeting-policy/${name}`;
  // Beside the text stands the saved number it was typed over. With 30 saved and 45 typed, it
  // holds "45" over 30; once 45 is saved, 30 no longer matches and the field shows the saved
  // number again.
  const [typed, setTyped] = useKeptState<{ text: string; over: number }>(key);
  const [isTyping, setTyping] = useState(false);
  // Once something else is saved, by whomever, the text that stood for a change no longer does. It
  // stays under the hands of somebody who is typing: the answer to the save before may just arrive.
  const isOutdated = typed !== undefined && !isTyping && typed.over !== saved;
  // The render already ignores outdated text; this also clears it from the kept state, so that it
  // cannot come back if the earlier number is saved again.
  useEffect(() => {
    if (isOutdated) setTyped(undefined);
  }, [isOutdated, setTyped]);
  const text = typed && !isOutdated ? typed.text : String(saved);
  useQuestionBeforeClosing(text !== String(saved), key);
  // An unreadable or out of range entry only fails isValid: it is marked and not sent, while text
  // keeps it in the field.
  const value = typedNumber(text);
  const isValid = isWholeIn(value, { min, max });
  return (
    <Field label={ta(name)} hint={ta('wholeNumberBetween', { min, max })}>
      <TextInput
        inputMode="decimal"
        aria-invalid={!isValid}
        value={text}
        onFocus={() => setTyping(true)}
        onChange={(next) => setTyped({ text: next, over: saved })}
        onBlur={() => {
          setTyping(false);
          // Ties the text to the number saved by now. Had that gone from 30 to 40 during typing,
          // text still over 30 would be dropped as outdated on leaving the field, before its own
          // save was done.
          setTyped(typed && { ...typed, over: saved });
          // Passing through the field without a change sends nothing. Whoever declines the
          // question about older recordings gets the saved number back.
          if (isValid && value !== saved) save({ [name]: value }, () => setTyped(undefined));
        }}
      />
    </Field>
  );
}
