/*
 * Presents one proposal for a decision: its summary, the list of changes, any warnings, a preview
 * and the two buttons. ProposalDiff holds no state and reports the decision through onApply and
 * onReject. Comparison keeps the choice of view and device to itself and picks the HTML to show
 * from the drawn base or the proposal's preview.
 */
import { useState } from 'react';
import type { ProposalOperation, ProposalPreview } from '#contracts/mail/design/ai-designer.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { DesignPreviewFrame } from '#mail/editor/dialogs/design-preview-frame.tsx';
import type { PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { useDesignerText } from './designer-texts.ts';
import { describeProposalOperation } from './operation-words.ts';

interface ProposalDiffProps {
  summary: string;
  operations: readonly ProposalOperation[];
  warnings: readonly string[];
  /**
   * The design that the operations refer to; the descriptions look up block types in it.
   */
  before: EmailDocument;
  /**
   * Undefined until the base has been drawn, and it stays so if drawing fails.
   */
  beforeHtml: string | undefined;
  preview: ProposalPreview;
  busy: boolean;
  /**
   * Blocks applying but not rejecting, which changes nothing in the design. While busy, both are
   * blocked.
   */
  readOnly: boolean;
  onApply(): void;
  onReject(): void;
}

export function ProposalDiff(props: ProposalDiffProps) {
  // beforeHtml and preview are not taken out here, as they go on to Comparison with the whole
  // props. A proposal without operations cannot be applied, but rejecting stays possible so that
  // it can still be closed.
  const { summary, operations, warnings, before, busy, readOnly, onApply, onReject } = props;
  const { t } = useDesignerText();
  return (
    <section className="mail-designer-proposal" aria-label={`${t('lndProposal')}: ${summary}`}>
      <p>
        <strong>{t('lndSummary')}</strong> <bdi>{summary}</bdi>
      </p>
      <span className="app-eyebrow">{t('lndChanges')}</span>
      {operations.length > 0 ? (
        <ol>
          {operations.map((operation, index) => (
            <li key={index}>{describeProposalOperation(operation, before, t)}</li>
          ))}
        </ol>
      ) : (
        <p>{t('lndNoChanges')}</p>
      )}
      {warnings.length > 0 && (
        <ul aria-label={t('lndWarnings')}>
          {warnings.map((warning) => (
            <li key={warning}>{warning}</li>
          ))}
        </ul>
      )}
      <Comparison {...props} />
      <div className="mail-designer-decision">
        <PrimaryButton
          size="sm"
          disabled={busy || readOnly || operations.length === 0}
          onClick={onApply}
        >
          {t('lndApply')}
        </PrimaryButton>
        <SecondaryButton size="sm" disabled={busy} onClick={onReject}>
          {t('lndReject')}
        </SecondaryButton>
      </div>
    </section>
  );
}

function Comparison({ beforeHtml, preview }: ProposalDiffProps) {
  const { t } = useDesignerText();
  // Starts with the proposed design. The choice survives a switch to another variation, because
  // the component stays mounted and only its props change.
  const [moment, setMoment] = useState<'before' | 'after'>('after');
  const [device, setDevice] = useState<PreviewDevice>('desktop');
  // The proposal brings separate HTML for the phone. The base has a single drawing, for which the
  // device is only passed on to the frame.
  const after = device === 'mobile' ? preview.mobileHtml : preview.html;
  // 'after' with 'mobile' gives preview.mobileHtml, while 'before' gives beforeHtml on either
  // device. If that is still undefined, the frame is left out and the two switches remain.
  const html = moment === 'after' ? after : beforeHtml;
  return (
    <>
      <div className="mail-designer-choices">
        <SegmentedControl
          label={t('lndView')}
          value={moment}
          onChange={setMoment}
          items={[
            { value: 'before', label: t('lndBefore') },
            { value: 'after', label: t('lndAfter') },
          ]}
        />
        <SegmentedControl
          label={t('lndDevice')}
          value={device}
          onChange={setDevice}
          items={[
            { value: 'desktop', label: t('lndDesktop') },
            { value: 'mobile', label: t('lndMobile') },
          ]}
        />
      </div>
      {html && (
        <DesignPreviewFrame
          html={html}
          device={device}
          title={t(moment === 'after' ? 'lndAfter' : 'lndBefore')}
        />
      )}
    </>
  );
}
