import { UserX } from 'lucide-react';
import type { CompanyMember, MemberList } from '#contracts/people/members.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { memberRoleLabel } from '#people/member-rules.ts';
import type { RoleOption } from '#people/use-grantable-roles.ts';

export interface Management {
  options: readonly RoleOption[];
  busy: boolean;
  /** As a drawer the panel covers the page's own line. */
  error: DisplayableError | null;
  setRole(member: CompanyMember, key: string): void;
  remove(member: CompanyMember): void;
}

interface ManageCardProps extends Management {
  member: CompanyMember;
  roleNames: MemberList['roleNames'];
}

export function ManageCard(props: ManageCardProps) {
  const { member, options, busy, error, remove } = props;
  const { t } = useText();
  const { h } = useHrText();
  return (
    <Card title={h('manageTitle')}>
      <div className="app-form pp-manage">
        {options.length > 0 && (
          <Field label={t('inviteRole')}>
            <RoleSelect {...props} />
          </Field>
        )}
        <InlineError error={error} />
        <Button
          variant="danger"
          size="sm"
          icon={<UserX />}
          disabled={busy}
          onClick={() => remove(member)}
        >
          {t('removeMember')}
        </Button>
      </div>
    </Card>
  );
}

/** Whoever could not have given a role cannot take it away. */
function RoleSelect({ member, roleNames, options, busy, setRole }: ManageCardProps) {
  const { t } = useText();
  const { h } = useHrText();
  const current = member.roles[0] ?? '';
  const isLocked = current !== '' && !options.some(({ key }) => key === current);
  const choices = options.map(({ key, name, custom }) => ({
    value: key,
    label: custom ? name : memberRoleLabel(t, key),
  }));
  if (isLocked) choices.unshift({ value: current, label: memberRoleLabel(t, current, roleNames) });
  return (
    <Select
      actsAtOnce
      label={h('roleFor', { name: member.name })}
      options={choices}
      value={current}
      disabled={busy || isLocked}
      onChange={(key) => setRole(member, key)}
    />
  );
}
