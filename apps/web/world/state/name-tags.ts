import type { PagePoint } from './anchor-store.ts';

export interface NameTagParts {
  name: string;
  guest?: string;
  status?: string;
  speaking?: string;
}

export interface NameTag extends PagePoint {
  width: number;
}

export interface AnchorBox {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

const TAG_WIDTH_PX = { frame: 34, perCharacter: 7, guestMark: 40, max: 180 };
const TAG_GAP_PX = 4;
const TAG_HEIGHT_PX = 28;
const LIFT_PX = 30;
const MAX_LIFTS = 4;

/** What the heads-up display takes up on each side; its rail stands at the start of the line. */
const INSET_PX = { start: 92, end: 8, top: 94, bottom: 80 };
const MAX_SIDE_MARGIN_PX = 90;

/** Only people get name tags. */
export function isPersonActor(actorType: string): boolean {
  return actorType === 'human' || actorType === 'guest';
}

/** The accessible label of a name plate. */
export function nameTagText({ name, guest, status, speaking }: NameTagParts): string {
  return [name.trim(), guest, status, speaking].filter(Boolean).join(' · ');
}

/** An estimate, so that tags can be stacked without measuring them. */
export function nameTagWidth(name: string, guest: boolean): number {
  const { frame, perCharacter, guestMark, max } = TAG_WIDTH_PX;
  return Math.min(max, frame + perCharacter * [...name.trim()].length + (guest ? guestMark : 0));
}

/** The part of the view in which labels of people and agents may appear. */
export function peopleAnchorBox(width: number, height: number, isRightToLeft: boolean): AnchorBox {
  const { start, end, top, bottom } = INSET_PX;
  const margin = Math.min(MAX_SIDE_MARGIN_PX, Math.round(width * 0.1));
  const [left, right] = isRightToLeft ? [end, start] : [start, end];
  return { left: left + margin, right: width - right - margin, top, bottom: height - bottom };
}

export function insideAnchorBox({ x, y }: PagePoint, box: AnchorBox): boolean {
  return x >= box.left && x <= box.right && y >= box.top && y <= box.bottom;
}

/** Earlier tags keep their place; later ones are lifted above them, as far as is still readable. */
export function stackNameTags<Tag extends NameTag>(tags: readonly Tag[]): Tag[] {
  const placed: Tag[] = [];
  for (const wanted of tags) {
    const tag = { ...wanted };
    const isCovered = () => placed.some((other) => overlap(tag, other));
    for (let lifts = 0; lifts < MAX_LIFTS && isCovered(); lifts++) tag.y -= LIFT_PX;
    placed.push(tag);
  }
  return placed;
}

function overlap(a: NameTag, b: NameTag): boolean {
  return (
    Math.abs(a.x - b.x) < (a.width + b.width) / 2 + TAG_GAP_PX &&
    Math.abs(a.y - b.y) < TAG_HEIGHT_PX
  );
}
