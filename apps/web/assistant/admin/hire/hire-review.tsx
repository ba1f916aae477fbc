/*
 * Shows the finished draft for a last look before hiring. Ids in the draft are resolved to names
 * through the loaded options, and below the list come a warning for a missing queue, the remaining
 * problems and, after a hire, a link to the new employee. It changes nothing itself; the wizard
 * around it owns the hire button.
 */
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { hiringManagers, useAiPaths } from '#assistant/admin/ai-hooks.ts';
import type { EmployeeFormProps } from '#assistant/admin/forms/form-props.ts';
import { AutonomyChip, ChannelChips } from '#assistant/admin/kit/chips.tsx';
import { AiNotice, AiNumber, namesOf } from '#assistant/admin/kit/parts.tsx';
import type { AiEmployee, Named } from '#contracts/assistant/ai-employees.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';

/**
 * Leaving out patch makes the review read-only by type: it can't change the draft it shows.
 */
interface HireReviewProps extends Omit<EmployeeFormProps, 'patch'> {
  created: AiEmployee | undefined;
}

export function HireReview({ draft, options, issues, created }: HireReviewProps) {
  const { tx } = useAiEmployeeText();
  const paths = useAiPaths();
  // Filters the list instead of looking up each id, so names follow the order of the options. With
  // options q1, q2, q3 and chosen ids q3, q1, the result covers q1 and then q3. An id not in the
  // list simply drops out.
  const chosen = (items: Named[], ...ids: string[]) =>
    namesOf(items.filter(({ id }) => ids.includes(id)));
  // The values are text keys: each is translated and also serves as the React key, so they have to
  // differ from one another.
  const problems = Object.values(issues);
  // The world's name is shown only while worldEnabled is on, because switching it off leaves
  // worldId in the draft. A missing queue only warns here; hiring is held back by entries in
  // issues.
  return (
    <>
      <KeyValueList
        items={[
          { label: tx('fName'), value: draft.name || '—' },
          { label: tx('fTitle'), value: draft.title || '—' },
          { label: tx('fDepartment'), value: chosen(options.departments, draft.departmentId) },
          {
            label: tx('fManager'),
            value: chosen(hiringManagers(options), draft.managerEmployeeId),
          },
          { label: tx('fQueues'), value: chosen(options.queues, ...draft.queueIds) },
          { label: tx('fChannels'), value: <ChannelChips channels={draft.channels} /> },
          { label: tx('fAutonomy'), value: <AutonomyChip autonomy={draft.autonomy} /> },
          { label: tx('stepTools'), value: <AiNumber value={draft.tools.length} /> },
          { label: tx('fVoiceEnabled'), value: tx(draft.voiceEnabled ? 'on' : 'off') },
          {
            label: tx('fWorld'),
            value: draft.worldEnabled ? chosen(options.worlds, draft.worldId) : tx('noDesk'),
          },
        ]}
      />
      {draft.queueIds.length === 0 && <Callout tone="warning">{tx('withoutQueue')}</Callout>}
      {problems.length > 0 && (
        <Callout tone="warning">
          <div>
            {problems.map((key) => (
              <p key={key}>{tx(key)}</p>
            ))}
          </div>
        </Callout>
      )}
      {created && (
        <AiNotice
          message={
            <>
              {tx('draftCreated')} <Link to={paths.employee(created.id)}>{tx('openEmployee')}</Link>
            </>
          }
        />
      )}
    </>
  );
}
