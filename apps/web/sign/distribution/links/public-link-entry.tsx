/*
 * Draws one public link as a list entry with its name, state, address and usage. It changes
 * nothing itself: the menu and the QR button report a `LinkWish`, and the owner of the list acts
 * on it. Two fields of the link matter here: `status` decides whether pausing or resuming is
 * offered, while `state` decides the chip and the warning.
 */
import { Link2, Pause, Pencil, Play, QrCode, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWords } from '#core/texts/use-texts.ts';
import { TemplateAndRole, useCountText } from '#sign/distribution/distribution-parts.tsx';
import { SignCopyButton } from '#sign/kit/sign-copy-button.tsx';
import {
  ENTERPRISE_TEXTS,
  formatEnterpriseDate,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';

/**
 * `switch` covers both pausing and resuming; the receiver tells them apart by the status of the
 * link.
 */
export type LinkWish = 'edit' | 'qr' | 'switch' | 'remove';

/**
 * Keyed by plain strings and partial, so a state without an entry gives no tone and not a type
 * error.
 */
const TONES: Partial<Record<string, Tone>> = {
  active: 'success',
  paused: 'warning',
  expired: 'muted',
  full: 'warning',
  archived: 'outline',
};

export function PublicLinkEntry(props: { link: PublicSigningLink; onWish(wish: LinkWish): void }) {
  const { link, onWish } = props;
  const { t } = useSignEnterpriseText();
  const word = useWords(ENTERPRISE_TEXTS);
  // The key is also the wish that is reported, so an item cannot show one thing and ask for
  // another.
  const item = (key: LinkWish, label: string, icon: ReactNode): MenuItem => ({
    ...{ key, label, icon },
    onSelect: () => onWish(key),
  });
  // Pause or resume goes by `status`, not by the `state` on the chip. Removing stands apart below
  // a line and in the danger tone, since it is the one item that takes the link away.
  const items: MenuItem[] = [
    item('edit', t('edit'), <Pencil />),
    item('qr', t('qr'), <QrCode />),
    link.status === 'active'
      ? item('switch', t('pause'), <Pause />)
      : item('switch', t('resume'), <Play />),
    { key: 'line', separator: true },
    { ...item('remove', t('removeLink'), <Trash2 />), tone: 'danger' },
  ];
  return (
    <li className="sign-stack" data-tight>
      <div className="sign-entry-head">
        <Link2 />
        <ListEntry title={link.name} note={<TemplateAndRole {...link} />} />
        <Chip dot tone={TONES[link.state]}>
          {word('ls_', link.state)}
        </Chip>
        <OverflowMenu label={link.name} items={items} />
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="sign-line" role="group" aria-label={link.name}>
        <code className="sign-code" dir="ltr">
          {link.url}
        </code>
        <SignCopyButton value={link.url} />
        <SecondaryButton size="sm" icon={<QrCode />} onClick={() => onWish('qr')}>
          {t('qr')}
        </SecondaryButton>
      </div>
      <PublicLinkUsage {...link} />
      {link.state === 'archived' && <Callout tone="warning">{t('linkUnusable')}</Callout>}
    </li>
  );
}

/**
 * Takes the whole link as its props. With 12 submissions, a limit of 50 and 9 completed, the text
 * gets `n` 12, `max` 50 and `completed` 9; with a null limit it is the text without `max`.
 */
function PublicLinkUsage(link: PublicSigningLink) {
  const { submissions: n, maxSubmissions: max, completed, expiresAt } = link;
  const { t, language } = useSignEnterpriseText();
  const countText = useCountText();
  // The part about the end, with its dot, is left out for a link that has none.
  return (
    <p className="app-note">
      {max
        ? countText('submissionsOf', { n, max, completed })
        : countText('submissions', { n, completed })}
      {expiresAt && ` · ${t('endsOn')}: ${formatEnterpriseDate(expiresAt, language, false)}`}
    </p>
  );
}
