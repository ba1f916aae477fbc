/*
 * Shows who takes part in the envelope and lets the user add, edit, reorder and remove them. The
 * rows are drawn from `detail`, and each change goes through `call`. Dialogs are opened here and
 * not in the rows: a row only reports which form it wants, and the step keeps that choice as its
 * state. The routing number is the exception, as each row edits and saves its own. Two
 * neighbouring cards add people, one for the user and one for others.
 */
import { Pencil, ShieldCheck, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { LANGUAGE_NAMES } from '#core/texts/language-options.ts';
import { type Correction, CorrectRecipientDialog } from '#sign/kit/correct-recipient-dialog.tsx';
import { roleLabel } from '#sign/kit/status-badges.tsx';
import { IdentityDialog } from '#sign/prepare/identity/identity-dialog.tsx';
import { IdentityChips } from '#sign/prepare/recipient-identity.tsx';
import type { DraftCall, StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { AddRecipientCard } from './add-recipient-card.tsx';
import { SelfSignCard } from './self-sign-card.tsx';
import { useRemoval } from './use-removal.ts';

/**
 * `error` is taken out of the props so that it reaches the two edit dialogs only, and is not
 * spread into the cards with the rest.
 */
export function RecipientsStep({ error, ...step }: StepProps & { error: DisplayableError | null }) {
  const { s } = useSignText();
  const { recipients } = step.detail;
  // Keeps the id and not the recipient itself. The recipient is looked up again on each render, so
  // an open dialog sees the newest data, and it disappears when that recipient is no longer in the
  // list.
  const [open, setOpen] = useState<{ form: 'identity' | 'person'; id: string } | null>(null);
  const edited = recipients.find(({ id }) => id === open?.id);
  const removal = useRemoval(step.detail);
  // Shared by both edit dialogs, of which at most one is open, as `open` names a single form.
  const common = { error, onClose: () => setOpen(null) };

  // With "Ana" corrected to "Anna" and the address left alone, the name is sent and the address is
  // undefined. The dialog closes only when the call succeeds. After a failure it stays open, with
  // the typed text and the error in view.
  async function correct(shown: EnvelopeRecipient, { name, email }: Correction) {
    // Only what differs: a colleague may have corrected the rest, which is not shown here yet.
    const changes = {
      name: name === shown.name ? undefined : name,
      email: email === shown.email ? undefined : email,
    };
    if (await step.call((draft) => draft.correct(shown.id, changes))) setOpen(null);
  }

  return (
    <div className="sign-wizard-columns">
      <div className="sign-wizard-stack">
        <SelfSignCard {...step} />
        <Card title={s('recipients')}>
          {recipients.length === 0 && <p className="app-note">{s('noRecipients')}</p>}
          <ul ref={keepFocusInList}>
            {recipients.map((recipient) => (
              <RecipientRow
                key={recipient.id}
                recipient={recipient}
                call={step.call}
                onEdit={(form) => setOpen({ form, id: recipient.id })}
                onRemove={() =>
                  removal.ask(recipient.name, { recipientId: recipient.id }, () =>
                    step.call((draft) => draft.removeRecipient(recipient.id)),
                  )
                }
              />
            ))}
          </ul>
        </Card>
      </div>
      <AddRecipientCard {...step} />
      {edited && open?.form === 'identity' && (
        <IdentityDialog {...step} {...common} recipient={edited} />
      )}
      {edited && open?.form === 'person' && (
        <CorrectRecipientDialog
          {...common}
          busy={step.busy}
          wasSent={false}
          recipient={edited}
          onConfirm={(correction) => correct(edited, correction)}
        />
      )}
      {removal.dialog}
    </div>
  );
}

/**
 * What a row and its routing box both need. The row adds the two callbacks that lead back to the
 * step.
 */
interface RowProps {
  recipient: EnvelopeRecipient;
  call: DraftCall;
}

interface RecipientRowProps extends RowProps {
  onEdit(form: 'identity' | 'person'): void;
  onRemove(): void;
}

function RecipientRow({ recipient, call, onEdit, onRemove }: RecipientRowProps) {
  const { s } = useSignText();
  const { name, email, role, internal, isMe, locale, routingOrder } = recipient;
  // Decides whether the identity button is shown. For members only a witness has something to set,
  // namely whom they witness for. For outside people it is every role except cc, so an outside
  // viewer gets the button and an internal signer does not.
  const hasOptions = internal ? role === 'witness' : role !== 'cc';
  return (
    <li className="sign-item sign-recipient">
      {/* The service moves recipients too: a witness follows their signer. */}
      <RoutingBox key={routingOrder} recipient={recipient} call={call} />
      <div>
        <span className="sign-chips">
          <b>
            <bdi>{name}</bdi>
          </b>
          {isMe && <Chip tone="info">{s('selfYou')}</Chip>}
          <Chip tone={role === 'signer' ? 'primary' : 'muted'}>{roleLabel(s, role)}</Chip>
        </span>
        <small className="app-note">
          {internal ? s('internalMember') : <bdi dir="ltr">{email}</bdi>} ·{' '}
          <bdi>{LANGUAGE_NAMES[locale]}</bdi>
        </small>
        <IdentityChips recipient={recipient} />
      </div>
      {hasOptions && (
        <Button size="sm" icon={<ShieldCheck />} onClick={() => onEdit('identity')}>
          {s(internal ? 'id_witnessFor' : 'id_edit')}
        </Button>
      )}
      {!internal && (
        <IconButton
          size="sm"
          label={`${s('correctRecipient')}: ${name}`}
          icon={<Pencil />}
          onClick={() => onEdit('person')}
        />
      )}
      <IconButton
        size="sm"
        label={`${s('remove')}: ${name}`}
        icon={<Trash2 />}
        onClick={onRemove}
      />
    </li>
  );
}

/** Saved on leaving its field, often by a press on "Next", which has to go through. */
export const ROUTING = 'routing';

/**
 * Holds the number while it is being typed and sends it when the field is left, so the 1 on the
 * way to 12 is never saved. Leaving it unchanged sends nothing. ROUTING goes along as the second
 * argument to mark this kind of call.
 */
function RoutingBox({ recipient: { id, name, routingOrder }, call }: RowProps) {
  const { s } = useSignText();
  // The prop is read only on mounting. A new number from the service gets through because the row
  // uses it as the key, which replaces this box with a fresh one. After a failed save the key is
  // the same, so the typed number stays and leaving the field again sends it again.
  const [order, setOrder] = useState(routingOrder);
  return (
    <NumberInput
      className="sign-routing"
      aria-label={`${s('routingOrder')}: ${name}`}
      required
      decimal
      min={1}
      max={SIGN_LIMITS.maxRecipients}
      value={order}
      onChange={setOrder}
      onBlur={() => order !== routingOrder && call((draft) => draft.route(id, order), ROUTING)}
    />
  );
}
