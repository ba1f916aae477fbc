import { Mic, MicOff, X } from 'lucide-react';
import { type ComponentProps, type ReactNode, useEffect } from 'react';
import { spatialVoice } from '#communications/media/spatial-voice.ts';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { removeVisitorNotice, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import '#core/kit/overlay/glass.css';
import './office-cards.css';

const NOTICE_MS = 8000;

interface OfficeCardProps extends Omit<ComponentProps<'section'>, 'title'> {
  icon: ReactNode;
  title: string;
  actions: ReactNode;
}

export function OfficeCard({ icon, title, actions, children, ...section }: OfficeCardProps) {
  return (
    <section className="vk-glass office-card" aria-label={title} aria-live="polite" {...section}>
      <span className="office-card-icon">{icon}</span>
      <div className="office-card-words">
        <strong>{title}</strong>
        {children}
      </div>
      <div className="office-card-actions">{actions}</div>
    </section>
  );
}

export function MuteButton({ muted, onMute }: { muted: boolean; onMute(muted: boolean): void }) {
  const { o } = useOfficeEntryText();
  return (
    <IconButton
      label={o(muted ? 'deskUnmute' : 'deskMute')}
      icon={muted ? <MicOff /> : <Mic />}
      active={muted}
      onClick={() => onMute(!muted)}
    />
  );
}

/** A talk between a member and a visitor runs over proximity voice. */
export function ProximityMuteButton() {
  const isEnabled = voiceStore(({ enabled }) => enabled);
  const isMuted = voiceStore(({ muted }) => muted);
  if (!isEnabled) return null;
  return <MuteButton muted={isMuted} onMute={(muted) => void spatialVoice.setMuted(muted)} />;
}

export function OfficeNotices() {
  const { o } = useOfficeEntryText();
  const notices = visitorWorldStore((world) => world.notices);
  useEffect(() => {
    const [oldest] = notices;
    if (!oldest) return;
    const timer = setTimeout(() => removeVisitorNotice(oldest.id), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [notices]);
  if (notices.length === 0) return null;
  return (
    <div className="office-notices" role="status">
      {notices.map(({ id, text, action }) => (
        <div key={id} className="vk-glass office-notice">
          <span>{text}</span>
          {action && (
            <Button
              size="sm"
              variant="secondary"
              onClick={() => {
                action.run();
                removeVisitorNotice(id);
              }}
            >
              {action.label}
            </Button>
          )}
          <IconButton
            size="sm"
            label={o('dismiss')}
            icon={<X />}
            onClick={() => removeVisitorNotice(id)}
          />
        </div>
      ))}
    </div>
  );
}
