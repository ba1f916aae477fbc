/*
 * Adds an email channel and afterwards shows where its mail has to be forwarded. The dialog keeps
 * its fields in a named draft, checks them on confirm and sends the trimmed values. On success it
 * drops the draft and passes the address and forwarding address to the page, which swaps the
 * dialog for ForwardingPanel. Errors of the request stay in the dialog's own action, apart from
 * the page's.
 */
import { useState } from 'react';
import { isEmailAddress } from '#contracts/email-address.ts';
import { SETUP_LENGTHS } from '#contracts/support/support-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { CopyField } from '#support/settings/kit/copying.tsx';
import { TextField } from '#support/settings/kit/fields.tsx';
import { BrandField, NameField } from '#support/settings/kit/records/name-fields.tsx';
import type { Named } from '#support/settings/kit/settings-lookups.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';

export interface CreatedEmail {
  address: string;
  forwardingAddress?: string | null;
}

/**
 * The starting draft. The cast is needed because a bare null would fix the type of inboxId to null
 * and reject an id chosen later.
 */
const NEW_CHANNEL = { name: '', address: '', brand: '', inboxId: null as string | null };

interface EmailChannelDialogProps {
  inboxes: readonly Named[];
  onClose(): void;
  onCreated(created: CreatedEmail): void;
  onLateFailure(failure: unknown): void;
}

export function EmailChannelDialog({
  inboxes,
  onClose,
  onCreated,
  onLateFailure,
}: EmailChannelDialogProps) {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  // A separate action from the page's, so its busy state and error belong to this dialog. Failures
  // that the hook reports through onLateFailure go to the page instead.
  const action = useSettingsAction(onLateFailure);
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(
    'settings/new-email-channel',
    NEW_CHANNEL,
  );
  const { name, address, brand, inboxId } = draft;
  // Problems stay hidden until the first attempt to create, so an untouched form does not open
  // with errors. After that they follow the typing.
  const [isTried, setTried] = useState(false);

  // Marks the attempt before checking, because the early return would otherwise leave the user
  // without a reason. A name of only spaces trims to nothing and stops here, and no request is
  // sent.
  function create() {
    setTried(true);
    const body = { name: name.trim(), address: address.trim(), brand: brand.trim(), inboxId };
    if (!body.name || !isEmailAddress(body.address)) return;
    void action.run(async () => {
      // The draft is dropped only once the request has succeeded, so after a failure the fields
      // can be corrected and sent again. The address passed on is the trimmed one that was sent,
      // not the raw field.
      const { forwardingAddress } = await api.channels.createEmail(body);
      dropSent();
      onCreated({ address: body.address, forwardingAddress });
    });
  }

  return (
    <ConfirmDialog
      title={sa('addEmail')}
      lead={sa('addEmailLead')}
      confirm={sa(action.busy ? 'working' : 'create')}
      busy={action.busy}
      error={action.error}
      onConfirm={create}
      isBegun={isBegun}
      onClose={() => {
        // Closing by hand discards the draft, so the next opening starts from NEW_CHANNEL.
        drop();
        onClose();
      }}
    >
      <NameField
        value={name}
        onChange={(name) => change({ name })}
        problem={isTried && !name.trim() && sa('required')}
      />
      <TextField
        label={sa('supportAddress')}
        hint={sa('supportAddressHint')}
        problem={isTried && !isEmailAddress(address) && sa('invalidEmail')}
        // Not `type`: the browser would refuse in words of its own, before ours are shown.
        inputMode="email"
        dir="ltr"
        aria-required
        maxLength={SETUP_LENGTHS.address}
        placeholder="support@example.com"
        value={address}
        onChange={(address) => change({ address })}
      />
      <RecordSelect
        label={sa('inbox')}
        options={inboxes}
        placeholder={sa('defaultInbox')}
        value={inboxId}
        onChange={(inboxId) => change({ inboxId })}
      />
      <BrandField value={brand} onChange={(brand) => change({ brand })} />
    </ConfirmDialog>
  );
}

/**
 * A channel can be created without a forwarding address. Null, undefined and empty text all lead
 * to the second message, which has nothing to copy.
 */
export function ForwardingPanel({ address, forwardingAddress }: CreatedEmail) {
  const { sa } = useSupportAdminText();
  return (
    <div className="sups-forwarding" role="status">
      {forwardingAddress ? (
        <>
          <p>{sa('forwardingExplain', { address })}</p>
          <CopyField label={sa('forwardingAddress')} value={forwardingAddress} />
        </>
      ) : (
        <p>{sa('emailCreatedNotConfigured')}</p>
      )}
    </div>
  );
}
