/** Null for good where the picture could not be had. */
const pictures = new Map<string, HTMLImageElement | null>();

/** The picture once it has arrived; `onLoad` tells when that is. */
export function thumbnailImage(url: string, onLoad: () => void): HTMLImageElement | null {
  const known = pictures.get(url);
  if (known !== undefined) return known?.complete ? known : null;
  const image = new Image();
  pictures.set(url, image);
  image.decoding = 'async';
  image.onload = onLoad;
  image.onerror = () => pictures.set(url, null);
  image.src = url;
  return null;
}
