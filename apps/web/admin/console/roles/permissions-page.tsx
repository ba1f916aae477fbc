/*
 * Shows the rights of one role and lets a custom role be changed. The address names the role,
 * useRoles supplies the list it is found in, and useRoleRights holds the granted keys, the unsaved
 * count and the saving. The catalogue supplies the groups to draw and the keys that this member
 * may change. A standard role is read-only here; who may manage it can copy it, and the page then
 * moves on to the copy.
 */
import { Copy } from 'lucide-react';
import { useState } from 'react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import {
  COMPANY_ADMIN_PERMISSIONS,
  GUEST_ADMIN_PERMISSIONS,
  VISITOR_ADMIN_PERMISSIONS,
} from '#contracts/rights.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { productApi } from '#core/service/product-api.ts';
import { holdsAny } from '#core/session/memberships.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AREA_RIGHTS } from '#rules/people/area-permissions.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { PermissionGroups } from './permission-groups.tsx';
import { usePermissionLabel } from './permission-labels.ts';
import { useRoleRights } from './use-role-rights.ts';
import { useRoleCreation, useRoleLabel, useRoles } from './use-roles.ts';

/** They take effect on pages of the administration. */
const ADMINISTRATION_RIGHTS: readonly Permission[] = [
  ...GUEST_ADMIN_PERMISSIONS,
  ...COMPANY_ADMIN_PERMISSIONS,
  ...VISITOR_ADMIN_PERMISSIONS,
];

export function PermissionsPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const catalogue = useResource(
    () => productApi.admin(organizationId).permissions(),
    [organizationId],
  );
  const list = useRoles();
  const create = useRoleCreation();
  const labelOf = useRoleLabel();
  // The chosen role lives in the address, so the list of roles can link straight to it. The search
  // is plain state and is gone when the page is left.
  const [address, setAddress] = useAddressFilters({ role: '' });
  const [search, setSearch] = useState('');

  const roles = list.data?.roles ?? [];
  // An id that no role has, for instance after a deletion, falls back to the first custom role, as
  // that is the kind that can be edited, and then to the first role at all. While the list is
  // loading or empty there is no role, and the code below has to allow for that.
  const role =
    roles.find(({ id }) => id === address.role) ?? roles.find(({ custom }) => custom) ?? roles[0];
  const rights = useRoleRights(list, role);
  const { run, busyKey, error, granted, unsaved } = rights;
  // Two conditions meet here: the member may manage roles at all, and this very role is grantable
  // for them. Only a custom role is then editable; for a standard one the same right leads to the
  // copy button.
  const mayManage = Boolean(list.data?.canManage && role?.grantable);
  const isEditable = mayManage && Boolean(role?.custom);

  // Starts the copy from the standard role by its key and makes it without asking for a name
  // first. The key "copy" is what busyKey is compared with to disable the button while this runs.
  function copy(standard: CompanyRole) {
    const name = withoutDirections(s('adCopyOf', { name: labelOf(standard) }));
    void run(() => create({ name, description: '', presetKey: standard.key }), {
      key: 'copy',
      // The new role has to be in the list as well as in the address. With the address alone, the
      // lookup above would not find it and would show another role until the list was loaded
      // again.
      onDone(made) {
        list.set((all) => ({ ...all, roles: [...all.roles, made] }));
        setAddress({ role: made.id });
      },
    });
  }

  // Stays empty without a role or without the right to manage it. For a custom role the status
  // element is there even when it has nothing to say, since screen readers announce changes inside
  // an existing live region more reliably than a region that is newly added.
  const action =
    role &&
    mayManage &&
    (role.custom ? (
      <>
        <span className={unsaved > 0 ? 'ad-unsaved' : undefined} role="status">
          {unsaved > 0 && s('adUnsaved', { n: unsaved })}
          {unsaved === 0 && rights.isSaved && s('adSaved')}
        </span>
        <PrimaryButton
          disabled={!rights.isDirty || busyKey === 'save'}
          onClick={() => rights.save(role)}
        >
          {busyKey === 'save' ? s('saving') : s('adSaveChanges')}
        </PrimaryButton>
      </>
    ) : (
      <SecondaryButton icon={<Copy />} disabled={busyKey === 'copy'} onClick={() => copy(role)}>
        {s('adCopyAsCustom')}
      </SecondaryButton>
    ));
  const options = roles.map((one) => ({
    value: one.id,
    label: `${labelOf(one)} · ${s(one.custom ? 'custom' : 'standard')}`,
  }));

  return (
    <AdminPageFrame path="access/permissions" lead={s('permissionsLead')} actions={action}>
      <ErrorLine error={error} />
      <ResourceView resource={list} keep>
        {() => (
          <ResourceView resource={catalogue} keep>
            {({ groups, held }) => {
              // Both resources have loaded by now, so a missing role means that the list is empty.
              if (!role) return <EmptyState title={s('emptyRows')} />;
              // The total runs over every group of the catalogue, whatever the search hides:
              // groups of 4, 6 and 10 keys with 5 granted give 5 of 20.
              const count = { n: granted.length, total: groups.flatMap(({ keys }) => keys).length };
              return (
                <>
                  <Card className="st-stack">
                    <Toolbar end={<Chip tone="outline">{s('adGrantedOf', count)}</Chip>}>
                      <Select
                        label={s('adRole')}
                        size="sm"
                        options={options}
                        value={role.id}
                        onChange={(id) => setAddress({ role: id })}
                      />
                      <SearchInput
                        size="sm"
                        label={s('adSearchPermissions')}
                        placeholder={s('adSearchPermissions')}
                        value={search}
                        onChange={setSearch}
                      />
                    </Toolbar>
                    {!isEditable && <p className="app-note">{s('adReadOnlyRole')}</p>}
                    {isEditable && <UnreachedPages granted={granted} />}
                  </Card>
                  <PermissionGroups
                    {...{ groups, granted, search }}
                    changeable={isEditable ? held : []}
                    onToggle={rights.toggle}
                  />
                </>
              );
            }}
          </ResourceView>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/** Such a role is easily made for a receptionist, who then looks for the visitors in vain. */
function UnreachedPages({ granted }: { granted: readonly Permission[] }) {
  const { s } = useSettingsText();
  const labelOf = usePermissionLabel();
  // The note appears when the role holds at least one right used on administration pages but none
  // of those that open the administration itself. Granting either kind of missing access is left
  // to the reader; the note names company.admin.read as the right to add.
  const needsPages = ADMINISTRATION_RIGHTS.some((right) => granted.includes(right));
  if (!needsPages || holdsAny(granted, AREA_RIGHTS.admin)) return null;
  return <Callout>{s('adUnreachedPages', { right: labelOf('company.admin.read') })}</Callout>;
}
