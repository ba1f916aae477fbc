/*
 * Offers two sources for the document of a new request: a PDF from the user's device, or one from
 * the company's files. Neither keeps the choice itself; the parent holds it and passes it back in.
 */
import { FileText } from 'lucide-react';
import type { CompanyFile } from '#contracts/files/files.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { recordsOf } from '#core/resources/record-source.ts';
import { formatByteSize } from '#rules/texts/formats.ts';
import { PdfDropZone, usePdfPicker } from '#sign/prepare/pdf-choice.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface UploadSourceProps {
  file: File | null;
  busy: boolean;
  onFile(file: File): void;
}

export function UploadSource({ file, busy, onFile }: UploadSourceProps) {
  const { s, language } = useSignText();
  // The picker's input is rendered in both branches below, because the drop zone and the replace
  // button open the same one.
  const picker = usePdfPicker(onFile);
  return (
    <div>
      {picker.input}
      {file ? (
        <div className="sign-item">
          <FileText />
          <div>
            <b>
              <bdi>{file.name}</bdi>
            </b>
            <small className="app-note">
              <bdi dir="ltr">{formatByteSize(file.size, language)}</bdi>
            </small>
          </div>
          <SecondaryButton size="sm" disabled={busy} onClick={picker.open}>
            {s('replaceFile')}
          </SecondaryButton>
        </div>
      ) : (
        <PdfDropZone disabled={busy} onOpen={picker.open} onFile={onFile} />
      )}
    </div>
  );
}

/**
 * Made once outside the component, so each render passes the same source. Files of other types are
 * not offered.
 */
const PDFS = recordsOf('files', {
  isOffered: ({ mime_type }) => mime_type === 'application/pdf',
});

interface CompanyPdfProps {
  chosenId: string;
  onChoose(file: CompanyFile): void;
}

/**
 * Hands on the whole file rather than its id. A change that comes without a file is ignored, so
 * the earlier choice stays.
 */
export function CompanyPdf({ chosenId, onChoose }: CompanyPdfProps) {
  const { s } = useSignText();
  return (
    <Field label={s('chooseFile')}>
      <RecordChoice
        source={PDFS}
        value={chosenId}
        onChange={(_id, file) => file && onChoose(file)}
        empty={s('noDocuments')}
      />
    </Field>
  );
}
