import { FileText } from 'lucide-react';
import { useId } from 'react';
import type { CompanyFile } from '#contracts/files/files.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { companyApi } from '#core/resources/company-records.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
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

interface CompanyPdfsProps {
  chosenId: string;
  onChoose(file: CompanyFile): void;
}

export function CompanyPdfs({ chosenId, onChoose }: CompanyPdfsProps) {
  const { s } = useSignText();
  const { organizationId } = useWorkspace();
  const group = useId();
  const { state, data: pdfs } = useResource(async () => {
    const { items } = await companyApi(organizationId).request<{ items: CompanyFile[] }>(
      'records/files?limit=100',
    );
    return items.filter(({ mime_type }) => mime_type === 'application/pdf');
  }, [organizationId]);
  return (
    <div className="sign-choices" role="radiogroup" aria-label={s('chooseFile')}>
      {state === 'loading' && !pdfs && <p className="app-note">{s('c_loading')}</p>}
      {pdfs?.length === 0 && <p className="app-note">{s('noDocuments')}</p>}
      {pdfs?.map((file) => (
        <label key={file.id}>
          <input
            type="radio"
            name={group}
            checked={file.id === chosenId}
            onChange={() => onChoose(file)}
          />
          <bdi>{file.name}</bdi>
        </label>
      ))}
    </div>
  );
}
