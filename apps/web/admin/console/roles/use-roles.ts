/*
 * Holds what the role screens share: loading a company's roles, naming a role, creating one and
 * wording a failed call. The hooks take the company from the workspace, so callers pass no
 * organization id.
 */
import { SETTINGS_TEXTS } from '#admin/settings-texts.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { memberRoleLabel } from '#people/member-rules.ts';

export interface RoleDraft {
  name: string;
  description: string;
  /** The standard role whose permissions it starts with; empty for none. */
  presetKey: string;
}

export const describeRoleError = errorDescriber(SETTINGS_TEXTS);

export function useRoles() {
  const { organizationId } = useWorkspace();
  return useResource(() => productApi.admin(organizationId).roles(), [organizationId]);
}

/**
 * A custom role shows the name it was given, while any other role is named from its `key` in the
 * reader's language.
 */
export function useRoleLabel() {
  const { t } = useText();
  return ({ custom, name, key }: CompanyRole) => (custom ? name : memberRoleLabel(t, key));
}

export function useRoleCreation() {
  const api = productApi.admin(useWorkspace().organizationId);
  // An empty `presetKey` spreads to nothing, so the field is left out of the request instead of
  // being sent empty. The role's own permission list starts empty in either case.
  return ({ name, description, presetKey }: RoleDraft) =>
    api.createRole({ name, description, ...(presetKey && { presetKey }), permissions: [] });
}
