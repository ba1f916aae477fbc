// The creator as the office shows it, over a picture in place of the slow 3D office. With
// "?blind" no pixels are computed.
import '#core/kit/styles/base.css';
import { EngineStore } from '@babylonjs/core/Engines/engineStore.js';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { backgroundPictureUrl } from '#rules/office/catalogue/backgrounds.ts';
import { CharacterCreator } from '#world/character-creator/character-creator.tsx';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { useWorldDocument } from '#world/page/frame/use-world-document.ts';

declare global {
  /** Presses a tile, and gives the milliseconds until a frame has drawn its piece. */
  function timeChange(label: string, itemId: string): Promise<number>;
}

/** Longer than the creator takes changes to be one burst. */
const BETWEEN_PRESSES_MS = 300;

globalThis.timeChange = async (label, itemId) => {
  await new Promise((resolve) => setTimeout(resolve, BETWEEN_PRESSES_MS));
  const scene = EngineStore.LastCreatedScene;
  const isDrawn = () =>
    scene?.meshes.some((mesh) => mesh.name.includes(itemId) && mesh.isEnabled());
  const pressedAt = performance.now();
  const tiles = [...document.querySelectorAll<HTMLElement>('.app-radio-pictures > label')];
  tiles.find((tile) => tile.textContent === label)?.click();
  while (!isDrawn())
    await new Promise((resolve) => scene?.onAfterRenderObservable.addOnce(resolve));
  return performance.now() - pressedAt;
};

function CreatorPage() {
  useWorldDocument();
  return (
    <>
      <ThemeController />
      <CharacterCreator />
    </>
  );
}

if (location.search === '?blind') skipDrawing();
const root = document.body.appendChild(document.createElement('div'));
root.style.cssText = `height: 100vh; background: url(${backgroundPictureUrl('emerald-garden')}) center / cover`;
createRoot(root).render(
  <StrictMode>
    <CreatorPage />
  </StrictMode>,
);
