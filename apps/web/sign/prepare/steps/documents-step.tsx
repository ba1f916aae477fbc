/*
 * Lets the user name the draft and manage its PDF files: upload, reorder and remove. The title is
 * held by the parent and passed through, while each change to the documents goes out at once
 * through `call`. The list is drawn from `detail`, so a change becomes visible when the parent
 * passes a newer envelope. Without documents a drop zone takes the place of the list, and both
 * ways of choosing a file end in the same `upload`.
 */
import { ArrowDown, ArrowUp, FileText, Trash2, Upload } from 'lucide-react';
import { useState } from 'react';
import { MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { isTooLarge, PdfDropZone, usePdfPicker } from '#sign/prepare/pdf-choice.tsx';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { useRemoval } from './use-removal.ts';

/**
 * The title travels apart from `detail` because it is edited here without a request of its own.
 */
interface DocumentsStepProps extends StepProps {
  title: string;
  onTitle(title: string): void;
}

export function DocumentsStep({ title, onTitle, ...step }: DocumentsStepProps) {
  const { s } = useSignText();
  return (
    <div className="sign-wizard-stack">
      <Card>
        <Field label={s('draftTitle')}>
          <TextInput maxLength={MAX_TITLE_LENGTH} value={title} onChange={onTitle} />
        </Field>
      </Card>
      <DocumentsCard {...step} />
    </div>
  );
}

/**
 * The picker's hidden work is shared: its `input` is rendered in both states, as the header button
 * and the drop zone open the same picker.
 */
function DocumentsCard({ detail, busy, call }: StepProps) {
  const { s } = useSignText();
  const [wasTooLarge, setTooLarge] = useState(false);
  const picker = usePdfPicker(upload);
  const hasDocuments = detail.documents.length > 0;

  // The size is checked before anything is sent, so a file that is too large costs no request. The
  // flag is set anew for each file, which means that a fitting one also takes away the message
  // left by the last.
  function upload(file: File) {
    setTooLarge(isTooLarge(file));
    if (!isTooLarge(file)) void call((draft) => draft.upload(file));
  }

  const uploadButton = (
    <SecondaryButton size="sm" icon={<Upload />} onClick={picker.open}>
      {s('uploadPdf')}
    </SecondaryButton>
  );
  return (
    <Card title={s('documents')} action={hasDocuments && uploadButton}>
      {picker.input}
      <div className="sign-wizard-stack">
        {wasTooLarge && <InlineError error={{ message: s('err_SIGN_PDF_TOO_LARGE') }} />}
        {hasDocuments ? (
          <DocumentList detail={detail} call={call} />
        ) : (
          <PdfDropZone disabled={busy} onOpen={picker.open} onFile={upload} />
        )}
      </div>
    </Card>
  );
}

function DocumentList({ detail, call }: Pick<StepProps, 'detail' | 'call'>) {
  const { s } = useSignText();
  const { documents } = detail;
  // The row passes its request as a function, so pressing the bin only asks. The dialog has to be
  // rendered below the list for the question to appear.
  const removal = useRemoval(detail);

  // `place` is the position in the list once the document has been taken out. For a, b, c, moving
  // a down gives place 1: the others are b, c, and inserting there makes b, a, c. Moving c up also
  // gives place 1 and makes a, c, b. The buttons are disabled at both ends, so the place stays
  // within the list shown.
  function move(id: string, place: number) {
    // Works from `newest` and not from the rendered list, because the full order is sent and an
    // outdated one could leave out a document that was added meanwhile.
    void call((draft, newest) => {
      const others = newest.documents.filter((document) => document.id !== id);
      return draft.orderDocuments(others.map((one) => one.id).toSpliced(place, 0, id));
    });
  }

  return (
    <>
      <ul ref={keepFocusInList}>
        {documents.map(({ id, name, pageCount, isSignedFile }, index) => (
          <li key={id} className="sign-item">
            <FileText />
            <div>
              <b>
                <bdi>{name}</bdi>
              </b>
              <small className="app-note">{s('pages', { n: pageCount })}</small>
              {isSignedFile && <small className="app-note">{s('signedFile')}</small>}
            </div>
            {documents.length > 1 && (
              <>
                <IconButton
                  size="sm"
                  label={s('moveUp')}
                  icon={<ArrowUp />}
                  disabled={index === 0}
                  onClick={() => move(id, index - 1)}
                />
                <IconButton
                  size="sm"
                  label={s('moveDown')}
                  icon={<ArrowDown />}
                  disabled={index === documents.length - 1}
                  onClick={() => move(id, index + 1)}
                />
              </>
            )}
            <IconButton
              size="sm"
              label={`${s('remove')}: ${name}`}
              icon={<Trash2 />}
              onClick={() =>
                removal.ask(name, { documentId: id }, () =>
                  call((draft) => draft.removeDocument(id)),
                )
              }
            />
          </li>
        ))}
      </ul>
      {removal.dialog}
    </>
  );
}
