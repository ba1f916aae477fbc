import { useEffect, useLayoutEffect } from 'react';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** Marks the document as showing the office: styles, the desktop frame and popups go by that. */
export function useWorldDocument(): void {
  const uiScale = usePreferences((preferences) => preferences.uiScale);
  const reducedMotion = usePreferences((preferences) => preferences.reducedMotion);
  const worldName = worldUiStore(({ world }) => world?.name);
  useDocumentDirection();

  useLayoutEffect(() => {
    const { dataset, style } = document.documentElement;
    dataset.velkariWorld = 'true';
    dataset.worldUi = 'true';
    dataset.reducedMotion = String(reducedMotion);
    style.setProperty('--ui-scale', String(uiScale));
    return () => {
      delete dataset.velkariWorld;
      delete dataset.worldUi;
      style.removeProperty('--ui-scale');
    };
  }, [uiScale, reducedMotion]);

  useEffect(() => {
    if (worldName === undefined) return;
    const before = document.title;
    document.title = `Velkari · ${worldName}`;
    return () => {
      document.title = before;
    };
  }, [worldName]);
}
