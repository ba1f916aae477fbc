/*
 * Shows the card for changing a member's role or removing them. It changes nothing itself: the
 * choices go to the setRole and remove it is given, and busy and error come back through the same
 * props. The role field appears only if there are roles to give, while removal is offered
 * regardless.
 */
import { UserX } from 'lucide-react';
import type { CompanyMember, MemberList } from '#contracts/people/members.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import { memberRoleLabel } from '#people/member-rules.ts';

export interface Management {
  /** The roles that may be given. */
  options: readonly string[];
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
  const { h } = useHrText();
  return (
    <Card title={h('manageTitle')}>
      <div className="app-form pp-manage">
        {options.length > 0 && (
          <Field label={h('inviteRole')}>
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
          {h('removeMember')}
        </Button>
      </div>
    </Card>
  );
}

/** Whoever could not have given a role cannot take it away. */
function RoleSelect({ member, roleNames, options, busy, setRole }: ManageCardProps) {
  const { h } = useHrText();
  // Only the first role is shown; a member without roles gets an empty value.
  const current = member.roles[0] ?? '';
  // An empty value does not lock, so a first role can still be given.
  const isLocked = current !== '' && !options.includes(current);
  // A locked role is put in front so that the select can show it. With options employee and
  // manager, an owner sees owner, employee and manager, but disabled.
  const choices = (isLocked ? [current, ...options] : options).map((value) => ({
    value,
    label: memberRoleLabel(h, value, roleNames),
  }));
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
