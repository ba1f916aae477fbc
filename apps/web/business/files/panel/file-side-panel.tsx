/*
 * Shows one file in a side panel: its name and marks, the actions, the details, and then links and
 * activity. The file, its folder name and the signing status come from the page, while the two
 * last sections load their own data by file id. Closing and downloading go back to the page, which
 * holds the state for both.
 */
import { Download } from 'lucide-react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import { Age, ClassificationChip, FileIcon, FolderName } from '#business/files/file-marks.tsx';
import { fileKind } from '#business/files/file-rules.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import type { EnvelopeStatus } from '#contracts/sign/sign.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { PanelHead, PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { formatByteSize, formatMediumDate } from '#rules/texts/formats.ts';
import { FileSignChip, SendForSignatureButton } from '#sign/file-signing.tsx';
import { FileActivity, FileLinks } from './file-history.tsx';
import './file-side-panel.css';

interface FileSidePanelProps {
  file: CompanyFile;
  /**
   * Null for a file outside folders. The head then says "File", and the details say that it is in
   * no folder.
   */
  folderName: string | null;
  /**
   * Undefined when no signing status is known for the file.
   */
  signed: EnvelopeStatus | undefined;
  /**
   * Disables the download button, so a second download cannot be started from here while a
   * transfer is running.
   */
  busy: boolean;
  /** Of its download: as a drawer the panel covers the page's own line. */
  error: DisplayableError | null;
  onClose(): void;
  onDownload(): void;
}

export function FileSidePanel(props: FileSidePanelProps) {
  const { file, folderName, signed, busy, error, onClose, onDownload } = props;
  const f = useFilesText();
  // Sending for signature is offered for PDFs whose signing is not completed, so a file without a
  // status has the button, and so has one with any other status. The kind comes from `fileKind`,
  // which means "contract.pdf" without a MIME type qualifies by its extension. The classification
  // chip is given for internal files too, whereas the table leaves it out for them.
  return (
    <SidePanel label={`${f('flFile')}: ${file.name}`} onClose={onClose}>
      <PanelHead
        crumb={<bdi>{folderName ?? f('flFile')}</bdi>}
        closeLabel={f('close')}
        onClose={onClose}
      />
      <PanelSection>
        <div className="fl-hero">
          <FileIcon file={file} size="lg" />
          <div>
            <h2>
              <bdi>{file.name || '—'}</bdi>
            </h2>
            <span className="fl-chips">
              <ClassificationChip file={file} />
              <FileSignChip status={signed} />
            </span>
          </div>
        </div>
        <Toolbar>
          <PrimaryButton size="sm" icon={<Download />} disabled={busy} onClick={onDownload}>
            {f('flDownload')}
          </PrimaryButton>
          {fileKind(file) === 'pdf' && signed !== 'completed' && (
            <SendForSignatureButton fileId={file.id} />
          )}
          <AskAiluneButton entity="file" id={file.id} />
        </Toolbar>
        <InlineError error={error} />
      </PanelSection>
      <FileDetails file={file} folderName={folderName} />
      <FileLinks fileId={file.id} />
      <FileActivity fileId={file.id} />
    </SidePanel>
  );
}

/**
 * Takes its two props from those of the panel by `Pick`, so their types cannot drift apart.
 */
function FileDetails({ file, folderName }: Pick<FileSidePanelProps, 'file' | 'folderName'>) {
  const language = useLanguage();
  const f = useFilesText();
  // The kind in words comes first, then the MIME type as stored, since a kind covers many types.
  // `dir="ltr"` keeps parts such as "image/png" in order on an Arabic page.
  const type = (
    <>
      {f(`kind_${fileKind(file)}`)}
      <small className="app-note">
        <bdi dir="ltr">{file.mime_type}</bdi>
      </small>
    </>
  );
  // Any empty value counts as no folder. A name that could not be found arrives as a dash, so it
  // is shown as a folder and not as "Not in a folder".
  const folder = folderName ? <FolderName name={folderName} /> : f('flNoFolder');
  // The time of adding is written as a date, while the last change is shown as an age, like in the
  // table.
  return (
    <PanelSection title={f('flDetails')}>
      <KeyValueList
        items={[
          { label: f('flType'), value: type },
          { label: f('flSize'), value: <bdi>{formatByteSize(file.size_bytes, language)}</bdi> },
          { label: f('flFolder'), value: folder },
          { label: f('flAdded'), value: formatMediumDate(file.created_at, language) },
          { label: f('flModified'), value: <Age time={file.updated_at} /> },
        ]}
      />
    </PanelSection>
  );
}
