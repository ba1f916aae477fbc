/*
 * Manages the domains under which a company's office opens: it loads the list, adds a domain in a
 * dialog and removes one after a confirmation. Adding, removing and the table's own actions all go
 * through one run, so they share one busy flag and one error. That error appears inside the add
 * dialog while it is open and above the table otherwise.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { useAddressAction } from '#admin/addresses/use-address-change.ts';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyDomain } from '#contracts/company/addresses.ts';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { DomainTable } from './domain-table.tsx';

export function CompanyDomainsPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const api = companyAddressApi(organizationId).domains;
  const list = useResource(() => api.list(), [organizationId]);
  const { run, busy, error, clear } = useAddressAction({ reload: list.reload });
  // Closing the dialog does not empty this, so a name typed before is still there when it opens
  // again. Only a successful add resets it.
  const [hostname, setHostname] = useState('');
  const [isAdding, setAdding] = useState(false);
  // Held by the page and not by the table, because adding a domain has to open its records too.
  const [openId, setOpenId] = useState<string | null>(null);
  // The domain waiting for confirmation, or null when nothing is asked. The whole record is kept
  // since the dialog needs the hostname and the request needs the id.
  const [leaving, setLeaving] = useState<CompanyDomain | null>(null);

  // The dialog shows the shared error, so one left by a failed removal has to go before it opens.
  function startAdding() {
    clear();
    setAdding(true);
  }

  // Host names do not depend on case, so " Office.Example.com " is sent as "office.example.com".
  function add() {
    const name = hostname.trim().toLowerCase();
    void run(() => api.add(name), {
      // Runs with the domain that was created: the dialog closes and the new row shows the DNS
      // records that must be set next. After a failure the dialog stays open with the typed name
      // and the error.
      onDone: ({ id }) => {
        setHostname('');
        setAdding(false);
        setOpenId(id);
      },
    });
  }

  // The confirmation closes before the request is sent, so a failure shows up in the error line of
  // the page.
  function remove({ id }: CompanyDomain) {
    setLeaving(null);
    void run(() => api.remove(id));
  }

  return (
    <AdminPageFrame
      path="company/domains"
      actions={
        <PrimaryButton icon={<Plus />} disabled={busy} onClick={startAdding}>
          {s('addDomain')}
        </PrimaryButton>
      }
    >
      {!isAdding && <ErrorLine error={error} />}
      <ResourceView resource={list} keep>
        {({ domains }) => (
          <DomainTable
            {...{ domains, run, busy, openId }}
            onOpen={setOpenId}
            onRemove={setLeaving}
          />
        )}
      </ResourceView>
      {isAdding && (
        <ConfirmDialog
          title={s('addDomain')}
          lead={s('customDomainsLead')}
          confirm={s('addDomain')}
          {...{ busy, error }}
          onConfirm={add}
          onClose={() => setAdding(false)}
        >
          <Field label={s('hostname')} hint={s('hostnameHint')}>
            <TextInput
              dir="ltr"
              required
              maxLength={253}
              placeholder="office.example.com"
              autoCapitalize="none"
              spellCheck={false}
              data-autofocus
              value={hostname}
              onChange={setHostname}
            />
          </Field>
        </ConfirmDialog>
      )}
      {leaving && (
        <AdminConfirmDialog
          title={s('adRemoveDomainTitle', { name: leaving.hostname })}
          confirmLabel={s('removeDomain')}
          busy={busy}
          onConfirm={() => remove(leaving)}
          onClose={() => setLeaving(null)}
        >
          <p>{s('adRemoveDomainNote')}</p>
        </AdminConfirmDialog>
      )}
    </AdminPageFrame>
  );
}
