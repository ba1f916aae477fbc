/*
 * Paints a name, with an optional label, as a rounded pill in the middle of a canvas. The pill is
 * as wide as the measured text plus padding, up to a limit. For a speaker it turns green and
 * widens to make room for a dot on the left.
 */
import type { Pen } from '#world/scene/painting/canvas-texture.ts';
import { isRtlText } from '#xr/panels/painter/text-rules.ts';
import { PANEL_FONT } from '#xr/panels/panel-fonts.ts';

export interface PlateContent {
  name: string;
  /** What follows the name, if anything. */
  label: string;
  isSpeaking: boolean;
  edge: string;
}

export const PLATE = { width: 512, height: 112 };

const PILL = { top: 12, height: 88, maxWidth: 500, padding: 56, paddingWithDot: 84 };
const TEXT = { font: `600 40px ${PANEL_FONT}`, colour: '#f4f6fb', y: 58, maxWidth: 440 };
const DOT = { radius: 10, inset: 34 };
const QUIET = { fill: 'rgba(17, 19, 27, 0.86)', textX: 256 };
/**
 * The text moves 14 to the right of the middle, half of the 28 that the dot adds to the padding.
 */
const SPEAKING = { fill: 'rgba(20, 60, 40, 0.92)', edge: '#3ecf8e', textX: 270 };

/** A pill with the name, green and with a dot while the person speaks. */
export function paintPlate(pen: Pen, { name, label, isSpeaking, edge }: PlateContent): void {
  const text = label ? `${name} · ${label}` : name;
  // The canvas may still hold a wider pill from the last painting.
  pen.clearRect(0, 0, PLATE.width, PLATE.height);
  // Set before measuring, since measureText uses the current font.
  pen.font = TEXT.font;
  const padding = isSpeaking ? PILL.paddingWithDot : PILL.padding;
  // A text 300 wide gives a pill of 356 starting at 78; while speaking it is 384 and starts at 64.
  const width = Math.min(PILL.maxWidth, pen.measureText(text).width + padding);
  const left = (PLATE.width - width) / 2;

  pen.beginPath();
  pen.roundRect(left, PILL.top, width, PILL.height, PILL.height / 2);
  pen.fillStyle = isSpeaking ? SPEAKING.fill : QUIET.fill;
  pen.fill();
  pen.lineWidth = 3;
  pen.strokeStyle = isSpeaking ? SPEAKING.edge : edge;
  pen.stroke();

  if (isSpeaking) {
    // Begins a new path, or the fill would cover the whole pill in the dot's colour.
    pen.beginPath();
    pen.arc(left + DOT.inset, PILL.top + PILL.height / 2, DOT.radius, 0, 2 * Math.PI);
    pen.fillStyle = SPEAKING.edge;
    pen.fill();
  }
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.direction = isRtlText(text) ? 'rtl' : 'ltr';
  pen.fillStyle = TEXT.colour;
  // The canvas squeezes longer text into 440. While speaking that spans 50 to 490, just clear of
  // the dot, which ends at 50 in the widest pill.
  pen.fillText(text, isSpeaking ? SPEAKING.textX : QUIET.textX, TEXT.y, TEXT.maxWidth);
}
