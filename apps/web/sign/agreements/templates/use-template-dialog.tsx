/*
 * Turns a template into a draft envelope: it asks for a title and for someone to fill each role,
 * then creates the draft and opens it in the wizard. The recipients are worked out anew on every
 * draw from the choices and the active members, and as long as there are none the confirm button
 * stays off.
 */
import { useState } from 'react';
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { Field } from '#core/kit/page/fields.tsx';
import {
  buildTemplateRecipients,
  type FixedRoleChoices,
  NO_CHOICE,
} from '#rules/sign/role-rules.ts';
import { useOpenWizard } from '#sign/agreements/agreement-links.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { RoleChoiceRow } from '#sign/kit/role-pickers.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { roleLabel } from '#sign/kit/status-badges.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

export function UseTemplateDialog(props: { template: SignTemplate; onClose(): void }) {
  const { template, onClose } = props;
  const { s } = useSignText();
  const api = useAgreementsApi();
  const members = useActiveMembers();
  const openWizard = useOpenWizard();
  const { run, busy, error } = useSignAction();
  const [title, setTitle] = useState(template.name);
  // Keyed by role id. A role without an entry is shown as NO_CHOICE, so the dialog opens with
  // nobody picked.
  const [choices, setChoices] = useState<FixedRoleChoices>({});
  const recipients = buildTemplateRecipients(template, choices, members);

  function createDraft() {
    // The button is off in this case as well; the check here also narrows the type, so the request
    // below cannot go out without recipients.
    if (!recipients) return;
    // A title of spaces only, such as '  ', trims to nothing and gives way to the template's own
    // name.
    const input = { title: title.trim() || template.name, recipients };
    void run(() => api.draftFromTemplate(template.id, input), {
      onDone: ({ envelope }) => openWizard(envelope.id),
    });
  }

  return (
    <SignDialog
      size="lg"
      title={s('useTemplate')}
      lead={<bdi>{template.name}</bdi>}
      confirm={s('next')}
      disabled={!recipients}
      onConfirm={createDraft}
      {...{ busy, error, onClose }}
    >
      <Field label={s('draftTitle')}>
        <TextInput maxLength={MAX_TITLE_LENGTH} value={title} onChange={setTitle} />
      </Field>
      {template.roles.map(({ id, role, label }) => (
        <fieldset key={id} className="sign-other-roles">
          <legend>
            {s('chooseRecipientFor', { role: label })} · {roleLabel(s, role)}
          </legend>
          <RoleChoiceRow
            label={s('chooseMember')}
            members={members}
            choice={choices[id] ?? NO_CHOICE}
            onChange={(choice) => setChoices({ ...choices, [id]: choice })}
          />
        </fieldset>
      ))}
    </SignDialog>
  );
}
