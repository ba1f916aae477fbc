/*
 * Draws the form parts that decide who fills the roles of a template. One part picks the template
 * and a role in it, the other asks for a person for each remaining role. The choices are not kept
 * here: a change goes up through the callbacks, and the owner must pass the new value back down
 * for it to show.
 */
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import {
  type ActiveMember,
  type FixedRoleChoice,
  type FixedRoleChoices,
  mainRolesOf,
  NO_CHOICE,
} from '#rules/sign/role-rules.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import './sign-kit.css';

interface TemplateRolePickerProps {
  templates: readonly SignTemplate[];
  templateId: string;
  roleId: string;
  roleLabel: string;
  /**
   * Reports the template alone. The role is not reset here, so the owner has to settle what roleId
   * becomes for the new template.
   */
  onTemplate(id: string): void;
  onRole(id: string): void;
}

export function TemplateRolePicker(props: TemplateRolePickerProps) {
  const { templates, templateId, roleId, roleLabel, onTemplate, onRole } = props;
  const { t } = useSignEnterpriseText();
  // An id that matches no template, as before the first choice, leaves the role list empty and its
  // select disabled.
  const template = templates.find(({ id }) => id === templateId);
  const roles = template ? mainRolesOf(template) : [];
  return (
    <div className="sign-side-by-side">
      <Field label={t('template')}>
        <Select
          value={templateId}
          onChange={onTemplate}
          placeholder={t('chooseTemplate')}
          options={templates.map(({ id, name }) => ({ value: id, label: name }))}
        />
      </Field>
      <Field label={roleLabel}>
        <Select
          value={roleId}
          onChange={onRole}
          disabled={!template}
          // Otherwise the first role would look chosen while none is.
          placeholder={roles.some(({ id }) => id === roleId) ? undefined : ''}
          options={roles.map(({ id, label }) => ({ value: id, label }))}
        />
      </Field>
    </div>
  );
}

interface OtherRolesPickerProps {
  template: SignTemplate;
  mainRoleId: string;
  /**
   * Keyed by role id. A role that nobody has touched may have no entry and is then shown as
   * NO_CHOICE.
   */
  value: FixedRoleChoices;
  onChange(choices: FixedRoleChoices): void;
}

export function OtherRolesPicker({ template, mainRoleId, value, onChange }: OtherRolesPickerProps) {
  const { t } = useSignEnterpriseText();
  const members = useActiveMembers();
  // With the roles "main" and "other" and "main" as the main role, just "other" is asked for.
  const roles = template.roles.filter(({ id }) => id !== mainRoleId);
  // Must stay below the hooks: React needs the same hooks to run in each render, also when the
  // last other role disappears.
  if (roles.length === 0) return null;
  return (
    <fieldset className="sign-other-roles">
      <legend>{t('otherRoles')}</legend>
      <p className="app-note">{t('otherRolesLead')}</p>
      {roles.map(({ id, label }) => (
        <RoleChoiceRow
          key={id}
          label={label}
          members={members}
          choice={value[id] ?? NO_CHOICE}
          onChange={(choice) => onChange({ ...value, [id]: choice })}
        />
      ))}
    </fieldset>
  );
}

interface RoleChoiceRowProps {
  label: string;
  members: readonly ActiveMember[];
  /**
   * An empty userId stands for somebody outside and brings up the name and email inputs.
   */
  choice: FixedRoleChoice;
  onChange(choice: FixedRoleChoice): void;
}

/** A member, or the name and address of somebody outside. */
export function RoleChoiceRow({ label, members, choice, onChange }: RoleChoiceRowProps) {
  // Each change copies the whole choice and replaces one part. A typed name and address thus
  // survive picking a member and are back when the member is cleared; buildFixedRecipients ignores
  // them while a member is chosen.
  const { t } = useSignEnterpriseText();
  return (
    <div className="sign-side-by-side">
      <Field label={label}>
        <Select
          value={choice.userId}
          onChange={(userId) => onChange({ ...choice, userId })}
          placeholder={t('externalPerson')}
          options={members.map(({ userId, name }) => ({ value: userId, label: name }))}
        />
      </Field>
      {!choice.userId && (
        <>
          <Field label={t('name')}>
            <TextInput
              maxLength={MAX_NAME_LENGTH}
              value={choice.name}
              onChange={(name) => onChange({ ...choice, name })}
            />
          </Field>
          <Field label={t('email')}>
            <TextInput
              type="email"
              dir="ltr"
              value={choice.email}
              onChange={(email) => onChange({ ...choice, email })}
            />
          </Field>
        </>
      )}
    </div>
  );
}
