import { useState } from 'react';
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

type Naming = Pick<SignTemplate, 'name' | 'description'>;

interface Ending {
  onClose(): void;
  onSaved(): void;
}

export function SaveTemplateDialog(props: Ending & { envelopeId: string; defaultName: string }) {
  const { envelopeId, defaultName, ...ending } = props;
  const { s } = useSignText();
  const api = useAgreementsApi();
  return (
    <NamingDialog
      title={s('saveAsTemplate')}
      lead={s('templatesLead')}
      confirm={s('saveAsTemplate')}
      start={{ name: defaultName, description: '' }}
      save={(naming) => api.saveTemplate({ envelopeId, ...naming })}
      {...ending}
    />
  );
}

export function RenameTemplateDialog({ template, ...ending }: Ending & { template: SignTemplate }) {
  const { s } = useSignText();
  const api = useAgreementsApi();
  const { id, version } = template;
  return (
    <NamingDialog
      title={s('rename')}
      confirm={s('save')}
      start={template}
      save={(naming) => api.renameTemplate(id, { version, ...naming })}
      {...ending}
    />
  );
}

interface NamingDialogProps extends Ending {
  title: string;
  lead?: string;
  confirm: string;
  start: Naming;
  save(naming: Naming): Promise<unknown>;
}

function NamingDialog({ start, save, onSaved, ...dialog }: NamingDialogProps) {
  const { s } = useSignText();
  const { run, busy, error } = useSignAction({ afterSuccess: onSaved });
  const [name, setName] = useState(start.name);
  const [description, setDescription] = useState(start.description);
  const naming = { name: name.trim(), description };
  return (
    <SignDialog
      {...{ ...dialog, busy, error }}
      disabled={!naming.name}
      onConfirm={() => run(() => save(naming))}
    >
      <Field label={s('templateName')}>
        <TextInput maxLength={160} value={name} onChange={setName} data-autofocus />
      </Field>
      <Field label={s('description')}>
        <TextArea maxLength={1000} value={description} onChange={setDescription} />
      </Field>
    </SignDialog>
  );
}
