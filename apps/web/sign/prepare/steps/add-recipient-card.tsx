/*
 * Collects one more recipient for the draft, either an outside person typed in by hand or a member
 * picked from a list. What is typed lives in kept state under a key for this envelope, and the
 * person to send is derived from it on each render. Two paths lead to the same request: the form's
 * own button calls `add`, and the wizard's "Next" comes in through the `rest` handle, which first
 * decides whether there is anything to add. A successful request empties the form for the next
 * person.
 */
import { Plus, UserPlus } from 'lucide-react';
import { useImperativeHandle, useState } from 'react';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import {
  type EnvelopeRecipient,
  MEMBER_PLACEHOLDER_EMAIL,
  type RecipientRole,
} from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH, SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useActiveMemberList } from '#core/kit/forms/use-active-members.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { nextRoutingOrder } from '#rules/sign/ready-to-send-rules.ts';
import { roleLabel } from '#sign/kit/status-badges.tsx';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

const ROLES: readonly RecipientRole[] = ['signer', 'approver', 'witness', 'viewer', 'cc'];
const KINDS = ['externalPerson', 'internalMember'] as const;

interface TypedRecipient extends Pick<EnvelopeRecipient, 'name' | 'email' | 'role' | 'locale'> {
  kind: (typeof KINDS)[number];
  userId: string;
  /** Null proposes the next one. */
  routingOrder: number | null;
}

/**
 * The part that is cleared after each added recipient. Kind, role and language are left out on
 * purpose, so they stay as chosen for the next person.
 */
const NOBODY = { userId: '', name: '', email: '', routingOrder: null };
const USUAL = { ...NOBODY, kind: 'externalPerson', role: 'signer' } as const;

export function AddRecipientCard({ detail, call, rest }: StepProps) {
  const { s } = useSignText();
  const members = useActiveMemberList();
  const keptAs = `envelope/${detail.id}/recipient`;
  const [kept, setTyped] = useKeptState<TypedRecipient>(keptAs);
  // Nothing is kept until the first change, so an untouched form follows the envelope's own
  // language. The first change stores the whole set, and from then on the stored language counts.
  const typed = kept ?? { ...USUAL, locale: detail.locale };
  // Builds on the values of the current render. Two calls in one handler would both start from the
  // same values, and the second would drop what the first changed, so pass related changes
  // together.
  const change = (more: Partial<TypedRecipient>) => setTyped({ ...typed, ...more });
  const { kind, role, locale } = typed;
  // A stored number wins. Only while it is null does the proposal follow the recipient list.
  const routingOrder = typed.routingOrder ?? nextRoutingOrder(detail.recipients);
  useQuestionBeforeClosing(`${typed.name}${typed.email}${typed.userId}`.trim() !== '', keptAs);

  const isMember = kind === 'internalMember';
  // Stays undefined while the list is loading, when nobody is chosen, or when the chosen member is
  // no longer in it. `person` is then undefined too, which disables the button and makes `add`
  // return early.
  const member = members.data?.find(({ userId }) => userId === typed.userId);
  // A member's name is taken from the list and the address is a fixed placeholder, so text typed
  // earlier for an outside person is not sent along after switching the kind.
  const person = isMember
    ? member && { userId: member.userId, name: member.name, email: MEMBER_PLACEHOLDER_EMAIL }
    : { name: typed.name.trim(), email: typed.email.trim() };
  const isComplete = !!person?.name && EMAIL_FORM.test(person.email);
  // "Next" takes a complete one along, and stays while there is half of one.
  const isBegun = !isMember && `${typed.name}${typed.email}`.trim() !== '';
  // Set by "Next" when it meets a half-filled form. Until then a missing name is not complained
  // about.
  const [isTried, setTried] = useState(false);
  // One message serves both text fields, and `needsName` picks where it appears. With the name
  // "Ana" and the address "ana@", it shows at the address straight away. With only an address
  // typed, it waits for "Next" and then shows at the name.
  const unfinished = isBegun && !isComplete ? s('recipientUnfinished') : '';
  const needsName = typed.name.trim() === '';

  // Gives back the updated envelope, or undefined when there is no person or the call brought no
  // envelope. `addRest` hands this result on to "Next".
  async function add() {
    if (!person) return;
    // Kept, as a lost answer may have been a yes: the same request again adds nobody twice.
    change({ routingOrder });
    const recipient = { role, routingOrder, locale, ...person };
    const envelope = await call((draft) => draft.addRecipient(recipient));
    // Only success clears the form, so a failed request leaves everything in place for another
    // try. `typed` is still the value from before the number was stored, but NOBODY sets the
    // number to null anyway, and the next proposal is made afresh.
    if (envelope) setTyped({ ...typed, ...NOBODY });
    return envelope;
  }
  // Has three outcomes. A complete person is added and the new envelope returned, a half-typed one
  // returns undefined and turns the messages on, and an untouched form returns the current
  // envelope so that "Next" can go on.
  async function addRest() {
    if (isComplete) return add();
    setTried(isBegun);
    return isBegun ? undefined : detail;
  }
  // There is no dependency list, so the handle is renewed after each render. With a fixed one,
  // "Next" would work with values typed long ago.
  useImperativeHandle(rest, () => ({ add: addRest }));

  return (
    <Card title={s('addRecipient')}>
      <Form className="app-form" noValidate onSend={add}>
        <Select
          label={s('addRecipient')}
          value={kind}
          onChange={(kind) => change({ kind })}
          options={KINDS.map((value) => ({ value, label: s(value) }))}
        />
        {isMember ? (
          <Field label={s('chooseMember')} hint={members.error?.message}>
            <Select
              value={typed.userId}
              onChange={(userId) => change({ userId })}
              placeholder={s('c_choose')}
              options={(members.data ?? []).map(({ userId, name }) => ({
                value: userId,
                label: name,
              }))}
            />
          </Field>
        ) : (
          <>
            <Field label={s('name')}>
              <TextInput
                maxLength={MAX_NAME_LENGTH}
                problem={needsName && isTried ? unfinished : ''}
                value={typed.name}
                onChange={(name) => change({ name })}
              />
            </Field>
            <Field label={s('email')} hint={s('externalNoAccount')}>
              <TextInput
                type="email"
                dir="ltr"
                problem={!needsName && (isTried || typed.email) ? unfinished : ''}
                value={typed.email}
                onChange={(email) => change({ email })}
              />
            </Field>
          </>
        )}
        <div className="sign-wizard-row">
          <Field label={s('role')}>
            <Select
              value={role}
              onChange={(role) => change({ role })}
              options={ROLES.map((value) => ({ value, label: roleLabel(s, value) }))}
            />
          </Field>
          <Field label={s('language')}>
            <Select
              value={locale}
              onChange={(locale) => change({ locale })}
              options={LANGUAGE_OPTIONS}
            />
          </Field>
        </div>
        <Field label={s('routingOrder')} hint={s('sameNumberParallel')}>
          <NumberInput
            required
            decimal
            min={1}
            max={SIGN_LIMITS.maxRecipients}
            value={routingOrder}
            onChange={(order) => change({ routingOrder: order })}
          />
        </Field>
        <SecondaryButton
          type="submit"
          icon={isMember ? <UserPlus /> : <Plus />}
          disabled={!isComplete}
        >
          {s('addRecipient')}
        </SecondaryButton>
      </Form>
    </Card>
  );
}
