/*
 * Draws people as small pictures: one alone, a row that ends in a count of the rest, or one beside
 * its name. The row and the named form both build on the single picture, which takes its colour
 * from a seed and leaves its content to `AvatarFace`. That picture stays hidden from screen
 * readers unless it gets a title, so the other two forms supply the names themselves.
 */
import type { ReactNode } from 'react';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { AvatarFace, type AvatarFaceProps } from '#core/kit/overlay/avatar.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { joinWords } from '#rules/texts/formats.ts';
import './avatar.css';

type AvatarSize = 'sm' | 'md' | 'lg' | 'xl';

interface AvatarProps extends AvatarFaceProps {
  size?: AvatarSize;
  /**
   * An empty or missing seed falls back to the name as the source of the colour.
   */
  seed?: string | null;
  /** Names the picture for screen readers; leave it out where the name stands beside it. */
  title?: string;
}

export function Avatar({ size = 'md', seed, title, ...face }: AvatarProps) {
  const naming = title ? { role: 'img', 'aria-label': title } : { 'aria-hidden': true };
  return (
    <span
      className="app-avatar"
      data-size={size}
      style={{ '--avatar-bg': avatarColor(seed || face.name) }}
      title={title ?? face.name}
      {...naming}
    >
      <AvatarFace {...face} />
    </span>
  );
}

interface AvatarGroupProps {
  people: readonly { name: string; seed?: string | null }[];
  max?: number;
  size?: AvatarSize;
  /** How many there are, when `people` holds only some of them. */
  total?: number;
}

/**
 * The label names everybody in `people`, also those cut off by `max`. Keys are positions, because
 * names may repeat.
 */
export function AvatarGroup({
  people,
  max = 4,
  size = 'sm',
  total = people.length,
}: AvatarGroupProps) {
  const language = useLanguage();
  const shown = people.slice(0, max);
  // Counted against `total`: six people without a total give four pictures and "+2", five out of a
  // total of twenty give four and "+16".
  const more = total - shown.length;
  return (
    <span
      className="app-avatar-group"
      role="img"
      aria-label={joinWords(
        people.map(({ name }) => name),
        language,
      )}
    >
      {shown.map(({ name, seed }, index) => (
        <Avatar key={index} name={name} seed={seed} size={size} />
      ))}
      {more > 0 && (
        <span className="app-avatar-more">
          <bdi dir="ltr">{`+${more}`}</bdi>
        </span>
      )}
    </span>
  );
}

/**
 * Takes no `title`: the name already stands beside the picture and would be heard twice.
 */
export function Person({ meta, ...avatar }: Omit<AvatarProps, 'title'> & { meta?: ReactNode }) {
  return (
    <span className="app-person">
      <Avatar {...avatar} />
      <span>
        <b>
          <bdi>{avatar.name}</bdi>
        </b>
        {meta && <small className="app-note">{meta}</small>}
      </span>
    </span>
  );
}
