/*
 * Two dialogs edit a template's name and description through the same pair of fields. The save
 * dialog keeps its draft in local state and turns an envelope into a template; the rename dialog
 * leaves its values to a versioned form, which sends a version along with the change. Both trim
 * the name and refuse to confirm while nothing is left of it.
 */
import { useState } from 'react';
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { signErrorMessage, useSignText } from '#sign/texts/sign-texts.ts';

type Naming = Pick<SignTemplate, 'name' | 'description'>;

interface SaveTemplateDialogProps {
  envelopeId: string;
  defaultName: string;
  onClose(): void;
  onSaved(): void;
}

export function SaveTemplateDialog(props: SaveTemplateDialogProps) {
  const { envelopeId, defaultName, onClose, onSaved } = props;
  const { s } = useSignText();
  const api = useAgreementsApi();
  const { run, busy, error } = useSignAction({ afterSuccess: onSaved });
  const [naming, setNaming] = useState<Naming>({ name: defaultName, description: '' });
  // The trimmed name comes after the spread so that it wins: a typed ' Lease ' is sent as 'Lease',
  // and a name of spaces only becomes '', which disables the confirm button. The state keeps the
  // raw text, since trimming while someone types would eat the space between two words.
  const template = { envelopeId, ...naming, name: naming.name.trim() };
  return (
    <SignDialog
      title={s('saveAsTemplate')}
      lead={s('templatesLead')}
      confirm={s('saveAsTemplate')}
      disabled={!template.name}
      onConfirm={() => run(() => api.saveTemplate(template))}
      {...{ busy, error, onClose }}
    >
      <NamingFields
        naming={naming}
        // What is being sent is not to be typed over: it would get lost.
        onChange={(more) => !busy && setNaming({ ...naming, ...more })}
      />
    </SignDialog>
  );
}

interface RenameTemplateDialogProps {
  template: SignTemplate;
  /** Loads the template again. */
  reload(): void;
  onClose(): void;
}

export function RenameTemplateDialog({ template, reload, onClose }: RenameTemplateDialogProps) {
  const { s } = useSignText();
  const api = useAgreementsApi();
  // The key holds the template's id, so that what is kept for one template is not mixed up with
  // another.
  const form = useVersionedForm({
    values: fieldsOf(template, 'name', 'description'),
    version: template.version,
    keptAs: `sign-template/${template.id}`,
    // The version to send is the one the form passes in, not the one on the template prop, which a
    // reload may have replaced in the meantime.
    save: ({ name, description }, version) =>
      api.renameTemplate(template.id, { version, name: name.trim(), description }),
    reload,
    describe: signErrorMessage,
  });
  return (
    <RecordDialog
      title={s('rename')}
      confirm={s('save')}
      cancel={s('back')}
      closeLabel={s('back')}
      disabled={!form.values.name.trim()}
      {...{ form, onClose }}
    >
      <NamingFields naming={form.values} onChange={form.change} />
    </RecordDialog>
  );
}

/**
 * Reports only the field that changed, as in { name: 'Lease' }. The owner has to merge it into the
 * rest, or the other field would be lost.
 */
function NamingFields(props: { naming: Naming; onChange(more: Partial<Naming>): void }) {
  const { naming, onChange } = props;
  const { s } = useSignText();
  return (
    <>
      <Field label={s('templateName')}>
        <TextInput
          maxLength={MAX_NAME_LENGTH}
          value={naming.name}
          onChange={(name) => onChange({ name })}
          data-autofocus
        />
      </Field>
      <Field label={s('description')}>
        <TextArea
          maxLength={1000}
          value={naming.description}
          onChange={(description) => onChange({ description })}
        />
      </Field>
    </>
  );
}
