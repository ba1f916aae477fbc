/*
 * Holds the choice of a template and of the people for its roles, and draws the fields for it. A
 * form calls `useTemplateChoice` once and passes the result as `choice` to `WithTemplates` and
 * `TemplateFields`, so all of them work on one state and one loaded list. The fixed recipients are
 * worked out from that state on each render and are not stored.
 */
import { type ReactNode, useState } from 'react';
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import {
  buildFixedRecipients,
  type FixedRoleChoices,
  mainRolesOf,
} from '#rules/sign/role-rules.ts';
import { OtherRolesPicker, TemplateRolePicker } from '#sign/kit/role-pickers.tsx';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

type TemplateChoice = ReturnType<typeof useTemplateChoice>;

/** A template, the role that each of many people takes, and who takes the others. */
export function useTemplateChoice(onTemplate: (template: SignTemplate) => void) {
  const api = useSignApi();
  const templates = useResource(() => api.templates(), [api]);
  const members = useActiveMembers();
  const [templateId, setTemplateId] = useState('');
  const [roleId, setRoleId] = useState('');
  const [others, setOthers] = useState<FixedRoleChoices>({});
  const find = (wanted: string) => templates.data?.items.find(({ id }) => id === wanted);
  // Looked up by id each time, so it follows a reload of the list; undefined before the list is
  // there or when the id is not in it.
  const template = find(templateId);

  // Role ids and the people chosen for them belong to one template, so a change of template starts
  // both afresh. The first main role is chosen in advance. An id that is not in the list leaves no
  // role, and `onTemplate` is not called.
  function chooseTemplate(id: string) {
    const chosen = find(id);
    setTemplateId(id);
    setRoleId((chosen && mainRolesOf(chosen)[0]?.id) ?? '');
    setOthers({});
    if (chosen) onTemplate(chosen);
  }

  // Both the raw choices and their setters go out, since the pickers are controlled by them.
  return {
    ...{ templates, template, templateId, roleId, others, members },
    ...{ chooseTemplate, setRoleId, setOthers },
    /** Null until every role has its person. */
    fixedRecipients:
      template && roleId ? buildFixedRecipients(template, roleId, others, members) : null,
  };
}

/** Shows its children only where there is a template to choose. */
export function WithTemplates({
  choice,
  children,
}: {
  choice: TemplateChoice;
  children: ReactNode;
}) {
  const { t } = useSignEnterpriseText();
  return (
    <ResourceView resource={choice.templates} keep>
      {({ items }) =>
        items.length > 0 ? children : <p className="app-note">{t('noTemplates')}</p>
      }
    </ResourceView>
  );
}

/**
 * Who takes the other roles can be asked only once the main role is known, because that decides
 * which roles are the others. The second picker therefore waits for both a template and a role.
 */
export function TemplateFields({ choice }: { choice: TemplateChoice }) {
  const { t } = useSignEnterpriseText();
  const { template, templateId, roleId } = choice;
  return (
    <>
      <TemplateRolePicker
        templates={choice.templates.data?.items ?? []}
        roleLabel={t('roleForEach')}
        onTemplate={choice.chooseTemplate}
        onRole={choice.setRoleId}
        {...{ templateId, roleId }}
      />
      {template && roleId && (
        <OtherRolesPicker
          template={template}
          mainRoleId={roleId}
          value={choice.others}
          onChange={choice.setOthers}
        />
      )}
    </>
  );
}
