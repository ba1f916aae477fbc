/*
 * Creates a draft contract for one person from a template. Choosing a template preselects a role
 * for the person and clears the choices for the other roles. Each render then derives the fixed
 * recipients from the template, role, choices and active members. As long as there are none, the
 * confirm button is disabled and createDraft returns early. The id of the created envelope goes to
 * the caller, which decides what happens next.
 */
import { useState } from 'react';
import { MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import {
  buildFixedRecipients,
  type FixedRoleChoices,
  mainRolesOf,
} from '#rules/sign/role-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { OtherRolesPicker, TemplateRolePicker } from '#sign/kit/role-pickers.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

interface NewContractDialogProps {
  userId: string;
  name: string;
  onClose(): void;
  onCreated(envelopeId: string): void;
}

export function NewContractDialog({ userId, name, onClose, onCreated }: NewContractDialogProps) {
  const { t } = useSignEnterpriseText();
  const signApi = useSignApi();
  const api = useAgreementsApi();
  const members = useActiveMembers();
  const templates = useResource(() => signApi.templates(), [signApi]);
  const { run, busy, error } = useSignEnterpriseAction();
  const [templateId, setTemplateId] = useState('');
  const [roleId, setRoleId] = useState('');
  const [choices, setChoices] = useState<FixedRoleChoices>({});
  const [senderSigns, setSenderSigns] = useState(true);
  // Undefined while the templates are loading, and for an id that is not in the list, so both
  // callers handle a missing template.
  const templateBy = (wanted: string) => templates.data?.items.find(({ id }) => id === wanted);
  // Without a role there is no template here, even if templateId is set. That hides the other
  // roles and the toggle, and leaves fixedRecipients undefined.
  const template = roleId ? templateBy(templateId) : undefined;
  const fixedRecipients = template && buildFixedRecipients(template, roleId, choices, members);

  function chooseTemplate(id: string) {
    setTemplateId(id);
    // Preselects the first main role. A template without one gives '', which keeps the draft from
    // being created until a role is picked.
    setRoleId(mainRolesOf(templateBy(id) ?? { roles: [] })[0]?.id ?? '');
    // The choices were made for the roles of the former template and must not be carried over to
    // the new one.
    setChoices({});
  }

  function createDraft() {
    if (!template || !fixedRecipients) return;
    // The cut is made at the end, so a long title loses the person's name first: template "Lease"
    // and name "Ada" give "Lease — Ada", shortened only beyond MAX_TITLE_LENGTH.
    const title = `${template.name} — ${name}`.slice(0, MAX_TITLE_LENGTH);
    const input = { templateId, roleId, fixedRecipients, senderSigns, title };
    void run(() => api.createContract(userId, input), {
      onDone: ({ envelope }) => onCreated(envelope.id),
    });
  }

  return (
    <ConfirmDialog
      size="lg"
      title={t('newContract')}
      lead={`${isolateText(name)} · ${t('newContractLead')}`}
      closeLabel={t('back')}
      cancel={t('cancel')}
      confirm={t('createDraft')}
      disabled={!fixedRecipients}
      onConfirm={createDraft}
      {...{ busy, error, onClose }}
    >
      <ResourceView resource={templates} keep>
        {({ items }) =>
          items.length === 0 ? (
            <p className="app-note">{t('noTemplates')}</p>
          ) : (
            <TemplateRolePicker
              templates={items}
              roleLabel={t('personRole')}
              onTemplate={chooseTemplate}
              onRole={setRoleId}
              {...{ templateId, roleId }}
            />
          )
        }
      </ResourceView>
      {template && (
        <>
          <OtherRolesPicker
            template={template}
            mainRoleId={roleId}
            value={choices}
            onChange={setChoices}
          />
          <Toggle
            label={t('senderSigns')}
            hint={t('senderSignsHint')}
            checked={senderSigns}
            onChange={setSenderSigns}
          />
        </>
      )}
    </ConfirmDialog>
  );
}
