/*
 * Writes the picture's final look into a configuration that the caller owns, in place. Exposure
 * and contrast come from the studio lighting in both forms, so switching between them leaves the
 * brightness settings alone.
 */
import { ColorCurves } from '@babylonjs/core/Materials/colorCurves.js';
import { ImageProcessingConfiguration } from '@babylonjs/core/Materials/imageProcessingConfiguration.js';
import { Color4 } from '@babylonjs/core/Maths/math.color.js';
import { STUDIO_LIGHTING } from './studio-lighting.ts';

/** Tone mapping always; the cinematic form adds a vignette, warm highlights and cool shadows. */
export function setImageProcessing(
  image: ImageProcessingConfiguration,
  isCinematic: boolean,
): void {
  image.isEnabled = true;
  image.toneMappingEnabled = true;
  image.toneMappingType = ImageProcessingConfiguration.TONEMAPPING_KHR_PBR_NEUTRAL;
  image.exposure = STUDIO_LIGHTING.exposure;
  image.contrast = STUDIO_LIGHTING.contrast;
  image.vignetteEnabled = isCinematic;
  image.colorCurvesEnabled = isCinematic;
  // The two flags above are written in both cases, so a configuration that was cinematic before
  // loses the effects even though its old vignette and curve values remain.
  if (!isCinematic) return;

  image.vignetteWeight = 0.9;
  image.vignetteStretch = 0.6;
  image.vignetteColor = new Color4(0.18, 0.14, 0.1, 0);
  image.vignetteBlendMode = ImageProcessingConfiguration.VIGNETTEMODE_MULTIPLY;
  const curves = new ColorCurves();
  curves.globalSaturation = 6;
  curves.highlightsHue = 40;
  curves.highlightsDensity = 6;
  curves.shadowsHue = 160;
  curves.shadowsDensity = 4;
  image.colorCurves = curves;
}
