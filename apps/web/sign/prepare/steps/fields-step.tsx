/*
 * Lets the user place fields on the documents, once there is something to place them on and
 * someone to fill them in. Otherwise it shows an empty state that names what is missing. The
 * fields belong to the parent: the editor gets them as a prop and reports changes through
 * `onChange`.
 */
import type { Envelope, SignField } from '#contracts/sign/sign.ts';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { signsOrApproves } from '#rules/sign/ready-to-send-rules.ts';
import { fetchSource } from '#sign/prepare/draft-api.ts';
import type { FieldEditorProps } from '#sign/prepare/editor/field-editor.tsx';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

/**
 * The editor is loaded on first use. Only its props type is imported above, since a normal import
 * would pull its code into this bundle.
 */
const FieldEditor = lazyPage<'FieldEditor', FieldEditorProps>(
  () => import('#sign/prepare/editor/field-editor.tsx'),
  'FieldEditor',
);

interface FieldsStepProps {
  detail: Envelope;
  busy: boolean;
  fields: SignField[];
  onChange(fields: SignField[]): void;
}

export function FieldsStep({ detail, busy, fields, onChange }: FieldsStepProps) {
  const { s } = useSignText();
  const api = useSignApi();
  const { id, documents, recipients } = detail;
  // Missing documents are named first, even when recipients are missing too. Recipients who
  // neither sign nor approve do not open the editor.
  if (documents.length === 0 || !recipients.some(signsOrApproves)) {
    return (
      <Card>
        <EmptyState title={s(documents.length > 0 ? 'noRecipients' : 'noDocuments')} />
      </Card>
    );
  }
  return (
    // The answer to a save replaces the fields, and would undo whatever was dragged meanwhile.
    <Card flush inert={busy}>
      <PageBoundary loading={<LoadingLine />}>
        <FieldEditor
          {...{ documents, recipients, fields, onChange }}
          loadPdf={(documentId) => fetchSource(api, id, documentId)}
        />
      </PageBoundary>
    </Card>
  );
}
