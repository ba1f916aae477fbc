export const DEFAULT_WIDGET_ACCENT = '#0f7a52';

export function isWidgetColour(colour: string | null | undefined): colour is string {
  return /^#[0-9a-f]{6}$/i.test(colour ?? '');
}
