/**
 * Names the font of typed signatures and loads its Latin and Arabic faces under one family, so the
 * browser picks the face by character.
 */
const FAMILY = 'Velkari Signature';
const ARABIC_RANGES = 'U+0600-06FF, U+0750-077F, U+FB50-FDFF, U+FE70-FEFF';

/** A typed signature's. */
export function signatureFont(size: number): string {
  return `italic 500 ${size}px "${FAMILY}", system-ui, sans-serif`;
}

let fonts: Promise<void> | undefined;

export function loadSignatureFonts(): Promise<void> {
  const face = (file: string, range?: FontFaceDescriptors) =>
    new FontFace(FAMILY, `url(/fonts/${file}-500-normal.woff2)`, {
      style: 'normal',
      ...range,
    }).load();
  // Later calls share this one promise. It resolves after a failed load too, so callers need no
  // catch.
  fonts ??= Promise.all([
    face('geist-latin'),
    face('ibm-plex-sans-arabic-arabic', { unicodeRange: ARABIC_RANGES }),
  ]).then(
    (faces) => {
      for (const loaded of faces) document.fonts.add(loaded);
    },
    () => {}, // the system's font serves instead
  );
  return fonts;
}
