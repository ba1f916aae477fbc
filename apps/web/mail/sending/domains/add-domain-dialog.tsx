/*
 * Takes a domain name, checks its form locally and sends it to the API. A refused name stops
 * before any request and shows its own message, while a failed request shows the error from
 * useAction. The caller decides what follows, since this dialog does not close itself after
 * success.
 */
import { useState } from 'react';
import { isDomainName } from '#contracts/domain-names.ts';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import { describeSendingError, useSendingText } from '#mail/sending/sending-texts.ts';

interface AddDomainDialogProps {
  onAdded(domain: SendingDomain): void;
  /** Also when the dialog was closed meanwhile. */
  onChanged(): void;
  onClose(): void;
}

export function AddDomainDialog({ onAdded, onChanged, onClose }: AddDomainDialogProps) {
  const { t } = useSendingText();
  const api = useSendingApi();
  const { run, busy, error } = useAction({ describe: describeSendingError });
  const [typed, setTyped] = useState('');
  const [isRefused, setRefused] = useState(false);
  // The cleaned name is what gets checked and sent, so " ACME.Example " goes out as
  // "acme.example", while the field keeps what was typed.
  const domain = typed.trim().toLowerCase();

  function add() {
    const isRight = isDomainName(domain);
    setRefused(!isRight);
    // The finally hangs on the request itself, so the lists are reloaded after a failure as well.
    // It passes the result on, and onAdded still receives the new domain.
    if (isRight) void run(() => api.addDomain({ domain }).finally(onChanged), { onDone: onAdded });
  }

  return (
    <ConfirmDialog
      title={t('addDomain')}
      lead={t('addDomainDialogLead')}
      confirm={t(busy ? 'saving' : 'continueToConnect')}
      disabled={!domain}
      error={isRefused ? { message: t('domainRefused') } : error}
      onConfirm={add}
      {...{ busy, onClose }}
    >
      <Field label={t('domain')}>
        <TextInput
          dir="ltr"
          required
          data-autofocus
          maxLength={253}
          autoCapitalize="none"
          spellCheck={false}
          placeholder="company.example"
          aria-invalid={isRefused}
          value={typed}
          onChange={(text) => {
            // Typing takes the refusal back, and the name is judged again only on the next
            // confirm.
            setRefused(false);
            setTyped(text);
          }}
        />
      </Field>
    </ConfirmDialog>
  );
}
