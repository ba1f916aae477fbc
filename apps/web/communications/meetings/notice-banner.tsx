/*
 * Shows one notice as a callout, with its hint and reference where it has them. It keeps no state:
 * the dismiss button appears only if the caller passes onDismiss, and hiding the notice is up to
 * that caller.
 */
import { X } from 'lucide-react';
import type { CommunicationsNotice } from '#communications/notices/notices.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useMeetingText } from './meeting-texts.ts';
import './notice-banner.css';

interface NoticeBannerProps {
  notice: CommunicationsNotice;
  onDismiss?(): void;
}

export function NoticeBanner({ notice, onDismiss }: NoticeBannerProps) {
  const text = useMeetingText();
  // The reference is set left to right, so that an id stays readable within right-to-left text.
  return (
    <div className="communications-notice" data-code={notice.code} aria-live="polite">
      <Callout tone={notice.tone}>
        {notice.hint ? `${notice.text} ${notice.hint}` : notice.text}
        {notice.reference && (
          <small className="vk-note" dir="ltr">
            {text('cmReference', { id: notice.reference })}
          </small>
        )}
      </Callout>
      {onDismiss && (
        <IconButton size="sm" label={text('cmDismiss')} icon={<X />} onClick={onDismiss} />
      )}
    </div>
  );
}
