/*
 * Builds the button that takes a user into VR, around a hook handed in by the caller, so nothing
 * here imports the headset code except its types, rules and texts. The hook reports availability
 * and an experience; the button renders only once both allow entry. A click calls the experience's
 * `enter`, while progress and failure come back through `xrStore` rather than through the
 * promise's result.
 */
import { RectangleGoggles } from 'lucide-react';
import { useState } from 'react';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage, usePreferences } from '#core/preferences/preferences.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { XrAvailability } from '#xr/rules/availability.ts';
import { xrText } from '#xr/rules/xr-texts.ts';
import './enter-vr-button.css';

interface Wearer {
  userId: string;
  name: string;
}

export interface XrEnterButtonProps {
  engine: WorldEngine;
  organizationId: string;
  worldId: string;
  me: Wearer;
  onOpenPath(path: string): void;
}

/** What the button needs of the headset mode. It grants no right to build. */
export type UseXrExperience = (
  engine: WorldEngine,
  options: {
    org(): string;
    worldId(): string;
    me(): Wearer;
    onEnded(path?: string): void;
  },
) => { availability: XrAvailability | null; experience: { enter(): Promise<unknown> } | null };

/** The headset mode makes its overlay "enterVr" with this, so that its code stays out of the page. */
export function createXrEnterButton(useXrExperience: UseXrExperience) {
  return function XrEnterButton(props: XrEnterButtonProps) {
    const { availability, experience } = useXrExperience(props.engine, {
      org: () => props.organizationId,
      worldId: () => props.worldId,
      me: () => props.me,
      // Runs outside rendering, so it reads the language with `getState()` at the moment the
      // wearer leaves. Without a path the page stays where it is.
      onEnded(path) {
        worldUiStore.getState().notify(xrText(usePreferences.getState().language, 'leftVr'));
        if (path) props.onOpenPath(path);
      },
    });
    // Must stay below the hook call, since hooks have to run on every render. A null availability
    // also hides the button.
    if (availability?.status !== 'supported' || !experience) return null;
    return <EnterButton enter={() => experience.enter()} />;
  };
}

function EnterButton({ enter }: { enter(): Promise<unknown> }) {
  const language = useLanguage();
  const phase = xrStore((xr) => xr.phase);
  const failure = xrStore((xr) => xr.failure);
  const [isBusy, setIsBusy] = useState(false);
  // Also yields 'vrFailed' when there is no failure, so the title checks `failure` before using
  // it.
  const failureKey = failure === 'not_allowed' ? 'vrNotAllowed' : 'vrFailed';

  function onClick() {
    setIsBusy(true);
    // Success and rejection both clear the flag; after that, `phase` alone decides whether the
    // button stays disabled.
    void enter().finally(() => setIsBusy(false));
  }

  return (
    <PrimaryButton
      className="velkari-enter-vr"
      icon={<RectangleGoggles />}
      title={xrText(language, failure ? failureKey : 'enterVrHint')}
      disabled={isBusy || phase === 'starting' || phase === 'active'}
      onClick={onClick}
    >
      {xrText(language, phase === 'starting' ? 'enteringVr' : 'enterVr')}
    </PrimaryButton>
  );
}
