/*
 * Two controls for choosing active members, one for a single id and one for several. Both hand
 * their filter and what is chosen to `useMemberOptions`, which loads the list and returns the
 * options with texts for a failed or a pending load. A failure's text takes the place of the
 * control's own hint.
 */
import type { ReactNode } from 'react';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { CheckList, type CheckListProps } from './check-list.tsx';
import { useFormText } from './form-texts.ts';
import { useActiveMemberList } from './use-active-members.ts';
import { useGoneOptions } from './use-gone-options.ts';

interface MemberChoice {
  /** Which id stands for a member. */
  by?: 'userId' | 'membershipId';
  exclude?: readonly string[];
}

interface MemberSelectProps extends MemberChoice {
  label: string;
  hint?: ReactNode;
  /** Empty for nobody. */
  value: string;
  onChange(id: string): void;
  placeholder?: string;
  disabled?: boolean;
}

/** One of the company's active members. It loads them itself. */
export function MemberSelect({ by, exclude, label, hint, ...select }: MemberSelectProps) {
  const t = useFormText();
  // An empty value must not go in as an id: it would come back as an option for an unknown member.
  const { options, problem } = useMemberOptions(
    { by, exclude },
    select.value ? [select.value] : [],
  );
  return (
    <Field label={label} hint={problem ?? hint}>
      <Select placeholder={t('chooseMember')} {...select} options={options} />
    </Field>
  );
}

type MemberCheckListProps = MemberChoice & Omit<CheckListProps<string>, 'options'>;

/** Several of the company's active members. It loads them itself. */
export function MemberCheckList({ by, exclude, hint, empty, ...list }: MemberCheckListProps) {
  // `waiting` may be false, which `??` lets through. So after a failed load the list does not
  // claim to be `empty`; only null, once there is data, lets that text show.
  const { options, problem, waiting } = useMemberOptions({ by, exclude }, list.value);
  return <CheckList {...list} options={options} hint={problem ?? hint} empty={waiting ?? empty} />;
}

/** Whoever is chosen stays an option, so that the control never shows another value than it has. */
function useMemberOptions(
  { by = 'userId', exclude = [] }: MemberChoice,
  chosen: readonly string[],
) {
  const t = useFormText();
  // A chosen id outranks `exclude`: with 'a' and 'b' excluded and 'b' chosen, only 'a' drops out.
  const { data, state, error } = useActiveMemberList();
  const members: SelectOption[] = (data ?? [])
    .map((member) => ({ value: member[by], label: member.name }))
    .filter(({ value }) => chosen.includes(value) || !exclude.includes(value))
    .sort((one, other) => one.label.localeCompare(other.label));
  const gone = useGoneOptions(members, chosen);
  // Ids that are neither a member nor among the gone ones. Before the data is there nobody can
  // tell whether they left, so they read '…' until then.
  const unknown = chosen
    .filter((id) => ![...gone, ...members].some(({ value }) => value === id))
    .map((value) => ({ value, label: data ? t('formerMember') : '…' }));
  const hasFailed = state !== 'ready' && state !== 'loading';
  return {
    options: [...gone, ...unknown, ...members],
    problem: hasFailed ? (error?.message ?? t('membersHidden')) : null,
    waiting: data ? null : state === 'loading' && t('loading'),
  };
}
