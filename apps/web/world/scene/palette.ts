/*
 * Turns the names of materials into colour texts, and colour texts into Babylon colours.
 * `paletteColour` comes first, as `linearColour` reads hexadecimal text and knows no names.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { COLOUR_PATTERN } from '#contracts/colours.ts';

/**
 * A `Map` finds nothing but its own entries, whereas a plain object would also answer to inherited
 * names such as `toString`.
 */
const PALETTE = new Map(
  Object.entries({
    woodOak: '#c99b59',
    woodDark: '#77512f',
    oakFloor: '#d8b77e',
    glassClear: '#98cce0',
    glassTinted: '#71b6bd',
    metalBlack: '#233439',
    metalSilver: '#9ea9a8',
    fabricGray: '#78898e',
    fabricCream: '#dfd1b3',
    fabricGreen: '#668c45',
    fabricYellow: '#e5ac30',
    fabricBlue: '#3d86aa',
    fabricTerra: '#cf744b',
    concrete: '#b8b6ad',
    whiteWall: '#efe9da',
    floor: '#d8d5c9',
    carpet: '#9ea8a2',
    carpetGray: '#acb1ad',
    carpetBlue: '#5193b0',
    rugMajlis: '#a4493a',
    green: '#39722e',
    leaf: '#73a34d',
    soil: '#473426',
    pot: '#e8e5d9',
    screen: '#142e37',
    skin: '#b57850',
    shirt: '#ece4d6',
    pants: '#263c49',
    light: '#fff4d6',
    gold: '#bd9044',
    zoneLine: '#2c5a4b',
  }),
);

const UNKNOWN_COLOUR = '#87968b';

export function isColourText(text: string): boolean {
  return COLOUR_PATTERN.test(text);
}

/** A colour text stands for itself, so walls and tints need no entry in the palette. */
export function paletteColour(name: string, brandColour = ''): string {
  // The brand colour goes through the same lookup, so it may be a palette name too: a brand of
  // `woodOak` gives `#c99b59`. A name that is neither an entry nor a colour text ends up as the
  // grey fallback.
  const wanted = name === 'brand' ? brandColour : name;
  return PALETTE.get(wanted) ?? (isColourText(wanted) ? wanted : UNKNOWN_COLOUR);
}

/** Physically based materials and vertex colours work in linear space. */
export function linearColour(colourText: string): Color3 {
  return Color3.FromHexString(colourText).toLinearSpace();
}
