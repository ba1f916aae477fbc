/*
 * Shows what one envelope holds: its documents with their fingerprints, requested attachments,
 * proof downloads, sealed evidence and linked records. FilesTab hands the loaded envelope and the
 * shared panel object down to its sections. These read `envelope.actions` to decide which buttons
 * exist, and clicks go back through panel methods, whose busy flag disables the document and proof
 * buttons. The attachment section is the exception: it gets a ready-made flag and runs its own
 * downloads.
 */
import { Award, Download, ExternalLink, FileArchive, FileText, Link2 } from 'lucide-react';
import type { EnvelopeEvidence } from '#contracts/sign/evidence.ts';
import type { EnvelopeDocument } from '#contracts/sign/sign.ts';
import { safeHref } from '#core/browser/safe-address.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { Hash, SealLine } from '#sign/kit/trust-cards.tsx';
import { buildEvidenceTrustRows } from '#sign/kit/trust-rows.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { RecordLine } from './record-line.tsx';
import { AttachmentRequestsSection } from './requested-files.tsx';
import type { PanelPartProps } from './use-envelope-panel.ts';

/**
 * The right to download attachments is worked out here, since the attachment section does not look
 * at `actions` itself. Being the sender is enough; anyone else needs `share` or `edit`. The
 * evidence section is left out until the envelope carries evidence.
 */
export function FilesTab({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  const { actions, documents, evidence, isSender } = envelope;
  return (
    <>
      <PanelSection title={s('documents')}>
        <ul>
          {documents.map((document) => (
            <DocumentRow key={document.id} {...{ envelope, panel, document }} />
          ))}
        </ul>
      </PanelSection>
      <AttachmentRequestsSection
        detail={envelope}
        canDownload={isSender || actions.includes('share') || actions.includes('edit')}
      />
      <Proofs envelope={envelope} panel={panel} />
      {evidence && <Evidence evidence={evidence} />}
      <RelatedRecords envelope={envelope} panel={panel} />
    </>
  );
}

/**
 * The source hash is shown for each document, the signed hash only once `finalSha256` is set. The
 * download button depends on the `download` action alone, not on that hash.
 */
function DocumentRow(props: PanelPartProps & { document: EnvelopeDocument }) {
  const { envelope, panel, document } = props;
  const { s } = useSignText();
  const { name, pageCount, sourceSha256, finalSha256 } = document;
  return (
    <li>
      <div className="sign-item">
        <FileText />
        <ListEntry title={name} note={s('pages', { n: pageCount })} />
        {envelope.actions.includes('download') && (
          <IconButton
            size="sm"
            label={`${s('download')}: ${name}`}
            icon={<Download />}
            disabled={panel.busy}
            onClick={() => panel.downloadDocument(document)}
          />
        )}
      </div>
      <CollapsibleGroup title={s('fingerprints')} open={false}>
        <p className="app-note">
          {s('sourceHash')}: <Hash>{sourceSha256}</Hash>
        </p>
        {finalSha256 && (
          <p className="app-note">
            {s('signedHash')}: <Hash>{finalSha256}</Hash>
          </p>
        )}
      </CollapsibleGroup>
    </li>
  );
}

/**
 * Each proof is either a button description or `false` when its action is not granted, so the
 * order in the array is the order on screen.
 */
function Proofs({ envelope: { actions, reference, evidence }, panel }: PanelPartProps) {
  const { s } = useSignText();
  // Without the `verify` action this is `false`; otherwise it is what `safeHref` makes of the URL,
  // which may be absent when there is no evidence.
  const address = actions.includes('verify') && safeHref(evidence?.verificationUrl);
  // The final filter drops only the exact value `false`. That is why the address below is turned
  // into a boolean with `!!`: an undefined address would otherwise pass the filter and break the
  // destructuring in the list.
  const proofs = [
    actions.includes('download_certificate') && {
      label: s('downloadCertificate'),
      icon: <Award />,
      // The saved name is built from the reference, so a reference of `A-7` gives
      // `A-7-certificate.pdf`.
      onClick: () => panel.downloadProof('certificate', `${reference}-certificate.pdf`),
    },
    actions.includes('download_evidence') && {
      label: s('downloadEvidence'),
      icon: <FileArchive />,
      onClick: () => panel.downloadProof('evidence-package', `${reference}-evidence.zip`),
    },
    !!address && {
      label: s('verifyPublic'),
      icon: <ExternalLink />,
      // `noopener` keeps the new tab from getting a handle on this window, and `noreferrer` keeps
      // this page's address from being sent along.
      onClick: () => window.open(address, '_blank', 'noopener,noreferrer'),
    },
  ].filter((proof) => proof !== false);
  // With nothing granted, the whole section goes, so no empty frame is left behind.
  if (proofs.length === 0) return null;
  // The label doubles as the React key, so two proofs must not share a text. It is taken out
  // before the spread, which passes on just the icon and the click handler.
  return (
    <PanelSection>
      <div className="sign-buttons">
        {proofs.map(({ label, ...button }) => (
          <SecondaryButton key={label} size="sm" disabled={panel.busy} {...button}>
            {label}
          </SecondaryButton>
        ))}
      </div>
    </PanelSection>
  );
}

function Evidence({ evidence }: { evidence: EnvelopeEvidence }) {
  const { s, language } = useSignText();
  // `as const` keeps each pair a fixed label-and-hash tuple, so destructuring below gives both
  // parts their own type.
  const hashes = [
    [s('verificationId'), evidence.verificationId],
    [s('manifestHash'), evidence.manifestSha256],
    [s('chainRoot'), evidence.eventChainRoot],
    [s('keyFingerprint'), evidence.keyFingerprint],
  ] as const;
  const rows = hashes.map(([label, hash]) => ({ label, value: <Hash>{hash}</Hash> }));
  return (
    <PanelSection title={s('evidence')}>
      <SealLine isValid={evidence.sealValid}>
        {s(evidence.sealValid ? 'sealValid' : 'sealInvalid')}
      </SealLine>
      <KeyValueList items={[...rows, ...buildEvidenceTrustRows(evidence, language)]} />
    </PanelSection>
  );
}

/**
 * The section stays even when there are no links, because the button for adding the first one
 * lives in its heading. A dash then stands in for the list.
 */
function RelatedRecords({ envelope: { actions, links }, panel }: PanelPartProps) {
  const { s } = useSignText();
  return (
    <PanelSection>
      <div className="sign-section-head">
        <h3>{s('relatedRecords')}</h3>
        {actions.includes('link') && (
          <SecondaryButton size="sm" icon={<Link2 />} onClick={() => panel.open({ kind: 'link' })}>
            {s('linkRecord')}
          </SecondaryButton>
        )}
      </div>
      {links.length === 0 ? (
        <p className="app-note">—</p>
      ) : (
        <ul>
          {links.map(({ id, name, type }) => (
            <RecordLine key={id} name={name} type={type} />
          ))}
        </ul>
      )}
    </PanelSection>
  );
}
