import { FileSpreadsheet } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useLatest } from '#core/async/use-latest.ts';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton, SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';
import { pastedTextToCsv } from '#mail/audience/import/reader/csv-text.ts';
import { ImportError, type ImportErrorCode } from '#mail/audience/import/reader/import-error.ts';
import {
  IMPORT_FILE_ACCEPT,
  type ImportText,
  readImportFile,
} from '#mail/audience/import/reader/import-file.ts';

const SAMPLE = `EMAIL,FIRSTNAME,LASTNAME
lamis@mail.example,Lamis,Qudsi
tamer@mail.example,Tamer,Nouri`;

interface UploadStepProps {
  source: 'file' | 'paste';
  busy: boolean;
  /** Why the service took nothing. */
  problem: ReactNode;
  onText(text: ImportText): Promise<void>;
}

export function UploadStep({ source, busy: isSending, problem, onText }: UploadStepProps) {
  const { t } = useImportText();
  const latest = useLatest();
  const [reading, setReading] = useState<'idle' | 'busy' | ImportErrorCode>('idle');
  const busy = isSending || reading === 'busy';

  async function take(read: () => Promise<ImportText>) {
    const signal = latest.begin();
    setReading('busy');
    try {
      const text = await read();
      if (signal.aborted) return;
      setReading('idle');
      await onText(text);
    } catch (failure) {
      // Damaged files fail in many ways, which all mean the same to whoever chose them.
      const code = failure instanceof ImportError ? failure.code : 'IMPORT_UNREADABLE';
      if (!signal.aborted) setReading(code);
    }
  }

  const isRead = reading === 'idle' || reading === 'busy';
  return (
    <>
      {source === 'file' ? (
        <FileField busy={busy} onFile={(file) => take(() => readImportFile(file))} />
      ) : (
        <PasteField
          busy={busy}
          onText={(text) =>
            take(async () => ({ csv: pastedTextToCsv(text), fileName: 'pasted-contacts.csv' }))
          }
        />
      )}
      {isRead ? problem : <InlineError error={{ message: t(`importError_${reading}`) }} />}
    </>
  );
}

function FileField({ busy, onFile }: { busy: boolean; onFile(file: File): void }) {
  const { t } = useImportText();
  const label = t('importChooseFile');
  const picker = useFilePicker({
    accept: IMPORT_FILE_ACCEPT,
    label,
    onFiles: ([file]) => onFile(file),
  });
  const { isOver, dropTarget } = useFileDrop(([file]) => file && onFile(file), { enabled: !busy });
  return (
    <>
      {picker.input}
      <SteadyButton
        className="mail-import-drop"
        data-over={isOver || undefined}
        disabled={busy}
        onClick={picker.open}
        {...dropTarget}
      >
        <FileSpreadsheet />
        <strong>{t(busy ? 'importReading' : 'importDropHere')}</strong>
        <span className="app-note">{t('importFileTypes')}</span>
      </SteadyButton>
    </>
  );
}

/** What was pasted is still there after a look elsewhere, until it is imported. */
export const PASTED = 'contact-import';

function PasteField({ busy, onText }: { busy: boolean; onText(text: string): void }) {
  const { t } = useImportText();
  const [text, setText] = useKeptText(PASTED);
  return (
    <>
      <Field label={t('importPasteLabel')}>
        <TextArea dir="ltr" rows={8} placeholder={SAMPLE} value={text} onChange={setText} />
      </Field>
      <div className="mail-buttons">
        <PrimaryButton disabled={busy || !text.trim()} onClick={() => onText(text)}>
          {t(busy ? 'importReading' : 'importCheckData')}
        </PrimaryButton>
      </div>
    </>
  );
}
