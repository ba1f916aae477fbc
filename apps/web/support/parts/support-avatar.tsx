/*
 * Draws a round picture for a person, falling back to the given letters or the initials of the
 * name while no photo is loaded or when it cannot be shown. With a label it is announced as an
 * image; without one it is hidden from screen readers.
 */
import { useState } from 'react';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { initials } from '#rules/texts/initials.ts';
import { useImageObjectUrl } from './image-urls.ts';
import '#core/kit/overlay/avatar.css';
import './parts.css';

interface SupportAvatarProps {
  name: string;
  seed?: string | null;
  size?: 'sm' | 'md' | 'lg';
  /** Leave it out where the name stands beside the picture. */
  label?: string;
  photoUrl?: string | null;
  letters?: string;
}

export function SupportAvatar({
  name,
  seed,
  size = 'md',
  label,
  photoUrl,
  letters,
}: SupportAvatarProps) {
  const objectUrl = useImageObjectUrl(photoUrl);
  const [broken, setBroken] = useState<string | null>(null);
  // Remembers the failing URL instead of a flag, so a different photo gets its own try.
  const photo = objectUrl === broken ? null : objectUrl;
  const naming = label
    ? { role: 'img', 'aria-label': label, title: label }
    : { 'aria-hidden': true };
  return (
    <span
      className="app-avatar sup-avatar"
      data-size={size}
      data-photo={photo ? true : undefined}
      style={{ '--sup-avatar': avatarColor(seed || name) }}
      {...naming}
    >
      {photo ? (
        <img src={photo} alt="" onError={() => setBroken(photo)} />
      ) : (
        letters || initials(name)
      )}
    </span>
  );
}
