/*
 * Shows what a check-in would record, lets the person untick lines and reword the summary, and
 * later lists what became of each line. CheckinReview works on a proposal and reports the
 * positions to leave out together with the summary. CheckinResults takes the recorded lines and
 * adds the reason to those that failed. Both word their lines through checkinLineText, so a line
 * reads the same before and after it is recorded.
 */
import { CircleCheck, CircleX } from 'lucide-react';
import { useState } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { MAX_CHECKIN_SUMMARY_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import type { CheckinProposal, RecordedLine } from '#contracts/assistant/checkins.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { checkinLineText, checkinWhyKey } from './checkin-rules.ts';
import { useCheckinDates } from './use-checkin-dates.ts';

interface CheckinReviewProps {
  proposal: CheckinProposal;
  busy: boolean;
  error: DisplayableError | null;
  /**
   * Held by the parent, so it outlives a remount of this component; the unticked lines do not.
   */
  summary: string;
  onWrite(summary: string): void;
  /**
   * The numbers in skip are positions in proposal.lines, so they mean something only together with
   * the proposal they were chosen from.
   */
  onConfirm(kept: { skip: number[]; summary: string }): void;
  onEdit(): void;
}

export function CheckinReview(props: CheckinReviewProps) {
  const { proposal, busy, error, summary, onWrite, onConfirm, onEdit } = props;
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  const { lines, interpreted, managerName: name } = proposal;
  // Starts empty, so each line is kept until it is unticked. Unticking the second of three lines
  // gives [1], and ticking it again gives []. The positions would point at other lines if the
  // proposal changed under them, so the parent remounts this component for each version.
  const [skip, setSkip] = useState<number[]>([]);
  return (
    <>
      <div>
        <h2>{c('reviewTitle')}</h2>
        <p className="app-lead">{c('reviewLead')}</p>
      </div>
      {!interpreted && <Callout>{c('keptAsWritten')}</Callout>}
      <div className="ci-lines">
        {lines.map((line, index) => (
          <CheckField
            key={index}
            label={checkinLineText(line, c, plain)}
            checked={!skip.includes(index)}
            onChange={(isKept) =>
              setSkip(isKept ? skip.filter((other) => other !== index) : [...skip, index])
            }
          />
        ))}
      </div>
      <Field label={c(name ? 'summaryFor' : 'summaryForManager', { name })}>
        <TextArea
          rows={4}
          maxLength={MAX_CHECKIN_SUMMARY_LENGTH}
          value={summary}
          onChange={onWrite}
        />
      </Field>
      <InlineError error={error} />
      <Toolbar>
        <PrimaryButton disabled={busy} onClick={() => onConfirm({ skip, summary: summary.trim() })}>
          {c(busy ? 'saving' : 'confirm')}
        </PrimaryButton>
        <SecondaryButton disabled={busy} onClick={onEdit}>
          {c('edit')}
        </SecondaryButton>
      </Toolbar>
    </>
  );
}

/**
 * Renders nothing for an empty list, so a check-in without recorded lines shows no bare list. A
 * failed line keeps its text and gets the reason for its code after a dot.
 */
export function CheckinResults({ lines }: { lines: RecordedLine[] }) {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  if (lines.length === 0) return null;
  return (
    <ul className="ci-lines">
      {lines.map((line, index) => (
        <li key={index} data-tone={line.ok ? 'success' : 'danger'}>
          {line.ok ? <CircleCheck /> : <CircleX />}
          {checkinLineText(line, c, plain)}
          {!line.ok && ` · ${c('failedLine', { why: c(checkinWhyKey(line.code)) })}`}
        </li>
      ))}
    </ul>
  );
}
