/*
 * Shows one picture of the library with its facts and its buttons. What a row offers depends on
 * the handlers it gets, while copying the address is there in each row.
 */
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatByteSize, formatMediumDate } from '#rules/texts/formats.ts';
import { MEDIA_TEXTS } from './media-texts.ts';

interface MediaRowProps {
  media: MailMedia;
  busy: boolean;
  onPick?: (() => void) | undefined;
  /**
   * Without this handler the row has no delete button, rather than one that is off.
   */
  onDelete?: (() => void) | undefined;
}

export function MediaRow({ media, busy, onPick, onDelete }: MediaRowProps) {
  const { t, language } = useMailText(MEDIA_TEXTS);
  const { url, name, altText, sizeBytes, width, height, createdAt } = media;
  const size = [width, height].map((side) => formatMailNumber(side, language)).join(' × ');
  // The size is listed if both sides are known and not zero: 800 and 600 give '800 × 600', while a
  // missing height leaves the file size and the date.
  const facts = [
    formatByteSize(sizeBytes, language),
    ...(width && height ? [size] : []),
    formatMediumDate(createdAt, language),
  ];
  // Each fact is isolated before joining, so that numbers and Arabic words do not change places
  // around the dots. The copied address is made absolute: a relative url is resolved against the
  // service's origin, and an absolute one keeps its own. Being busy blocks deletion alone.
  return (
    <li>
      <img src={url} alt={altText || name} loading="lazy" />
      <div>
        <strong dir="ltr">{name}</strong>
        <span className="app-note">{facts.map(isolateText).join(' · ')}</span>
        {altText && (
          <span className="app-note" dir="auto">
            {altText}
          </span>
        )}
      </div>
      <div className="mail-image-actions">
        {onPick && (
          <SecondaryButton size="sm" onClick={onPick}>
            {t('useImage')}
          </SecondaryButton>
        )}
        <MailCopyButton value={new URL(url, serviceOrigin()).href} label={name} />
        {onDelete && (
          <Button size="sm" variant="danger" disabled={busy} onClick={onDelete}>
            {t('delete')}
          </Button>
        )}
      </div>
    </li>
  );
}
