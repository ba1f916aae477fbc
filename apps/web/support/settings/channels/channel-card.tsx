/*
 * Shows one kind of channel as a card with its connected channels and the means to add another.
 * The type decides the action, the notes on availability and the list of needs, while the shared
 * channels object is passed down to the button and rows. Other content from the caller stands
 * between the notes and the list.
 */
import type { ReactNode } from 'react';
import type { SupportChannel } from '#contracts/support/desk-setup.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ChannelChip } from '#support/parts/badges.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { MetaButton, WidgetsLink } from './channel-buttons.tsx';
import { ChannelRow } from './channel-row.tsx';
import type { Channels } from './use-channels.ts';

/**
 * Has a key for each type other than web and email. The constant type lets the text keys be
 * checked at compile time.
 */
const META_NEEDS = {
  whatsapp: 'needsWhatsapp',
  instagram: 'needsInstagram',
  messenger: 'needsMessenger',
} as const;

interface ChannelCardProps {
  type: ChannelType;
  rows: readonly SupportChannel[];
  channels: Channels;
  onAddEmail(): void;
  children: ReactNode;
}

export function ChannelCard({ type, rows, channels, onAddEmail, children }: ChannelCardProps) {
  const { sa } = useSupportAdminText();
  const { availability } = channels;
  // Kept as a constant over an unchanged parameter, so TypeScript narrows the type wherever it is
  // tested, and the lookup in META_NEEDS compiles.
  const isMeta = type !== 'web' && type !== 'email';
  const isEmpty = rows.length === 0;
  // The widgets link shows only while no web channel exists; the Meta and email buttons stay, so
  // more can be added.
  const action = (
    <>
      {type === 'web' && isEmpty && <WidgetsLink />}
      {isMeta && (
        <MetaButton label={sa('connectMeta')} about={sa(`ch_${type}`)} channels={channels} />
      )}
      {type === 'email' && (
        <SecondaryButton size="sm" onClick={onAddEmail}>
          {sa('addEmail')}
        </SecondaryButton>
      )}
    </>
  );
  // The unavailability notes compare with false, so nothing is claimed while availability is still
  // loading.
  return (
    <Card
      className="sups-channel-card"
      title={sa(`ch_${type}`)}
      lead={sa(`lead_${type}`)}
      action={action}
    >
      {isMeta && availability?.meta.connectAvailable === false && (
        <p className="app-note">{sa('metaUnavailable')}</p>
      )}
      {isMeta && isEmpty && <Needs items={sa(META_NEEDS[type]).split('|')} />}
      {type === 'email' && availability?.email.inboundAvailable === false && (
        <p className="app-note">{sa('emailInboundUnavailable')}</p>
      )}
      {children}
      {isEmpty ? (
        <EmptyState
          icon={<ChannelChip channel={type} />}
          title={sa('noChannels')}
          lead={sa('chs_not_configured')}
        />
      ) : (
        <ul className="sups-channels">
          {rows.map((channel) => (
            <ChannelRow key={channel.id} channel={channel} channels={channels} />
          ))}
        </ul>
      )}
    </Card>
  );
}

/**
 * Takes the needs already split from one translated text: "A|B" gives two points. The text of each
 * point is its key, so the points must differ.
 */
function Needs({ items }: { items: readonly string[] }) {
  const { sa } = useSupportAdminText();
  return (
    <div className="sups-field sups-needs">
      <h3>{sa('needsTitle')}</h3>
      <ul>
        {items.map((item) => (
          <li key={item}>{item}</li>
        ))}
      </ul>
    </div>
  );
}
