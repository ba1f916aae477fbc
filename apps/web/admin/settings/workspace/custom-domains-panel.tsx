/*
 * Lets a company add its own domains, check them, make one primary and remove them. The panel owns
 * a single action runner and passes it to every row, so one running action disables the buttons of
 * all rows and of the form, and errors show in one place. After each action the parent is asked to
 * reload, and the rows take their new status from the data that comes back. Which label, hint and
 * tone a status has is decided by `domainLook`.
 */
import { useState } from 'react';
import { DomainDnsRecords } from '#admin/addresses/domain-dns-records.tsx';
import { domainLook, mayBePrimary } from '#admin/addresses/domain-looks.ts';
import { useAddressAction } from '#admin/addresses/use-address-change.ts';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyAddress, CompanyDomain } from '#contracts/company/addresses.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';

export function CustomDomainsPanel({
  address: { domains },
  onChanged,
}: {
  address: CompanyAddress;
  onChanged(): void;
}) {
  const { s } = useSettingsText();
  const api = companyAddressApi(useWorkspace().organizationId).domains;
  const [hostname, setHostname] = useKeptText('custom-domain');
  // Wrapped below as `run`, which is what the form and the rows use; calling `runOnce` directly
  // would skip the reload. `finally` passes the result or the error through unchanged, so `onDone`
  // still receives the answer and `error` is still set. The reload starts before `onDone` is
  // called.
  const { run: runOnce, busy, error } = useAddressAction();
  // Also after a failure: its answer may only have been lost, or a colleague was quicker.
  const run: typeof runOnce = (action, options) =>
    runOnce(() => action().finally(onChanged), options);
  function add() {
    // Surrounding spaces and capitals are dropped before sending: " Office.Example.com " becomes
    // "office.example.com". The field itself keeps what was typed.
    const name = hostname.trim().toLowerCase();
    // The kept text is cleared only in `onDone`, so a refused name stays in the field and can be
    // corrected.
    void run(() => api.add(name), { onDone: () => setHostname(undefined) });
  }
  return (
    <div className="st-stack">
      <div>
        <h3>{s('customDomains')}</h3>
        <p className="app-note">{s('customDomainsLead')}</p>
      </div>
      <Form busy={busy} className="st-row" aria-label={s('addDomain')} onSend={add}>
        <Field label={s('hostname')}>
          <TextInput
            dir="ltr"
            required
            maxLength={253}
            placeholder="office.example.com"
            value={hostname}
            onChange={setHostname}
          />
        </Field>
        <PrimaryButton type="submit" disabled={busy}>
          {s('addDomain')}
        </PrimaryButton>
      </Form>
      <p className="app-note">{s('hostnameHint')}</p>
      <ErrorLine error={error} />
      {domains.length === 0 ? (
        <p className="app-note">{s('empty')}</p>
      ) : (
        <ul className="st-parts">
          {domains.map((domain) => (
            <DomainEntry key={domain.id} domain={domain} run={run} busy={busy} />
          ))}
        </ul>
      )}
    </div>
  );
}

interface EntryProps extends Pick<ActionRunner, 'run' | 'busy'> {
  domain: CompanyDomain;
}

/**
 * Until a domain is active, its row shows the DNS records and the button that checks them; both
 * disappear once the status is `active`. Removing is possible in either state.
 */
function DomainEntry({ domain, run, busy }: EntryProps) {
  const { s, language } = useSettingsText();
  const api = companyAddressApi(useWorkspace().organizationId).domains;
  // The `cname` result of the latest check made from this row, null before the first. It is not
  // part of the domain's own data, so it is lost when the row unmounts. The extra hint needs both
  // `missing` here and a status other than active, so an old result does not linger beside a
  // domain that has since become active.
  const [cname, setCname] = useState<string | null>(null);
  const { ask, dialog } = useConfirm();
  const { id, hostname, status, isPrimary, lastCheckedAt } = domain;
  const { label, hint, tone } = domainLook(status);
  const isActive = status === 'active';
  // Only opens the question; `api.remove` runs from the confirm callback. The row has to render
  // `dialog` for the question to appear. The domain's name goes into the title so that the member
  // can tell which one is meant.
  const askToRemove = () =>
    ask(
      {
        title: s('adRemoveDomainTitle', { name: hostname }),
        lead: s('adRemoveDomainNote'),
        confirm: s('removeDomain'),
        danger: true,
      },
      () => void run(() => api.remove(id)),
    );
  return (
    <li className="st-stack">
      <div>
        <div className="st-row">
          <strong>
            <bdi dir="ltr">{hostname}</bdi>
          </strong>
          <Chip tone={tone}>{s(label)}</Chip>
          {isPrimary && <Chip tone="primary">{s('primaryBadge')}</Chip>}
        </div>
        <small className="app-note">
          {s('lastChecked')}:{' '}
          {lastCheckedAt ? formatMediumDate(lastCheckedAt, language) : s('never')}
        </small>
      </div>
      <p>
        {s(hint)}
        {cname === 'missing' && !isActive && ` ${s('cnameMissing')}`}
      </p>
      {!isActive && <DomainDnsRecords domain={domain} />}
      <div className="st-actions">
        {!isActive && (
          <PrimaryButton
            size="sm"
            disabled={busy}
            onClick={() => run(() => api.verify(id), { onDone: (check) => setCname(check.cname) })}
          >
            {s('verifyDomain')}
          </PrimaryButton>
        )}
        {mayBePrimary(domain) && (
          <SecondaryButton size="sm" disabled={busy} onClick={() => run(() => api.primary(id))}>
            {s('setPrimary')}
          </SecondaryButton>
        )}
        <SecondaryButton size="sm" disabled={busy} onClick={askToRemove}>
          {s('removeDomain')}
        </SecondaryButton>
      </div>
      {dialog}
    </li>
  );
}
