/*
 * Offers two ways to hand contacts to an import: a file that is chosen or dropped, and text that
 * is pasted. Both steps end in onText, which gets a function that reads, not the text itself, so
 * the receiver decides when reading begins. The receiver also owns busy, which locks the buttons
 * and the drop area while it is true.
 */
import { FileSpreadsheet } from 'lucide-react';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton, SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';
import { pastedTextToCsv } from '#mail/audience/import/reader/csv-text.ts';
import {
  IMPORT_FILE_ACCEPT,
  type ImportText,
  readImportFile,
} from '#mail/audience/import/reader/import-file.ts';

const SAMPLE = `EMAIL,FIRSTNAME,LASTNAME
lamis@mail.example,Lamis,Qudsi
tamer@mail.example,Tamer,Nouri`;

interface UploadStepProps {
  busy: boolean;
  onText(read: () => Promise<ImportText>): void;
}

export function FileStep({ busy, onText }: UploadStepProps) {
  const { t } = useImportText();
  const take = (file: File) => onText(() => readImportFile(file));
  const picker = useFilePicker({
    accept: IMPORT_FILE_ACCEPT,
    label: t('importChooseFile'),
    onFiles: ([file]) => take(file),
  });
  // A drop can carry no file at all, such as dragged text, so the first entry is checked before it
  // is read; further files are ignored. Disabling the button stops clicks, and enabled does the
  // same for drops.
  const { isOver, dropTarget } = useFileDrop(([file]) => file && take(file), { enabled: !busy });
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

export function PasteStep({ busy, onText }: UploadStepProps) {
  const { t } = useImportText();
  const [text, setText] = useKeptText(PASTED);
  // Because this is async, a throw in pastedTextToCsv becomes a rejected promise for whoever calls
  // it. Pasted text has no file name, so a fixed one goes along.
  const read = async () => ({ csv: pastedTextToCsv(text), fileName: 'pasted-contacts.csv' });
  return (
    <>
      <Field label={t('importPasteLabel')}>
        <TextArea dir="ltr" rows={8} placeholder={SAMPLE} value={text} onChange={setText} />
      </Field>
      <div className="mail-buttons">
        <PrimaryButton disabled={busy || !text.trim()} onClick={() => onText(read)}>
          {t(busy ? 'importReading' : 'importCheckData')}
        </PrimaryButton>
      </div>
    </>
  );
}
