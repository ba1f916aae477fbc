import type { GlyphName } from './glyph-strokes.ts';

/** By the id of the app, which is also that of its window. */
export const APP_GLYPHS: Readonly<Record<string, GlyphName>> = {
  people: 'people',
  meetings: 'meeting',
  messages: 'chat',
  work: 'work',
  notifications: 'bell',
  calendar: 'calendar',
  ailune: 'ailune',
  mail: 'mail',
  sign: 'sign',
  places: 'places',
  settings: 'settings',
  build: 'build',
};
