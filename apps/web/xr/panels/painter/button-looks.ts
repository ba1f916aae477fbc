/*
 * Gives each button variant its highlight tone and the names of its colours. `PanelPainter.button`
 * looks an entry up, passes the tone on to `hit` and turns the names into colours through
 * `panelColours`.
 */
import type { PanelColour } from '#xr/panels/theme.ts';
import type { HitTone } from './hit-region.ts';

export type ButtonVariant = 'primary' | 'secondary' | 'active' | 'danger' | 'ghost';

interface ButtonLook {
  tone: HitTone;
  /** Nothing is filled where no colour is named. */
  fills: { rest?: PanelColour; hovered: PanelColour; down: PanelColour };
  stroke?: PanelColour;
  /** Of text and glyph; without one they take the usual colour. */
  ink?: PanelColour;
}

/**
 * The `Record` type demands an entry for each variant. `ghost` has no `rest` fill, so it stays
 * transparent until it is hovered.
 */
export const BUTTON_LOOKS: Readonly<Record<ButtonVariant, ButtonLook>> = {
  primary: {
    tone: 'primary',
    fills: { rest: 'primary', hovered: 'primaryHover', down: 'primaryDown' },
    ink: 'ink',
  },
  secondary: {
    tone: 'neutral',
    fills: { rest: 'surfaceRaised', hovered: 'surfaceHover', down: 'surfaceDown' },
    stroke: 'edge',
  },
  active: {
    tone: 'neutral',
    fills: { rest: 'accentSoft', hovered: 'accentSoft', down: 'accentSoft' },
    stroke: 'accent',
  },
  danger: {
    tone: 'danger',
    fills: { rest: 'dangerSoft', hovered: 'dangerSoft', down: 'dangerDown' },
    ink: 'danger',
  },
  ghost: { tone: 'neutral', fills: { hovered: 'surfaceHover', down: 'surfaceHover' } },
};
