/*
 * Draws a face for an AI employee or for Ailune, alone or beside a name, a badge and a small line.
 * One function turns the avatar id into a picture address or null, and the component drops that
 * address again when the picture fails to load.
 */
import { type ReactNode, useState } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { DEFAULT_AI_AVATAR } from '#contracts/assistant/ai-employees.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';

const CHARACTER_ID = /^[a-z][a-z0-9-]{1,40}$/;
const DOTS: Partial<Record<string, string>> = { online: 'online', paused: 'away' };

interface AiAvatarProps {
  name: string;
  /** Left out for Ailune. An employee without a face of their own has initials. */
  avatar?: string | null | undefined;
  size?: 'sm' | 'md' | 'xl';
  status?: string;
}

/**
 * Undefined becomes '' and gives the default picture, while null, a malformed id or the default's
 * own id gives null, so an employee is not shown with Ailune's face.
 */
function aiAvatarUrl(avatar: string | null = ''): string | null {
  const hasOwn = avatar && CHARACTER_ID.test(avatar) && avatar !== DEFAULT_AI_AVATAR;
  if (avatar !== '' && !hasOwn) return null;
  return `/characters/${avatar || DEFAULT_AI_AVATAR}/thumbnail.webp`;
}

export function AiAvatar({ name, avatar, size, status }: AiAvatarProps) {
  // Holds the address that failed, not a flag, so a new avatar is tried afresh. Image errors do
  // not bubble in the DOM, hence the capture handler on the wrapper.
  const [missing, setMissing] = useState<string | null>();
  const url = aiAvatarUrl(avatar);
  return (
    <span className="aie-avatar" onErrorCapture={() => setMissing(url)}>
      <Avatar
        name={name}
        size={size}
        src={missing === url ? null : url}
        status={status && (DOTS[status] ?? 'offline')}
      />
    </span>
  );
}

interface AiPersonChipProps extends AiAvatarProps {
  meta?: ReactNode;
  /** "AI" unless given. */
  badge?: string;
}

export function AiPersonChip({ meta, badge, ...avatar }: AiPersonChipProps) {
  const { tx } = useAiEmployeeText();
  return (
    <span className="app-person aie-person">
      <AiAvatar {...avatar} />
      <span>
        <b>
          <bdi>{avatar.name}</bdi> <Chip tone="purple">{badge ?? tx('aiBadge')}</Chip>
        </b>
        {meta && (
          <small className="app-note">
            <bdi>{meta}</bdi>
          </small>
        )}
      </span>
    </span>
  );
}
