/*
 * Shows one request for approval: who asks, what would happen, how risky it is, the sources behind
 * it and, where allowed, the two buttons. The card decides nothing itself. A click only reports
 * the choice through onDecide, and the parent does the rest and says through busy when the buttons
 * must rest.
 */
import { ThumbsDown, ThumbsUp } from 'lucide-react';
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { AiPersonChip } from '#assistant/admin/kit/ai-avatar.tsx';
import { RiskChip } from '#assistant/admin/kit/chips.tsx';
import { AiDate, AiToolLabel, Code } from '#assistant/admin/kit/parts.tsx';
import type { AssistantApproval, Citation, Decision } from '#contracts/assistant/assistant.ts';
import { safeHref } from '#core/browser/safe-address.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';

/**
 * A status without an entry is shown as a success, so a new status that is not good news needs an
 * entry here.
 */
const STATE_TONES: Partial<Record<string, Tone>> = {
  pending: 'info',
  requested: 'info',
  rejected: 'danger',
  failed: 'danger',
};

interface ApprovalCardProps {
  approval: AssistantApproval;
  busy: boolean;
  onDecide(decision: Decision): void;
}

export function ApprovalCard({ approval, busy, onDecide }: ApprovalCardProps) {
  const { tx, label } = useAiEmployeeText();
  const { agent, status, requestedBy, decidedAt, errorCode, sources, canDecide } = approval;
  // Both states still wait for an answer. An open request shows either the buttons or a note that
  // this person cannot decide, and a closed one shows neither.
  const isOpen = status === 'pending' || status === 'requested';
  // Rows with a falsy value are filtered out before drawing. Reason and expected effect are
  // wrapped in elements, which are truthy, so they stay and show a dash when empty. The decision
  // time and the error code vanish as long as they are not set.
  const facts = [
    { label: tx('requestedAction'), value: <AiToolLabel tool={approval.tool} /> },
    { label: tx('reason'), value: <bdi>{approval.reason || '—'}</bdi> },
    { label: tx('expectedEffect'), value: <bdi>{approval.expectedEffect || '—'}</bdi> },
    { label: tx('requestedBy'), value: requestedBy },
    { label: tx('decidedAt'), value: decidedAt && <AiDate value={decidedAt} time /> },
    { label: tx('errorCode'), value: errorCode && <Code>{errorCode}</Code> },
  ];
  // For the avatar, null and undefined mean different things: null gives an employee initials,
  // while undefined gives Ailune's picture. The summary serves as description on both buttons,
  // because "approve" alone sounds the same on each card of a list.
  return (
    <Card className="aie-fields">
      <div className="aie-head">
        <AiPersonChip
          size="sm"
          name={agent.name}
          avatar={agent.kind === 'employee' ? null : undefined}
          badge={tx(agent.kind === 'employee' ? 'aiBadge' : 'ailuneBadge')}
          meta={<AiDate value={approval.createdAt} time />}
        />
        <span className="aie-row">
          <RiskChip risk={approval.risk} />
          <Chip dot tone={STATE_TONES[status] ?? 'success'}>
            {label('approval', status)}
          </Chip>
        </span>
      </div>
      <h3>
        <bdi>{approval.summary}</bdi>
      </h3>
      <KeyValueList items={facts.filter(({ value }) => value)} />
      {sources.length > 0 && (
        <div className="aie-row">
          <small className="app-note">{tx('sources')}</small>
          {sources.map((source, index) => (
            <SourceChip key={index} source={source} />
          ))}
        </div>
      )}
      {isOpen && !canDecide && <p className="app-note">{tx('cannotDecide')}</p>}
      {isOpen && canDecide && (
        <div className="aie-row">
          <PrimaryButton
            size="sm"
            icon={<ThumbsUp />}
            aria-description={approval.summary}
            disabled={busy}
            onClick={() => onDecide('approved')}
          >
            {tx('approve')}
          </PrimaryButton>
          <SecondaryButton
            size="sm"
            icon={<ThumbsDown />}
            aria-description={approval.summary}
            disabled={busy}
            onClick={() => onDecide('rejected')}
          >
            {tx('reject')}
          </SecondaryButton>
        </div>
      )}
    </Card>
  );
}

function SourceChip({ source }: { source: Citation }) {
  // Without a usable address the source is still named, as a chip that cannot be clicked.
  const href = safeHref(source.href);
  const chip = <Chip tone="outline">{source.label}</Chip>;
  return href ? <Link to={href}>{chip}</Link> : chip;
}
