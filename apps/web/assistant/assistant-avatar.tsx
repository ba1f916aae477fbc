import { Sparkles } from 'lucide-react';
import { useState } from 'react';
import './assistant-avatar.css';

const FULL_FIGURE_WIDTH = 0.62;

interface AssistantAvatarProps {
  size?: number;
  full?: boolean;
  alt?: string;
}

export function AssistantAvatar({ size = 40, full = false, alt = '' }: AssistantAvatarProps) {
  const [isMissing, setIsMissing] = useState(false);
  if (isMissing) {
    return (
      <span
        className="ai-avatar"
        style={{ width: size, height: size }}
        role="img"
        aria-label={alt}
        aria-hidden={!alt}
      >
        <Sparkles style={{ width: size / 2, height: size / 2 }} />
      </span>
    );
  }
  return (
    <img
      className={full ? undefined : 'ai-avatar'}
      src={`/characters/ailune-v1/${full ? 'full' : 'portrait'}.webp`}
      width={full ? Math.round(size * FULL_FIGURE_WIDTH) : size}
      height={size}
      alt={alt}
      aria-hidden={!alt}
      loading="lazy"
      decoding="async"
      onError={() => setIsMissing(true)}
    />
  );
}
