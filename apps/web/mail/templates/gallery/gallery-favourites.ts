/*
 * Keeps the keys of the starred gallery designs in React state and writes each change through to
 * the device's storage.
 */
import { useState } from 'react';
import { storedTexts } from '#core/browser/stored-texts.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';

/** One list for everybody who uses this browser. */
const KEY = 'vk.mail.gallery.favourites';

export function useGalleryFavourites() {
  // Passed as a function and not called here, so storage is read on the first render only.
  const [favourites, setFavourites] = useState(readGalleryFavourites);
  function toggle(key: string) {
    // A new list each time: from ['a', 'b'], toggling 'a' gives ['b'], and toggling 'c' gives
    // ['a', 'b', 'c'].
    const next = favourites.includes(key)
      ? favourites.filter((one) => one !== key)
      : [...favourites, key];
    setFavourites(next);
    deviceStorage.setItem(KEY, JSON.stringify(next));
  }
  return { favourites, toggle };
}

function readGalleryFavourites(): string[] {
  return storedTexts(KEY);
}
