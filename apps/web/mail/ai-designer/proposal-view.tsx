/*
 * Lets the user pick among the variations of a proposal and passes the picked one to ProposalDiff.
 * Picking is local state and calls no service; only applying or rejecting does, with the id of
 * what is shown. The base and its picture belong to the message and stay the same for each
 * variation.
 */
import { useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useDesignerText } from './designer-texts.ts';
import { ProposalDiff } from './proposal-diff.tsx';
import type { ProposalMessage } from './use-conversation.ts';

interface ProposalViewProps {
  message: ProposalMessage;
  busy: boolean;
  readOnly: boolean;
  /** Both get the id of the proposal or variation that is shown. */
  onApply(proposalId: string): void;
  onReject(proposalId: string): void;
}

export function ProposalView({ message, busy, readOnly, onApply, onReject }: ProposalViewProps) {
  const { t } = useDesignerText();
  const { proposal, base, beforeHtml } = message;
  // Taken from the proposal itself, so the warnings stay the same whichever variation is shown.
  const { warnings } = proposal;
  // A proposal may come without variations; the empty list then hides the picker.
  const variations = proposal.variations ?? [];
  // Read once when the message first appears, so later changes to the message keep the user's
  // pick.
  const [activeId, setActiveId] = useState(proposal.proposalId);
  // If no variation has the active id, as with an empty list, the proposal itself is shown. Either
  // way shown has a summary, operations, a preview and an id.
  const shown = variations.find(({ proposalId }) => proposalId === activeId) ?? proposal;
  return (
    <>
      {variations.length > 0 && (
        <div className="mail-designer-variations">
          <span className="app-eyebrow">{t('lndVariations')}</span>
          <ul>
            {variations.map(({ proposalId, label, score, reasons }) => (
              <li key={proposalId} aria-current={proposalId === activeId || undefined}>
                <strong>{label}</strong>
                <small className="app-note">
                  {`${t('lndVariationScore', { score })} · ${reasons.join(' ')}`}
                </small>
                <SecondaryButton size="sm" disabled={busy} onClick={() => setActiveId(proposalId)}>
                  {t('lndUseVariation')}
                </SecondaryButton>
              </li>
            ))}
          </ul>
          <small className="app-note">{t('lndVariationNote')}</small>
        </div>
      )}
      <ProposalDiff
        summary={shown.summary}
        operations={shown.operations}
        warnings={warnings}
        before={base}
        beforeHtml={beforeHtml}
        preview={shown.preview}
        busy={busy}
        readOnly={readOnly}
        onApply={() => onApply(shown.proposalId)}
        onReject={() => onReject(shown.proposalId)}
      />
    </>
  );
}
