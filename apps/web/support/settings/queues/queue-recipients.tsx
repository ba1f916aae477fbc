/*
 * Shows who can receive the conversations of a queue: people, who are edited here, and AI
 * employees, who are only listed with a link to their own page. QueuePeople keeps no state; each
 * change of selection or role goes to onChange as a complete new member list, and the form holds
 * it.
 */
import { Sparkles } from 'lucide-react';
import { Link } from 'react-router';
import type { SupportQueue } from '#contracts/support/desk-setup.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MemberPicker } from '#support/settings/kit/fields.tsx';
import { lookupName, useCompanyPeople } from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { aiEmployeesPath } from '#support/support-links.ts';
import { withMembers } from './queue-rules.ts';

type Members = SupportQueue['members'];

export function QueuePeople({
  members,
  onChange,
}: {
  members: Members;
  onChange(members: Members): void;
}) {
  const { sa } = useSupportAdminText();
  const people = useCompanyPeople().data ?? [];
  // The picker shows this select as the extra part of a person. A user id that is not among the
  // members shows as agent, the same role that withMembers gives to someone who joins.
  const roleSelect = (userId: string) => (
    <Select<Members[number]['role']>
      size="sm"
      label={sa('itemAction', { action: sa('queueRole'), name: lookupName(people, userId) })}
      options={[
        { value: 'agent', label: sa('roleAgent') },
        { value: 'manager', label: sa('roleManager') },
      ]}
      value={members.find((member) => member.userId === userId)?.role ?? 'agent'}
      onChange={(role) =>
        onChange(members.map((member) => (member.userId === userId ? { userId, role } : member)))
      }
    />
  );
  // The picker knows only user ids, so withMembers puts the roles back. With a as manager and b as
  // agent, selecting a and c gives a as manager and c as agent.
  return (
    <MemberPicker
      label={sa('humanMembers')}
      members={people}
      selected={members.map(({ userId }) => userId)}
      onChange={(userIds) => onChange(withMembers(members, userIds))}
      extra={roleSelect}
    />
  );
}

interface QueueAiEmployeesProps {
  /**
   * Null shows neither names nor the sentence for an empty list, because nothing can be said yet;
   * an empty list does show that sentence.
   */
  employees: readonly SupportAgent[] | null;
  /**
   * Picks the wording for an empty list, as a queue that is not saved yet cannot have AI
   * employees.
   */
  isNewQueue: boolean;
}

export function QueueAiEmployees({ employees, isNewQueue }: QueueAiEmployeesProps) {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  return (
    <section className="sups-field-group">
      <h3 className="sups-inline">
        <Sparkles />
        {sa('queueAi')}
      </h3>
      {employees?.map(({ id, name }) => (
        <p key={id} className="sups-inline">
          <bdi>{name}</bdi>
          <Chip tone="purple">{sa('typeAi')}</Chip>
        </p>
      ))}
      {employees?.length === 0 && <p>{sa(isNewQueue ? 'queueAiNew' : 'queueAiNone')}</p>}
      <p className="app-note">
        {sa('queueAiNote')}{' '}
        <Link className="sups-link" to={aiEmployeesPath(organizationId)}>
          {sa('queueAiOpen')}
        </Link>
      </p>
    </section>
  );
}
