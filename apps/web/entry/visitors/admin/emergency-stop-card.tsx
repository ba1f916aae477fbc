import { TriangleAlert } from 'lucide-react';
import { useState } from 'react';
import type { EmergencyAnswer } from '#contracts/visitors/visitor-records.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useCanManageVisitors, useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { ConfirmButton, FlashMessage } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';

const SHORTEST_REASON = 3;

interface EmergencyStopCardProps {
  stoppedAt: string | null;
  onChanged(): void;
}

export function EmergencyStopCard({ stoppedAt, onChanged }: EmergencyStopCardProps) {
  const { v } = useVisitorsText();
  const { dateTime, countText } = useVisitorsFormat();
  const visitors = useVisitorsApi();
  const canManage = useCanManageVisitors();
  const [reason, setReason] = useKeptText('emergency-reason');
  const [answer, setAnswer] = useState<EmergencyAnswer | null>(null);
  const { run, busy, error } = useAction({ afterSuccess: onChanged });

  async function switchAccess() {
    setAnswer(null);
    const switched = await run(() => visitors.emergency(!stoppedAt, reason.trim()));
    if (!switched) return;
    setAnswer(switched);
    setReason(undefined);
  }

  return (
    <Card
      className="vs-alert"
      data-tone={stoppedAt ? 'danger' : 'warning'}
      title={v('emergencyTitle')}
      lead={v('emergencyLead')}
    >
      <div className="app-form">
        {stoppedAt && (
          <p className="vs-notice" role="alert">
            <TriangleAlert />
            <span>
              {v('emergencyOn')} {v('stoppedSince', { date: dateTime(stoppedAt) })}
            </span>
          </p>
        )}
        {canManage && (
          <>
            <Field label={v('reason')} hint={v('reasonHint')}>
              <TextInput value={reason} onChange={setReason} maxLength={500} />
            </Field>
            <ConfirmButton
              label={v(stoppedAt ? 'resume' : 'stopAll')}
              question={v(stoppedAt ? 'confirmResume' : 'confirmStop')}
              variant={stoppedAt ? 'primary' : 'danger'}
              disabled={busy || reason.trim().length < SHORTEST_REASON}
              onConfirm={switchAccess}
            />
          </>
        )}
        {answer && (
          <FlashMessage
            message={
              answer.disabled ? v('stopped', { n: countText(answer.endedVisits) }) : v('resumed')
            }
          />
        )}
        <InlineError error={error} />
      </div>
    </Card>
  );
}
