/** As pages and designs store them: "#0f7a52". */
export const COLOUR_PATTERN = /^#[0-9a-f]{6}$/i;

/** In a mail's design also "#fff", and "transparent". */
export const MAIL_COLOUR_PATTERN = /^(#[0-9a-f]{3}|#[0-9a-f]{6}|transparent)$/i;
