/*
 * Shows two cards: one switch for letting recipients delegate, and the files that recipients are
 * asked to attach. Each change goes at once through the step's call, and the list is drawn from
 * the envelope's detail. The form for a new request keeps its typed values under a key of the
 * envelope. It also hands the wizard a way to add a typed but not yet added request before moving
 * on.
 */
import { Plus, Trash2 } from 'lucide-react';
import { type FormEvent, useImperativeHandle } from 'react';
import { ATTACHMENT_KINDS, type AttachmentKind } from '#contracts/sign/identity.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { RequestedFile } from '#sign/prepare/recipient-identity.tsx';
import { namesApart } from '#sign/prepare/recipient-names.ts';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

/**
 * The step is passed on whole, because the form below needs its rest ref as well as detail and
 * call.
 */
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

/**
 * Each row can be removed by its request id. An envelope without requests shows a note instead of
 * an empty list.
 */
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

/**
 * What the form holds until something is typed: any kind of file, required, and nobody chosen yet.
 */
const NO_REQUEST = { label: '', recipientId: '', accept: 'any' as AttachmentKind, required: true };

function RequestForm({ detail, call, rest }: StepProps) {
  const { s } = useSignText();
  const keptAs = `envelope/${detail.id}/requested-file`;
  // The default applies whenever nothing is kept under the key, so the values below are always
  // complete.
  const [typed = NO_REQUEST, setTyped] = useKeptState<typeof NO_REQUEST>(keptAs);
  const change = (more: Partial<typeof typed>) => setTyped({ ...typed, ...more });
  const label = typed.label.trim();
  // Only a label counts as unfinished work. A changed person, kind or tick alone does not raise
  // the question.
  useQuestionBeforeClosing(label !== '', keptAs);
  const candidates = detail.recipients.filter(takesFields);
  const nameOf = namesApart(candidates);
  // Falls back to the first candidate when nobody has been chosen, or when the chosen one is no
  // longer among those who take fields. It is undefined only when there are no candidates.
  const asked = candidates.find(({ id }) => id === typed.recipientId) ?? candidates[0];

  // Sends the id of the person actually shown, which may differ from the kept one after the
  // fallback above. Success clears just the label, so the person, kind and tick stay for the next
  // request. A failure leaves everything typed and gives the falsy result back to the caller.
  async function add() {
    if (!asked) return;
    const request = { ...typed, recipientId: asked.id, label };
    const envelope = await call((draft) => draft.requestFile(request));
    if (envelope) change({ label: '' });
    return envelope;
  }
  // Lets the wizard add what is typed here. With no label or nobody to ask it resolves to the
  // present detail, so the wizard can go on; a failed add resolves to a falsy value, which stops
  // it. Without a dependency list the handle is renewed on each render and sees the latest typed
  // values.
  useImperativeHandle(rest, () => ({ add: async () => (asked && label ? add() : detail) }));
  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (!asked) return null;

  // Stops the browser from submitting the form itself, which would reload the page.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void add();
  };

  const addButton = (
    <SecondaryButton type="submit" icon={<Plus />} disabled={!label}>
      {s('att_add')}
    </SecondaryButton>
  );
  return (
    <form className="app-form" onSubmit={submit}>
      <div className="sign-wizard-row">
        <Field label={s('att_label')}>
          <TextInput maxLength={120} value={typed.label} onChange={(label) => change({ label })} />
        </Field>
        <Field label={s('att_for')}>
          <Select
            value={asked.id}
            onChange={(recipientId) => change({ recipientId })}
            options={candidates.map((one) => ({ value: one.id, label: nameOf(one) }))}
          />
        </Field>
        <Field label={s('att_accept')}>
          <Select
            value={typed.accept}
            onChange={(accept) => change({ accept })}
            options={ATTACHMENT_KINDS.map((value) => ({ value, label: s(`att_accept_${value}`) }))}
          />
        </Field>
      </div>
      <Toolbar end={addButton}>
        <CheckField
          label={s('att_required')}
          checked={typed.required}
          onChange={(required) => change({ required })}
        />
      </Toolbar>
    </form>
  );
}
