import { useEffect, useState } from 'react';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { OfficeDrawing } from './office-drawing.tsx';
import './screens.css';

const FADE_OUT_MS = 420;
/** Made once: React then leaves the drawing alone while the percentage counts up. */
const DRAWING = <OfficeDrawing />;

export function LoadingScreen() {
  const { t, language } = useWorldText();
  const percent = worldUiStore(({ loading }) => Math.round(loading));
  const isDone = worldUiStore(({ loading }) => loading >= 100);
  const step = worldUiStore(({ loadingText }) => loadingText);
  const worldName = worldUiStore(({ world }) => world?.name);
  const brand = worldUiStore(({ companyBrand }) => companyBrand);
  if (useHasFadedOut(isDone)) return null;

  return (
    <div
      className="velkari-screen velkari-loading"
      style={{ '--fade-out': `${FADE_OUT_MS}ms` }}
      role="status"
      aria-hidden={isDone || undefined}
      data-leaving={isDone || undefined}
      data-branded={brand ? true : undefined}
    >
      <div className="velkari-screen-column">
        {!brand && <BrandLogo />}
        {brand?.logoUrl && <img className="velkari-loading-logo" src={brand.logoUrl} alt="" />}
        <p className="vk-eyebrow">
          <bdi>{brand?.name || t('eyebrow')}</bdi>
        </p>
        <h1>
          <bdi>{worldName ?? t('loading')}</bdi>
        </h1>
        {/* The engine names its steps in English only. */}
        <p className="vk-lead">{language === 'ar' ? t('loadingAssets') : step}</p>
        <div className="velkari-loading-track">
          <i style={{ inlineSize: `${percent}%` }} />
        </div>
        <p className="velkari-loading-meta">
          <bdi>{brand?.name || t('loading')}</bdi>
          {/* Each percent would be read out. */}
          <bdi aria-hidden="true">{`${percent}%`}</bdi>
        </p>
        <p className="velkari-loading-footer vk-note">{t(brand ? 'poweredBy' : 'motto')}</p>
      </div>
      <div className="velkari-loading-art">{DRAWING}</div>
    </div>
  );
}

function useHasFadedOut(isDone: boolean): boolean {
  const reducedMotion = usePreferences((preferences) => preferences.reducedMotion);
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    if (!isDone) return;
    const timer = setTimeout(() => setHasWaited(true), FADE_OUT_MS);
    return () => {
      clearTimeout(timer);
      setHasWaited(false);
    };
  }, [isDone]);
  return isDone && (hasWaited || reducedMotion);
}
