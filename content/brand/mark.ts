export const BRAND_COLOUR = '#5b60f5';
export const BRAND_INK = '#192234';
const BADGE_COLOUR = '#d23f55';

/** A room seen from above, its door standing open. */
const ROOM = `<path d="M25 47V30a17 17 0 0 1 17 17z" fill="#fff" fill-opacity=".42"/>
  <path d="M25 30v17h-9V16h32v31h-6" fill="none" stroke="#fff" stroke-width="4.5"
    stroke-linecap="round" stroke-linejoin="round"/>`;

const drawing = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 64 64">\n  ${content}\n</svg>\n`;

const onTile = (cornerRadius: number) =>
  drawing(`<rect width="64" height="64" rx="${cornerRadius}" fill="${BRAND_COLOUR}"/>\n  ${ROOM}`);

export const SYMBOL = onTile(15);

/** For systems that cut the icon's outline themselves. */
export const FULL_BLEED_SYMBOL = onTile(0);

/** Laid over the task bar's icon while something is unread. */
export const UNREAD_BADGE = drawing(
  `<circle cx="32" cy="32" r="26" fill="${BADGE_COLOUR}" stroke="#fff" stroke-width="7"/>`,
);
