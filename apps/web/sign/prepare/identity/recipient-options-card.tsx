import { Plus, Trash2 } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { ATTACHMENT_KINDS, type AttachmentKind } from '#contracts/sign/identity.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { takesFields } from '#rules/sign/draft-rules.ts';
import { RequestedFile } from '#sign/prepare/recipient-identity.tsx';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

export function RecipientOptionsCard(step: StepProps) {
  const { detail, call } = step;
  const { s } = useSignText();
  return (
    <>
      <Card title={s('opt_title')}>
        <CheckField
          label={s('opt_delegation')}
          checked={detail.allowDelegation}
          onChange={(isAllowed) => call((draft) => draft.allowDelegation(isAllowed))}
        />
        <p className="app-note">{s('opt_delegationHint')}</p>
      </Card>
      <Card title={s('att_title')} lead={s('att_lead')}>
        <div className="sign-wizard-stack">
          <RequestList {...step} />
          <RequestForm {...step} />
        </div>
      </Card>
    </>
  );
}

function RequestList({ detail, call }: StepProps) {
  const { s } = useSignText();
  if (detail.attachmentRequests.length === 0) return <p className="app-note">{s('att_none')}</p>;
  return (
    <ul ref={keepFocusInList}>
      {detail.attachmentRequests.map((request) => {
        const { id, label, accept, required } = request;
        const note = `${s(`att_accept_${accept}`)} · ${s(required ? 'att_required' : 'c_attachOptional')}`;
        return (
          <RequestedFile key={id} {...{ detail, request, note }}>
            <IconButton
              size="sm"
              label={`${s('remove')}: ${label}`}
              icon={<Trash2 />}
              onClick={() => call((draft) => draft.dropRequest(id))}
            />
          </RequestedFile>
        );
      })}
    </ul>
  );
}

function RequestForm({ detail, call }: StepProps) {
  const { s } = useSignText();
  const [label, setLabel] = useState('');
  const [chosenId, setChosenId] = useState('');
  const [accept, setAccept] = useState<AttachmentKind>('any');
  const [required, setRequired] = useState(true);
  const candidates = detail.recipients.filter(takesFields);
  const asked = candidates.find(({ id }) => id === chosenId) ?? candidates[0];
  if (!asked) return null;
  const request = { recipientId: asked.id, label: label.trim(), required, accept };

  async function add(event: FormEvent) {
    event.preventDefault();
    if (await call((draft) => draft.requestFile(request))) setLabel('');
  }

  const addButton = (
    <SecondaryButton type="submit" icon={<Plus />} disabled={!request.label}>
      {s('att_add')}
    </SecondaryButton>
  );
  return (
    <form className="app-form" onSubmit={add}>
      <div className="sign-wizard-row">
        <Field label={s('att_label')}>
          <TextInput maxLength={120} value={label} onChange={setLabel} />
        </Field>
        <Field label={s('att_for')}>
          <Select
            value={asked.id}
            onChange={setChosenId}
            options={candidates.map(({ id, name }) => ({ value: id, label: name }))}
          />
        </Field>
        <Field label={s('att_accept')}>
          <Select
            value={accept}
            onChange={setAccept}
            options={ATTACHMENT_KINDS.map((value) => ({ value, label: s(`att_accept_${value}`) }))}
          />
        </Field>
      </div>
      <Toolbar end={addButton}>
        <CheckField label={s('att_required')} checked={required} onChange={setRequired} />
      </Toolbar>
    </form>
  );
}
