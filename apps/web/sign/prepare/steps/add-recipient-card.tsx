import { Plus, UserPlus } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import { MEMBER_PLACEHOLDER_EMAIL, type RecipientRole, SIGN_LIMITS } from '#contracts/sign/sign.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useActiveMemberList } from '#core/kit/forms/use-active-members.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { nextRoutingOrder } from '#rules/sign/draft-rules.ts';
import { roleLabel } from '#sign/kit/status-badges.tsx';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

const ROLES: readonly RecipientRole[] = ['signer', 'approver', 'witness', 'viewer', 'cc'];
const KINDS = ['externalPerson', 'internalMember'] as const;
const NOBODY = { userId: '', name: '', email: '' };

export function AddRecipientCard({ detail, call }: StepProps) {
  const { s } = useSignText();
  const members = useActiveMemberList();
  const [kind, setKind] = useState<(typeof KINDS)[number]>('externalPerson');
  const keptAs = `envelope/${detail.id}/recipient`;
  const [typed = NOBODY, setTyped] = useKeptState<typeof NOBODY>(keptAs);
  useQuestionBeforeClosing(`${typed.name}${typed.email}`.trim() !== '', keptAs);
  const [role, setRole] = useState<RecipientRole>('signer');
  const [locale, setLocale] = useState(detail.locale);
  const [typedOrder, setTypedOrder] = useState<number | null>(null);
  const routingOrder = typedOrder ?? nextRoutingOrder(detail.recipients);

  const isMember = kind === 'internalMember';
  const member = members.data?.find(({ userId }) => userId === typed.userId);
  const person = isMember
    ? member && { userId: member.userId, name: member.name, email: MEMBER_PLACEHOLDER_EMAIL }
    : { name: typed.name.trim(), email: typed.email.trim() };
  const isComplete = !!person?.name && EMAIL_FORM.test(person.email);

  async function add(event: FormEvent) {
    event.preventDefault();
    if (!person) return;
    if (!(await call((draft) => draft.addRecipient({ role, routingOrder, locale, ...person }))))
      return;
    setTyped(undefined);
    setTypedOrder(null);
  }

  return (
    <Card title={s('addRecipient')}>
      <form className="app-form" noValidate onSubmit={add}>
        <Select
          label={s('addRecipient')}
          value={kind}
          onChange={setKind}
          options={KINDS.map((value) => ({ value, label: s(value) }))}
        />
        {isMember ? (
          <Field label={s('chooseMember')} hint={members.error?.message}>
            <Select
              value={typed.userId}
              onChange={(userId) => setTyped({ ...typed, userId })}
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
                maxLength={160}
                value={typed.name}
                onChange={(name) => setTyped({ ...typed, name })}
              />
            </Field>
            <Field label={s('email')} hint={s('externalNoAccount')}>
              <TextInput
                type="email"
                dir="ltr"
                maxLength={254}
                value={typed.email}
                onChange={(email) => setTyped({ ...typed, email })}
              />
            </Field>
          </>
        )}
        <div className="sign-wizard-row">
          <Field label={s('role')}>
            <Select
              value={role}
              onChange={setRole}
              options={ROLES.map((value) => ({ value, label: roleLabel(s, value) }))}
            />
          </Field>
          <Field label={s('language')}>
            <Select value={locale} onChange={setLocale} options={LANGUAGE_OPTIONS} />
          </Field>
        </div>
        <Field label={s('routingOrder')} hint={s('sameNumberParallel')}>
          <NumberInput
            decimal
            min={1}
            max={SIGN_LIMITS.maxRecipients}
            value={routingOrder}
            onChange={(order) => setTypedOrder(order ?? 1)}
          />
        </Field>
        <SecondaryButton
          type="submit"
          icon={isMember ? <UserPlus /> : <Plus />}
          disabled={!isComplete}
        >
          {s('addRecipient')}
        </SecondaryButton>
      </form>
    </Card>
  );
}
