/*
 * Draws a person's round avatar as a picture, or as initials where `src` is missing or empty, with
 * an optional presence dot. The outer circle takes size and seed for itself and hands the rest to
 * the face.
 */
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import { presenceMark } from '#rules/office/presence.ts';
import { initials } from '#rules/texts/initials.ts';
import './avatar.css';

export interface AvatarFaceProps {
  name: string;
  status?: string | null;
  src?: string | null;
}

interface OverlayAvatarProps extends AvatarFaceProps {
  size?: 'md' | 'lg';
  seed?: string | null;
}

export function OverlayAvatar({ size = 'md', seed, ...face }: OverlayAvatarProps) {
  // Hidden from screen readers, so the name must stand in text nearby. Without a seed, neither the
  // attribute nor the colour variable is set.
  return (
    <span
      className={classNames('vk-avatar', size === 'lg' && 'vk-avatar-lg')}
      aria-hidden="true"
      data-seeded={seed ? true : undefined}
      style={seed ? { '--avatar-bg': avatarColor(seed) } : undefined}
    >
      <AvatarFace {...face} />
    </span>
  );
}

/** What is inside the circle, in both kits. */
export function AvatarFace({ name, status, src }: AvatarFaceProps) {
  return (
    <>
      {src ? <img src={src} alt="" loading="lazy" /> : initials(name)}
      {status && <i className="vk-dot" data-status={presenceMark(status)} />}
    </>
  );
}
