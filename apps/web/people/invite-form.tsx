/*
 * Invites one person by name, e-mail and role, then shows the issued link and empties the fields
 * for the next. The submit button goes through send, which passes the role question before invite
 * makes the request. A surrounding page can also call sendRest through the ref, so that something
 * typed but not sent is not lost when it moves on. Both ways end in invite, and useAction holds
 * the busy state and the error for them.
 */
import { UserPlus } from 'lucide-react';
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { IssuedInvitation } from '#contracts/people/members.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { ROLE_LABELS } from '#core/session/role-labels.ts';
import { useText } from '#core/texts/dictionary.ts';
import { grantableRoles, ROLE_TEMPLATES, type RoleKey } from '#rules/people/role-permissions.ts';
import { IssuedLinkBox } from './invitations/issued-link-box.tsx';
import { useRoleQuestion } from './use-role-question.ts';

/**
 * The preselected role, set again after each invitation so that a higher one does not carry over
 * to the next person.
 */
const ORDINARY_ROLE = 'employee';

export interface InviteFormHandle {
  /** Sends what is still typed before the page goes on. False: the form says, or asks, why not. */
  sendRest(): Promise<boolean>;
}

interface InviteFormProps {
  ref?: Ref<InviteFormHandle>;
  organizationId: string;
  permissions: readonly Permission[];
  /** Of its button: "secondary" on a page that has a filled one of its own. */
  variant?: 'primary' | 'secondary';
  onIssued?(): void;
  /** Of a list that shows the invitations. */
  reload?: (() => void) | undefined;
}

export function InviteForm({
  ref,
  organizationId,
  permissions,
  variant = 'primary',
  onIssued,
  reload,
}: InviteFormProps) {
  const { t } = useText();
  const [name, setName] = useState('');
  const [email, setEmail] = useState('');
  const [chosenRole, setRole] = useState<RoleKey>(ORDINARY_ROLE);
  // The address is kept with the answer because the e-mail field is empty by the time the link is
  // shown.
  const [issued, setIssued] = useState<(IssuedInvitation & { email: string }) | null>(null);
  const { run, clear, busy, error, failure } = useAction({ afterSuccess: onIssued, reload });
  const form = useRef<HTMLFormElement>(null);
  const { askForOwner, dialog } = useRoleQuestion();

  const roles = grantableRoles(permissions);
  // The last one has the fewest rights.
  const role = roles.includes(chosenRole) ? chosenRole : roles.at(-1);

  function send() {
    // The request sits in a callback, so it can wait for an answer to the question. Nothing here
    // waits for it, and the result of invite is dropped.
    if (role) askForOwner(name.trim(), role, () => void invite(role), t('sendInvite'));
  }

  // Tells whether the invitation went out: run gives undefined when there is no answer. The
  // previous link is removed first, so it cannot be taken for the new person's.
  async function invite(role: RoleKey) {
    setIssued(null);
    const invitee = { email: email.trim(), name: name.trim(), role };
    const answer = await run(() => productApi.members(organizationId).invite(invitee), {
      onDone: (answer) => showIssued({ ...answer, email: invitee.email }),
    });
    return answer !== undefined;
  }

  // There is no dependency list, so the handle is rebuilt on each render and sendRest works with
  // the fields and the failure as they are now.
  useImperativeHandle(ref, () => ({
    async sendRest() {
      // Spaces alone do not count as typed, and neither does a changed role.
      const isTyped = name.trim() !== '' || email.trim() !== '';
      // Once refused and left as it is, it holds nobody up. After an outage it is sent again.
      const wasRefused = failure instanceof ApiError && failure.status < 500;
      // True lets the page go on. A refusal with status 409 passes here, while after a 503, or a
      // failure that is not an ApiError, the form is tried once more.
      if (!isTyped || wasRefused) return true;
      // The validity check makes the browser point out the field at fault.
      if (!role || !form.current?.reportValidity()) return false;
      if (role !== 'owner') return invite(role);
      // An owner has to be confirmed first. The question opens and the page is told to stay,
      // because the answer comes later than this return.
      send();
      return false;
    },
  }));

  function showIssued(answer: IssuedInvitation & { email: string }) {
    setIssued(answer);
    setName('');
    setEmail('');
    setRole(ORDINARY_ROLE);
  }

  /** Somebody who corrects what was refused wants it sent. */
  const edit =
    <Value,>(change: (value: Value) => void) =>
    (value: Value) => {
      // Clearing comes with every edit, so an old refusal no longer counts as left as it is, and
      // sendRest will send the corrected form.
      clear();
      change(value);
    };

  // Reached when no role can be granted, as the fallback to the last role then finds nothing. It
  // stands below the hooks because React needs them to run in the same order on each render.
  if (!role)
    return (
      <p className="app-note" role="status">
        {t('noGrantableRoles')}
      </p>
    );
  return (
    <>
      <Form busy={busy} ref={form} className="app-form" onSend={send}>
        <Field label={t('inviteName')}>
          <TextInput
            value={name}
            onChange={edit(setName)}
            required
            minLength={2}
            autoComplete="off"
            data-autofocus
          />
        </Field>
        <Field label={t('inviteEmail')}>
          <TextInput
            type="email"
            dir="ltr"
            value={email}
            onChange={edit(setEmail)}
            required
            autoComplete="off"
          />
        </Field>
        <Field
          label={t('inviteRole')}
          hint={roles.length < ROLE_TEMPLATES.length && t('rolesWithinOwn')}
        >
          <Select
            value={role}
            onChange={edit(setRole)}
            options={roles.map((value) => ({ value, label: t(ROLE_LABELS[value]) }))}
          />
        </Field>
        <InlineError error={error} />
        <Button variant={variant} type="submit" icon={<UserPlus />} disabled={busy}>
          {t(busy ? 'creating' : 'sendInvite')}
        </Button>
        {issued && <IssuedLinkBox issued={issued} email={issued.email} />}
      </Form>
      {dialog}
    </>
  );
}
