import { Monitor } from 'lucide-react';
import type { ReactNode } from 'react';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { WorldExit } from '#world/page/world-entry.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { adviceFor } from './failure-advice.ts';
import './screens.css';

export function ErrorScreen({ error, exit }: { error: string; exit: WorldExit }) {
  const { t } = useWorldText();
  const advice = worldUiStore(({ errorCause }) => adviceFor(errorCause));
  return (
    <div className="velkari-screen" role="alert">
      <div className="velkari-screen-column">
        <BrandLogo />
        <h1>{t('loadError')}</h1>
        <p className="velkari-screen-reason" dir="auto">
          {error}
        </p>
        <p className="vk-lead">{t(advice)}</p>
        <div className="velkari-screen-actions">
          <PrimaryButton size="lg" onClick={() => location.reload()}>
            {t('retry')}
          </PrimaryButton>
          <ExitButton exit={exit} />
          {exit.afterFailure}
        </div>
      </div>
    </div>
  );
}

export function PhoneNotice({ exit, children }: { exit: WorldExit; children?: ReactNode }) {
  const { t } = useWorldText();
  return (
    <div className="velkari-screen">
      <div className="velkari-screen-column">
        <BrandLogo />
        <Monitor size={32} />
        <h1>{t('mobileTitle')}</h1>
        <p className="vk-lead">{t('mobileHint')}</p>
        {children}
        <div className="velkari-screen-actions">
          <ExitButton exit={exit} />
          {exit.afterFailure}
        </div>
      </div>
    </div>
  );
}

function ExitButton({ exit }: { exit: WorldExit }) {
  return (
    <SecondaryButton size="lg" onClick={() => exit.onExit()}>
      {exit.label}
    </SecondaryButton>
  );
}
