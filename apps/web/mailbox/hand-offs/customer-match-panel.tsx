/*
 * Shows which customers match the addresses of a mail. With the crmCreate ability, the mail can be
 * logged with one of them, or a customer created for an address that has none. Both go through the
 * same useMailboxAction and so share busy, notice and error. There is one form for the whole
 * panel, shown below the address it was opened for, and the matches are loaded again after a
 * customer was created.
 */
import { UserPlus } from 'lucide-react';
import { useState } from 'react';
import { CRM_LENGTHS } from '#contracts/customers/customer-limits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { tellCustomersApart } from '#core/resources/record-source.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import {
  AddressText,
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxAbilities } from '#mailbox/kit/use-mailbox-abilities.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import type { HandOffProps } from './record-dialogs.tsx';
import './hand-offs.css';

/**
 * Each value is sent as it stands and picks its text, such as kind_business.
 */
const KINDS = ['individual', 'business'] as const;

export function CustomerMatchPanel({ mailbox, message, onClose }: HandOffProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { crmCreate } = useMailboxAbilities();
  const { run, busy, notice, error } = useMailboxAction();
  const { organizationId } = useWorkspace();
  // The customers of all addresses are told apart at the same time. Promise.all keeps the order of
  // the matches, but one failure fails the whole load. The note shown beside a name comes from
  // this step.
  const resource = useMailboxResource(async () => {
    const { matches } = await api.crm(mailbox.id, message.id);
    return Promise.all(
      matches.map(async ({ address, customers }) => ({
        address,
        customers: await tellCustomersApart(organizationId, customers),
      })),
    );
  }, [api, organizationId, mailbox.id, message.id]);
  // The address decides which section shows the form; null means that none does. Opening it for a
  // second address replaces the first, with what was typed there.
  const [form, setForm] = useState<{ address: string; name: string } | null>(null);
  // Kept apart from the form, so the choice outlasts it: after 'business' for one address, the
  // next form starts with 'business'.
  const [kind, setKind] = useState<(typeof KINDS)[number]>('individual');

  // Changes nothing in the list, so unlike create it doesn't load the matches again.
  const log = (customerId: string, name: string) =>
    run(() => api.crmLog(mailbox.id, message.id, { customerId }), {
      notice: e('crmLogged', { name }),
    });
  const openForm = (address: string) =>
    setForm({
      address,
      name: address === message.from.address ? withoutDirections(message.from.name) : '',
    });

  async function create() {
    // Covers a missing form as well as a name of spaces: '  ' trims to an empty string, and
    // nothing is sent.
    if (!form?.name.trim()) return;
    // Put together before the request, so later typing doesn't change what is sent. Spaces are
    // trimmed here and not in the field, where they would vanish while a second word is being
    // typed.
    const body = { name: form.name.trim(), kind, address: form.address };
    const send = () => api.crmCustomer(mailbox.id, message.id, body);
    // Without a result from run, the form stays open with what was typed, and the list isn't
    // loaded again.
    if (!(await run(send, { notice: e('crmCustomerCreated') }))) return;
    // Another one may have been begun before the answer came.
    setForm((shown) => (shown === form ? null : shown));
    // Lets the address show its new customer in place of crmNoMatch. The form's state lies outside
    // the resource, so a form begun for another address isn't lost by this.
    resource.reload();
  }

  // Built once here and placed in the section whose address it carries; null while no form is
  // open. The main button submits the form, so a click and the Enter key both lead to create.
  const formView = form && (
    <Form busy={busy} className="app-form" onSend={create}>
      <Field label={e('customerName')}>
        <TextInput
          value={form.name}
          onChange={(name) => setForm({ ...form, name })}
          required
          maxLength={CRM_LENGTHS.name}
          dir="auto"
          autoFocus
        />
      </Field>
      <Field label={e('customerKind')}>
        <Select
          value={kind}
          onChange={setKind}
          options={KINDS.map((value) => ({ value, label: e(`kind_${value}`) }))}
        />
      </Field>
      <footer className="mb-buttons">
        <SecondaryButton onClick={() => setForm(null)}>{e('cancel')}</SecondaryButton>
        <PrimaryButton type="submit" disabled={busy || !form.name.trim()}>
          {e('crmCreateCustomer')}
        </PrimaryButton>
      </footer>
    </Form>
  );

  // Notice and error stand outside the resource view, so they don't depend on whether the matches
  // are loading. Sections are keyed by address, which therefore has to be unique among the
  // matches. The button that opens the form is hidden for the address whose form is open, since
  // pressing it again would reset the name.
  return (
    <Drawer size="sm" title={e('crmTitle')} closeLabel={e('close')} onClose={onClose}>
      <MailboxNotice message={notice} />
      <MailboxErrorLine error={error} />
      <MailboxResourceView resource={resource}>
        {(matches) =>
          matches.map(({ address, customers }) => (
            <section key={address} className="mb-match">
              <h3>
                <AddressText address={address} />
              </h3>
              {customers.map(({ id, name, note }) => (
                <p key={id}>
                  <bdi>{[name, note].filter(Boolean).join(' · ')}</bdi>
                  {crmCreate && (
                    <SecondaryButton size="sm" disabled={busy} onClick={() => log(id, name)}>
                      {e('crmLog')}
                    </SecondaryButton>
                  )}
                </p>
              ))}
              {customers.length === 0 && (
                <p>
                  <span className="app-note">{e('crmNoMatch')}</span>
                  {crmCreate && form?.address !== address && (
                    <SecondaryButton
                      size="sm"
                      icon={<UserPlus />}
                      onClick={() => openForm(address)}
                    >
                      {e('crmCreateCustomer')}
                    </SecondaryButton>
                  )}
                </p>
              )}
              {form?.address === address && formView}
            </section>
          ))
        }
      </MailboxResourceView>
    </Drawer>
  );
}
