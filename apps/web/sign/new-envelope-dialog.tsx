/*
 * Starts a new signing request from a PDF, either uploaded or chosen among the company files, with
 * a title and perhaps a first signer. Picking a document also suggests a title. On confirming, the
 * chosen source decides which document goes to useEnvelopeCreation, which is given onCreated and
 * supplies the busy and error states shown here. The props only set the starting values, so later
 * changes to them do not reach the open form.
 */
import { FileText, Upload } from 'lucide-react';
import { useState } from 'react';
import type { CompanyFile } from '#contracts/files/files.ts';
import { MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { PREPARE_STEPS } from '#rules/sign/ready-to-send-rules.ts';
import { isTooLarge } from './prepare/pdf-choice.tsx';
import { CompanyPdf, UploadSource } from './prepare/start/document-sources.tsx';
import { LegalNotice } from './prepare/start/legal-notice.tsx';
import { useEnvelopeCreation } from './prepare/start/use-envelope-creation.ts';
import { useSignPermissions } from './sign-api.ts';
import { useSignText } from './texts/sign-texts.ts';

const PDF_ENDING = /\.pdf$/i;

/** What the opener knows about the request. */
export interface NewEnvelopeContext {
  title?: string;
  /**
   * Not shown in the dialog, just passed along when the envelope is created.
   */
  links: { type: string; id: string }[];
  signers?: { name: string; email: string }[];
  /** An index into `signers`. */
  defaultSigner?: number;
}

export interface NewEnvelopeDialogProps {
  /** A company file that is chosen in advance. */
  fileId?: string | null;
  context?: NewEnvelopeContext;
  onClose(): void;
  onCreated(envelopeId: string): void;
}

export function NewEnvelopeDialog({ fileId, context, onClose, onCreated }: NewEnvelopeDialogProps) {
  const { s } = useSignText();
  const { filesCreate } = useSignPermissions();
  const { create, busy, error } = useEnvelopeCreation(onCreated);
  const signers = context?.signers ?? [];
  // Cut by hand, because maxLength on an input limits typing and not a value set from code.
  const [title, setTitle] = useState(context?.title?.slice(0, MAX_TITLE_LENGTH) ?? '');
  // Uploading needs the filesCreate permission. Without it the switch is hidden too, so the source
  // stays on company files.
  const [source, setSource] = useState(!fileId && filesCreate ? 'upload' : 'files');
  const [upload, setUpload] = useState<File | null>(null);
  const [companyFileId, setCompanyFileId] = useState(fileId ?? '');
  // A string, as the select works with strings. An empty one means that the signer is named later;
  // the first signer is the default.
  const [signerIndex, setSignerIndex] = useState(String(context?.defaultSigner ?? 0));
  const [wasTooLarge, setTooLarge] = useState(false);
  // Upload and company file are kept apart, so switching the source back and forth loses neither.
  // Null or an empty id means that nothing is chosen yet.
  const document = source === 'upload' ? upload : companyFileId;

  function suggestTitle(fileName: string) {
    // Fills the title only while it is empty: "Lease.PDF" suggests "Lease", but a title already
    // there stays, also when another file is picked.
    setTitle((typed) => typed || fileName.replace(PDF_ENDING, '').slice(0, MAX_TITLE_LENGTH));
  }

  function pick(file: File) {
    // Set on each pick, so that a file of acceptable size clears the earlier message.
    setTooLarge(isTooLarge(file));
    // Browsers leave the type empty when they do not know it, so such a file is let through, as is
    // one whose name ends in .pdf. A refused file leaves the earlier upload in place.
    const mayBePdf = !file.type || file.type === 'application/pdf' || PDF_ENDING.test(file.name);
    if (isTooLarge(file) || !mayBePdf) return;
    setUpload(file);
    suggestTitle(file.name);
  }

  function choose(file: CompanyFile) {
    setCompanyFileId(file.id);
    suggestTitle(file.name);
  }

  function submit() {
    if (!document) return;
    // Else it would hide what the service has to say.
    setTooLarge(false);
    // The check for an empty string matters: Number('') is 0 and would pick the first signer
    // although none was wanted. With no signers, index 0 finds nothing and signer is undefined.
    const signer = signerIndex ? signers[Number(signerIndex)] : undefined;
    void create({ title: title.trim(), document, links: context?.links, signer });
  }

  return (
    <ConfirmDialog
      size="md"
      title={s('newRequest')}
      lead={`${s('stepOf', { n: 1, total: PREPARE_STEPS.length })} · ${s('step_documents')}`}
      closeLabel={s('back')}
      cancel={s('back')}
      confirm={s(busy ? 'saving' : 'next')}
      busy={busy}
      disabled={!title.trim() || !document}
      error={wasTooLarge ? { message: s('err_SIGN_PDF_TOO_LARGE') } : error}
      onConfirm={submit}
      onClose={onClose}
    >
      <LegalNotice />
      <div className="sign-source">
        {filesCreate && (
          <SegmentedControl
            label={s('documents')}
            value={source}
            onChange={setSource}
            items={[
              { value: 'upload', label: s('uploadPdf'), icon: <Upload /> },
              { value: 'files', label: s('chooseFile'), icon: <FileText /> },
            ]}
          />
        )}
        {source === 'upload' ? (
          <UploadSource file={upload} busy={busy} onFile={pick} />
        ) : (
          <CompanyPdf chosenId={companyFileId} onChoose={choose} />
        )}
      </div>
      <Field label={s('draftTitle')}>
        <TextInput data-autofocus maxLength={MAX_TITLE_LENGTH} value={title} onChange={setTitle} />
      </Field>
      {signers.length > 0 && (
        <Field label={s('role_signer')}>
          <Select
            value={signerIndex}
            onChange={setSignerIndex}
            placeholder={s('signerLater')}
            options={signers.map(({ name, email }, index) => ({
              value: String(index),
              label: `${name} · ${email}`,
            }))}
          />
        </Field>
      )}
    </ConfirmDialog>
  );
}
