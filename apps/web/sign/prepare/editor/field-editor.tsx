/*
 * Lets one place fields on the pages of an envelope's documents and edit them. The parent owns the
 * list of fields; the document, page, armed type and chosen recipient are state here. Choosing a
 * type in the palette arms it, which lays a placing layer over the page; a press there makes a new
 * field, which goes through the editing object to the parent and returns in the props. Stage,
 * boxes and properties share that one editing object, and so one selection and one undo history.
 */
import { useState } from 'react';
import type {
  EnvelopeDocument,
  EnvelopeRecipient,
  SignField,
  SignFieldType,
} from '#contracts/sign/sign.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { roleLabel } from '#sign/kit/status-badges.tsx';
import { PageText } from '#sign/pdf/page-text.tsx';
import { PdfSheet } from '#sign/pdf/pdf-sheet.tsx';
import { namesApart } from '#sign/prepare/recipient-names.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { FieldBox } from './field-box.tsx';
import { FieldPalette } from './field-palette.tsx';
import { FieldProperties } from './field-properties.tsx';
import { newField, pageAspect } from './field-rules.ts';
import { PageStage, PlacingLayer } from './page-stage.tsx';
import { PageThumbnails } from './page-thumbnails.tsx';
import { useFieldEditing } from './use-field-editing.ts';
import { type PdfSource, useOpenPdfs } from './use-open-pdfs.ts';
import './field-editor.css';
import { isolateIn } from '#rules/texts/bidi.ts';

export interface FieldEditorProps {
  documents: readonly EnvelopeDocument[];
  recipients: readonly EnvelopeRecipient[];
  /**
   * The fields of all documents together. A change hands back the whole list, never just the part
   * in sight.
   */
  fields: SignField[];
  onChange(fields: SignField[]): void;
  loadPdf: PdfSource;
}

export function FieldEditor(props: FieldEditorProps) {
  const { s } = useSignText();
  const [documentId, setDocumentId] = useState('');
  // Falls back to the first document until one is chosen, and also when the chosen one is no
  // longer in the list.
  const document = props.documents.find(({ id }) => id === documentId) ?? props.documents[0];
  if (!document) return <p className="app-note">{s('noDocuments')}</p>;
  // Without a key, the editor below stays mounted when the document changes. The undo history and
  // opened PDFs survive that, but page and selection must be reset by hand in showDocument.
  return <DocumentEditor {...props} document={document} onDocument={setDocumentId} />;
}

interface DocumentEditorProps extends FieldEditorProps {
  document: EnvelopeDocument;
  onDocument(id: string): void;
}

function DocumentEditor(props: DocumentEditorProps) {
  const { documents, document, fields } = props;
  const { s, language } = useSignText();
  const editing = useFieldEditing(fields, props.onChange);
  const opened = useOpenPdfs(document.id, props.loadPdf);
  const [page, setPage] = useState(0);
  // The type that the next press on the page will place, or null. It is also the key of the
  // placing layer, so arming another type mounts a new layer, which takes the keyboard again.
  const [armed, setArmed] = useState<SignFieldType | null>(null);
  const [chosenId, setChosenId] = useState('');

  // Nobody else is offered in the palette or in the properties, so a field cannot be given here to
  // a recipient whom takesFields turns down.
  const recipients = props.recipients.filter(takesFields);
  const nameOf = namesApart(recipients);
  // The choice is checked against the current list at each render, so a recipient who was removed
  // gives way to the first one left. With none left the id is empty, which disables the palette.
  const recipientId = (recipients.find(({ id }) => id === chosenId) ?? recipients[0])?.id ?? '';
  // A PDF stays in use while its resource refreshes. Null covers both one that is not there yet
  // and one whose bytes could not be opened; sheet and thumbnails accept null.
  const pdf = (opened.state === 'ready' || opened.isRefreshing ? opened.data?.pdf : null) ?? null;
  // Comes from the document's own record, not from the PDF, so the page has its shape before the
  // PDF is open.
  const aspect = pageAspect(document.pages[page]);
  const shown = fields.filter((field) => field.documentId === document.id && field.page === page);

  function showDocument(id: string) {
    props.onDocument(id);
    // Another document may have fewer pages, so the index must not be carried over. The selection
    // goes too, since its field is not on the page now shown.
    setPage(0);
    editing.select(null);
  }

  function place(type: SignFieldType, centre: { x: number; y: number }) {
    const where = { documentId: document.id, recipientId, page, type };
    // Adding also selects the new field, whose box then takes the keyboard as it appears.
    // Disarming removes the placing layer, so each choice of a type places one field.
    editing.add(newField(where, centre, aspect));
    setArmed(null);
  }

  // A request can succeed and still yield no PDF, so that case gets its own message inside the
  // view that deals with the resource itself.
  const problem = opened.state !== 'loading' && (
    <ResourceView resource={opened}>
      {() => !pdf && <InlineError error={{ message: s('err_SIGN_PDF_MALFORMED') }} />}
    </ResourceView>
  );
  // Page indexes start at 0 and are shown from 1: index 0 of three pages gives n as 1, followed by
  // 3.
  const note = armed ? s('placeHint') : `${s('page', { n: page + 1 })} / ${document.pageCount}`;
  return (
    <div className="sign-editor">
      <div className="sign-editor-pages">
        {documents.length > 1 && (
          <Select
            size="sm"
            label={s('documents')}
            value={document.id}
            onChange={showDocument}
            options={documents.map(({ id, name }) => ({ value: id, label: name }))}
          />
        )}
        <PageThumbnails {...{ document, pdf, fields }} current={page} onShow={setPage} />
      </div>
      <PageStage {...{ note, problem, editing }}>
        <PdfSheet ref={keepFocusInList} pdf={pdf} index={page} aspect={aspect}>
          {pdf && <PageText key={page} pdf={pdf} index={page} />}
          {armed && (
            <PlacingLayer
              key={armed}
              onPlace={(centre) => place(armed, centre)}
              onCancel={() => setArmed(null)}
            />
          )}
          {shown.map((field) => (
            <FieldBox
              key={field.id}
              {...{ field, editing }}
              recipientName={recipients.find(({ id }) => id === field.recipientId)?.name ?? ''}
            />
          ))}
        </PdfSheet>
      </PageStage>
      <div className="sign-editor-side">
        <div className="sign-editor-palette">
          <Field label={s('fieldsFor')}>
            <Select
              value={recipientId}
              onChange={setChosenId}
              options={recipients.map((one) => ({
                value: one.id,
                label: `${isolateIn(language, nameOf(one))} · ${roleLabel(s, one.role)}`,
              }))}
            />
          </Field>
          <FieldPalette {...{ recipientId, armed }} onArm={setArmed} />
          <p className="app-note">{s('fieldCount', { n: fields.length })}</p>
        </div>
        <div ref={keepFocusInList} className="sign-editor-selection">
          {editing.selected ? (
            <FieldProperties
              key={editing.selected.id}
              field={editing.selected}
              {...{ recipients, editing }}
            />
          ) : (
            <p className="app-note">{s(fields.length > 0 ? 'selectField' : 'noFieldsYet')}</p>
          )}
        </div>
      </div>
    </div>
  );
}
