/*
 * Shows who an AI employee is and lets an administrator pause, resume or terminate it. The three
 * actions go through one runner, which reloads the employee, so the buttons follow the status that
 * comes back. Pause and resume run at once, while termination first opens a dialog that also tells
 * how many memories are concerned.
 */
import { Pause, Play, UserRoundX } from 'lucide-react';
import { useState } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiAction, useAiPermissions } from '#assistant/admin/ai-hooks.ts';
import { AiAvatar } from '#assistant/admin/kit/ai-avatar.tsx';
import { AiPresenceChip, AiStatusChip, AutonomyChip } from '#assistant/admin/kit/chips.tsx';
import { AiConfirmDialog, AiNotice } from '#assistant/admin/kit/parts.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee, LifecycleAction } from '#contracts/assistant/ai-employees.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import type { EmployeeTabProps } from './tab-form.tsx';

/**
 * A status outside this list gets no pause button. A draft, for example, offers neither pause nor
 * resume, but can still be terminated.
 */
const PAUSABLE_STATUSES = ['active'];
/**
 * Links each lifecycle action to the text key of its notice. "as const" keeps the keys literal, so
 * tx can check them.
 */
const NOTICES = { pause: 'paused', resume: 'resumed', terminate: 'terminated' } as const;

export function AiEmployeeHeader({
  employee,
  reload,
}: Pick<EmployeeTabProps, 'employee' | 'reload'>) {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  const { admin } = useAiPermissions();
  // One runner serves all three actions, so busy disables every button during a call and there is
  // a single error to show: in the dialog while it is open, otherwise inline.
  const { run, clear, busy, error, notice } = useAiAction({ reload });
  const [isAsking, setIsAsking] = useState(false);
  const status = employee.employmentStatus;
  // Closing the dialog is left to onDone rather than done right after run, so the dialog stays up
  // with its busy state while the call is under way. For pause and resume the reset changes
  // nothing.
  const act = (action: LifecycleAction) =>
    run(() => api.lifecycle(employee.id, action), {
      notice: tx(NOTICES[action]),
      onDone: () => setIsAsking(false),
    });

  // Clearing comes first because the error is shared: a failed pause would otherwise appear in the
  // dialog as if the termination had failed.
  function ask() {
    clear();
    setIsAsking(true);
  }

  return (
    <Card className="aie-fields">
      <div className="aie-head">
        <Identity employee={employee} />
        {admin && status !== 'terminated' && (
          <div className="aie-row">
            {PAUSABLE_STATUSES.includes(status) && (
              <SecondaryButton icon={<Pause />} disabled={busy} onClick={() => act('pause')}>
                {tx('pause')}
              </SecondaryButton>
            )}
            {status === 'paused' && (
              <SecondaryButton icon={<Play />} disabled={busy} onClick={() => act('resume')}>
                {tx('resume')}
              </SecondaryButton>
            )}
            <Button variant="danger" icon={<UserRoundX />} disabled={busy} onClick={ask}>
              {tx('terminate')}
            </Button>
          </div>
        )}
      </div>
      <AiNotice message={notice} />
      {isAsking ? (
        <AiConfirmDialog
          title={tx('terminateTitle')}
          lead={tx('terminateLead')}
          confirm={tx('terminate')}
          busy={busy}
          error={error}
          onConfirm={() => act('terminate')}
          onClose={() => setIsAsking(false)}
        >
          <ErasedMemories employeeId={employee.id} />
        </AiConfirmDialog>
      ) : (
        <InlineError error={error} />
      )}
    </Card>
  );
}

/** The question does not wait for the number. */
function ErasedMemories({ employeeId }: { employeeId: string }) {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  // Until the list arrives the paragraph is empty but already present, so a screen reader can
  // announce the number when it is filled in. An empty list is still truthy and gives a count of
  // 0.
  const { data } = useResource(() => api.memories(employeeId), [api, employeeId]);
  return (
    <p className="app-note" role="status">
      {data && tx('memoriesErased', { count: data.length })}
    </p>
  );
}

function Identity({ employee }: { employee: AiEmployee }) {
  const { tx, label } = useAiEmployeeText();
  // The pause reason is shown just while the status is paused, so a reason left on an active
  // employee stays hidden. Its code is translated by label, which falls back to the code itself.
  const { name, title, avatar, department, presence, employmentStatus, pauseReason } = employee;
  return (
    <div className="aie-identity">
      <AiAvatar name={name} avatar={avatar} size="xl" status={presence.status} />
      <div className="aie-lines">
        <b>
          <bdi>{name}</bdi> <Chip tone="purple">{tx('aiBadge')}</Chip>
        </b>
        <p className="app-note">
          <bdi>{title}</bdi>
          {department && (
            <>
              {' '}
              · <bdi>{department.name}</bdi>
            </>
          )}
        </p>
        <div className="aie-row">
          <AiStatusChip status={employmentStatus} />
          <AiPresenceChip {...employee} />
          <AutonomyChip autonomy={employee.autonomy} />
        </div>
        {employmentStatus === 'paused' && pauseReason && (
          <p className="app-note">
            {tx('pausedBecause')} {label('pauseReason', pauseReason)}
          </p>
        )}
      </div>
    </div>
  );
}
