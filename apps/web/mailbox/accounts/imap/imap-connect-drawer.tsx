/*
 * Connects a personal IMAP mailbox in a drawer of up to three steps. The first submit sends the
 * address to discovery, and the answer leads either to a summary of the servers found or to a form
 * for typing them. The second submit sends address, password and name, with server settings added
 * only from the manual step. No step leads back to the first, and the address locks after it
 * because the settings were looked up for that address.
 */
import { useState } from 'react';
import { type ImapSettings, mailAddressRule } from '#contracts/mailbox/mailbox-fields.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { AddressField, DisplayNameField, FormDrawer } from '#mailbox/accounts/form-drawer.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { ImapManualSettings, PasswordField } from './imap-fields.tsx';
import {
  fromDiscoveredSettings,
  guessConsumerProvider,
  type ImapForm,
  toImapSettings,
} from './imap-rules.ts';

/**
 * Each step carries its own data. Found settings are shown but not sent on connecting; a manual
 * form holds text that is checked on submit.
 */
type Step =
  { name: 'form' } | { name: 'found'; settings: ImapSettings } | { name: 'manual'; form: ImapForm };

/**
 * Null settings give a form with the default ports and empty hosts; known ones fill it in.
 */
const manualStep = (settings: ImapSettings | null): Step => ({
  name: 'manual',
  form: fromDiscoveredSettings(settings),
});

export function ImapConnectDrawer({
  onClose,
  onConnected,
}: {
  onClose(): void;
  onConnected(mailbox: Mailbox): void;
}) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const [address, setAddress] = useState('');
  const [password, setPassword] = useState('');
  const [displayName, setDisplayName] = useState('');
  const [step, setStep] = useState<Step>({ name: 'form' });
  // One character in one of the three fields is enough, even a space. Server details need no check
  // of their own: they appear only once an address has been entered.
  useQuestionBeforeClosing(`${address}${password}${displayName}` !== '');
  const [showErrors, setShowErrors] = useState(false);
  const isValid = mailAddressRule.safeParse(address).success;
  const provider = isValid && guessConsumerProvider(address);
  const isFirstStep = step.name === 'form';

  async function discover() {
    setShowErrors(true);
    if (!isValid || !password) return;
    // The catch sits inside the run, so a failed discovery counts as an answer without settings
    // and leads on to the manual form instead of an error.
    const answer = await action.run(() => api.discoverImap(address.trim()).catch(asNothingFound));
    if (!answer) return;
    const { found, settings } = answer;
    // Settings that come with found set to false are not shown as found, but still fill in the
    // manual form.
    setStep(found && settings ? { name: 'found', settings } : manualStep(settings));
    // Without this the manual step would open with its empty hosts already marked as errors.
    setShowErrors(false);
  }

  async function connect() {
    setShowErrors(true);
    const manual = step.name === 'manual' ? toImapSettings(step.form) : undefined;
    // Undefined has two meanings here: in the found step nothing was typed, which is fine, while
    // in the manual step the form failed its check.
    if (step.name === 'manual' && !manual) return;
    const body = { address: address.trim(), password, displayName: displayName.trim(), manual };
    const answer = await action.run(() => api.connectPersonalImap(body));
    if (answer) onConnected(answer.mailbox);
  }

  // The pair follows the step, as the submit handler does. The const assertions keep the literal
  // text keys, which a plain string would lose.
  const [idle, busy] = isFirstStep
    ? (['continue', 'discovering'] as const)
    : (['connect', 'connecting'] as const);
  return (
    <FormDrawer
      title={e('imapTitle')}
      lead={e('imapLead')}
      submitLabel={e(action.busy ? busy : idle)}
      onSubmit={isFirstStep ? discover : connect}
      {...{ action, onClose }}
    >
      <AddressField
        label={e('emailAddress')}
        value={address}
        onChange={setAddress}
        showErrors={showErrors}
        disabled={!isFirstStep}
      />
      {provider && (
        <Callout>{e('useProviderButton', { provider: e(`provShort_${provider}`) })}</Callout>
      )}
      <PasswordField value={password} onChange={setPassword} showErrors={showErrors} />
      <DisplayNameField
        label={e('displayNameOptional')}
        value={displayName}
        onChange={setDisplayName}
        disabled={!isFirstStep}
      />
      {step.name === 'found' && (
        <FoundServers settings={step.settings} onEdit={() => setStep(manualStep(step.settings))} />
      )}
      {step.name === 'manual' && (
        <ImapManualSettings
          value={step.form}
          onChange={(form) => setStep({ name: 'manual', form })}
          showErrors={showErrors}
        />
      )}
    </FormDrawer>
  );
}

/**
 * Only this one code means that nothing was found. Other failures are thrown again, so that the
 * action runner gets them.
 */
function asNothingFound(failure: unknown) {
  if (!hasCode(failure, 'DISCOVERY_FAILED')) throw failure;
  return { found: false, source: null, settings: null };
}

function FoundServers({ settings, onEdit }: { settings: ImapSettings; onEdit(): void }) {
  const { e } = useMailboxText();
  // The kind builds both the text key and the names of the settings: imap reads imapHost, imapPort
  // and imapSecurity, and gives for example imap.example.org:993 · TLS.
  const items = (['imap', 'smtp'] as const).map((kind) => ({
    label: e(`${kind}Server`),
    value: (
      <bdi dir="ltr">{`${settings[`${kind}Host`]}:${settings[`${kind}Port`]} · ${settings[`${kind}Security`].toUpperCase()}`}</bdi>
    ),
  }));
  return (
    <section className="mb-form-group">
      <h3>{e('discoveredTitle')}</h3>
      <KeyValueList items={items} />
      <SecondaryButton size="sm" onClick={() => onEdit()}>
        {e('editManually')}
      </SecondaryButton>
    </section>
  );
}
