import { ShieldCheck, Trash2 } from 'lucide-react';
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
import { roleLabel } from '#sign/kit/status-badges.tsx';
import { IdentityDialog } from '#sign/prepare/identity/identity-dialog.tsx';
import { IdentityChips } from '#sign/prepare/recipient-identity.tsx';
import type { DraftCall, StepProps } from '#sign/prepare/use-draft.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { AddRecipientCard } from './add-recipient-card.tsx';
import { SelfSignCard } from './self-sign-card.tsx';

export function RecipientsStep({ error, ...step }: StepProps & { error: DisplayableError | null }) {
  const { s } = useSignText();
  const { recipients } = step.detail;
  const [editedId, setEditedId] = useState<string | null>(null);
  const edited = recipients.find(({ id }) => id === editedId);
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
                onEdit={() => setEditedId(recipient.id)}
              />
            ))}
          </ul>
        </Card>
      </div>
      <AddRecipientCard {...step} />
      {edited && (
        <IdentityDialog
          {...step}
          error={error}
          recipient={edited}
          onClose={() => setEditedId(null)}
        />
      )}
    </div>
  );
}

interface RowProps {
  recipient: EnvelopeRecipient;
  call: DraftCall;
}

function RecipientRow({ recipient, call, onEdit }: RowProps & { onEdit(): void }) {
  const { s } = useSignText();
  const { id, name, email, role, internal, isMe, locale, routingOrder } = recipient;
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
        <Button size="sm" icon={<ShieldCheck />} onClick={onEdit}>
          {s(internal ? 'id_witnessFor' : 'id_edit')}
        </Button>
      )}
      <IconButton
        size="sm"
        label={`${s('remove')}: ${name}`}
        icon={<Trash2 />}
        onClick={() => call((draft) => draft.removeRecipient(id))}
      />
    </li>
  );
}

/** Saved on leaving its field, often by a press on "Next", which has to go through. */
export const ROUTING = 'routing';

function RoutingBox({ recipient: { id, name, routingOrder }, call }: RowProps) {
  const { s } = useSignText();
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
