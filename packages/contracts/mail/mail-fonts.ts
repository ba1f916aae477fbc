export const USUAL_MAIL_FONT = 'Helvetica, Arial, sans-serif';

/** Those that mail programs have themselves. A design may name others. */
export const MAIL_FONT_STACKS: readonly string[] = [
  USUAL_MAIL_FONT,
  'Arial, sans-serif',
  'Georgia, serif',
  "'Times New Roman', Times, serif",
  'Tahoma, Verdana, sans-serif',
  "'Trebuchet MS', sans-serif",
  "'Segoe UI', Tahoma, sans-serif",
  "'Courier New', monospace",
];
