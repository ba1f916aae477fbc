/*
 * Shows one document of a signing session as a stack of page sheets with a button for each field.
 * The sheets come from the document's page list and stand there before the PDF has loaded; page
 * text and field buttons join them once it is open. Captions, marks and the disabled state are
 * worked out from the field on each render. A press only hands the field to onPress, so changes
 * are made by the parent and come back through `state`.
 */
import { Check, PenLine, RotateCw, X } from 'lucide-react';
import type { SessionDocument, SigningSession } from '#contracts/sign/ceremony.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { isFieldDone } from '#rules/sign/field-rules.ts';
import { PageText } from '#sign/pdf/page-text.tsx';
import { UPRIGHT_ASPECT } from '#sign/pdf/pdf.ts';
import { fieldBoxStyle, PdfSheet } from '#sign/pdf/pdf-sheet.tsx';
import { usePdf } from '#sign/pdf/use-pdf.ts';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { type SignText, signErrorMessage, useSignText } from '#sign/texts/sign-texts.ts';

interface CeremonyDocumentProps {
  document: SessionDocument;
  state: SigningSession;
  token: string;
  onPress(field: FilledField): void;
}

export function CeremonyDocument({ document, state, token, onPress }: CeremonyDocumentProps) {
  const { s, language } = useSignText();
  const { documents, fields } = state;
  const opened = usePdf(
    document.id,
    async () => (await signPublicClient.document(token, document.id)).bytes,
  );
  const problem = opened.state === 'failed' ? signErrorMessage(opened.failure, language) : null;
  // No field is offered on a page that cannot be read.
  const shown = opened.pdf ? fields.filter(({ documentId }) => documentId === document.id) : [];
  // indexOf compares by identity, so `document` must be the very object held in state.documents. A
  // copy would give position 0.
  const position = { n: documents.indexOf(document) + 1, total: documents.length };
  return (
    <section className="sign-document">
      <header>
        {position.total > 1 && <span className="app-eyebrow">{s('c_documentOf', position)}</span>}
        <h2>
          <bdi>{document.name}</bdi>
        </h2>
      </header>
      {problem && (
        <>
          <ErrorLine error={problem} />
          {!problem.isReplaced && (
            <SecondaryButton icon={<RotateCw />} onClick={opened.retry}>
              {s('c_retry')}
            </SecondaryButton>
          )}
        </>
      )}
      {document.pages.map((_, index) => (
        <PdfSheet
          key={index}
          {...{ pdf: opened.pdf, index }}
          aspect={opened.aspects[index] ?? UPRIGHT_ASPECT}
          role="group"
          aria-label={s('page', { n: index + 1 })}
        >
          {opened.pdf && <PageText pdf={opened.pdf} index={index} />}
          {shown
            .filter(({ page }) => page === index)
            .map((field) => (
              <FieldButton key={field.id} {...{ field, fields, onPress }} />
            ))}
        </PdfSheet>
      ))}
    </section>
  );
}

interface FieldButtonProps {
  field: FilledField;
  /**
   * The fields of the whole session, not just of this page, because isFieldDone is given them all
   * to judge one.
   */
  fields: FilledField[];
  onPress(field: FilledField): void;
}

function FieldButton({ field, fields, onPress }: FieldButtonProps) {
  const { s } = useSignText();
  const { id, type, label, required, value } = field;
  const isDone = isFieldDone(field, fields);
  const name = [s(`ft_${type}`), label].filter(Boolean).join(': ');
  // Only a signature given by choice can be taken back. The `press` function of the stage ignores
  // a required one that is signed, so no offer may appear here.
  const takesBack = field.signed && !required ? s('c_takeBack') : undefined;
  // Parts that do not apply are false or undefined and drop out. A required text field labelled
  // City that is not done yet gives its type, City and the word for required, joined by dots.
  const marks = [name, required && s('required'), isDone && s('c_signed'), takesBack]
    .filter(Boolean)
    .join(' · ');
  // What is written on the button belongs to its name, for those who listen or speak.
  const caption = captionOf(s, field);
  const isChoice = type === 'checkbox' || type === 'radio';
  // True when the caption is the signer's own value. An empty field falls back to its label or
  // type name, so it is not an entry.
  const isEntry = !isChoice && caption === value;
  const isToSign = (type === 'signature' || type === 'initials') && !field.signed;
  // The id must keep this form, since the progress card looks the button up by it to focus it and
  // scroll to it. The accessible name gets the caption added only if the marks do not contain it,
  // which avoids hearing the same words twice. aria-pressed is set for choices alone, so other
  // fields are not announced as toggles.
  return (
    <button
      type="button"
      id={`sign-field-${id}`}
      className="sign-fill"
      style={{ ...fieldBoxStyle(field), '--letters': caption.length }}
      data-type={type}
      data-entry={isEntry}
      data-done={isDone}
      data-required={required}
      title={takesBack}
      aria-label={marks.includes(caption) ? marks : `${marks} · ${caption}`}
      aria-pressed={isChoice ? value === 'true' : undefined}
      disabled={type === 'date_signed' || field.locked}
      onClick={() => onPress(field)}
    >
      <span>
        {isToSign && <PenLine />}
        {(field.signed || (isChoice && value === 'true')) && <Check />}
        {caption && <bdi>{caption}</bdi>}
        {takesBack && <X />}
      </span>
    </button>
  );
}

function captionOf(s: SignText, { type, value, label, signed }: FilledField): string {
  // These show a check mark for their state, so they need no words.
  if (type === 'checkbox' || type === 'radio') return '';
  if (type === 'date_signed') return s('ft_date_signed');
  // The value comes before the label, and the label before the type name: a text field labelled
  // City shows City until it is filled.
  if (type !== 'signature' && type !== 'initials') return value || label || s(`ft_${type}`);
  if (signed) return s('c_signed');
  return s(type === 'signature' ? 'c_tapToSign' : 'c_tapToInitial');
}
