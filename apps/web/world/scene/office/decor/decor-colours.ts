/**
 * Colours shared by the painted screens and the desk props.
 */
export const DEEP_GREEN = '#123f32';
export const SAGE = '#a8c3b3';
export const PALE_GREEN = '#d9e5da';
export const PAPER = '#f8f7f3';
export const INK = '#292d2b';
export const SAND = '#ddbf98';
export const CREAM = '#f3efe7';
