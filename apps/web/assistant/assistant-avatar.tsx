/*
 * Draws the face beside a message or name: coloured initials for an AI employee, otherwise the
 * assistant's picture, with an icon in its place if the picture fails to load.
 */
import { Sparkles } from 'lucide-react';
import { useState } from 'react';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { initials } from '#rules/texts/initials.ts';
import './assistant-avatar.css';

/**
 * Width as a share of the height: a full figure of size 40 is 24.8 wide, rounded to 25.
 */
const FULL_FIGURE_WIDTH = 0.62;

interface AssistantAvatarProps {
  size?: number;
  full?: boolean;
  alt?: string;
  /** An AI employee's name: only Ailune has her face. */
  employee?: string | undefined;
}

export function AssistantAvatar({
  size = 40,
  full = false,
  alt = '',
  employee,
}: AssistantAvatarProps) {
  // Stays true until the component is mounted anew, so a failed picture is not requested again on
  // each render.
  const [isMissing, setIsMissing] = useState(false);
  // Comes before the picture, so an employee never shows the assistant's face; an empty name falls
  // through to it.
  if (employee) {
    return (
      <span
        className="ai-avatar"
        data-employee
        style={{ width: size, fontSize: size * 0.4, '--avatar-bg': avatarColor(employee) }}
        aria-hidden
      >
        {initials(employee)}
      </span>
    );
  }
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
