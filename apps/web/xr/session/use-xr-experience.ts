/*
 * Creates the headset mode for an engine once the device is known to support VR, and disposes of
 * it when the engine changes or the component goes. Availability passes through `xrStore`, and the
 * finished experience through React state.
 */
import { useEffect, useRef, useState } from 'react';
import { logger } from '#core/kit/logger.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { xrAvailability } from '#world/state/xr-device.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { XrAvailability } from '#xr/rules/availability.ts';
import type { XrExperience, XrExperienceOptions } from './xr-experience.ts';

/** The headset mode of an office, where this device has one. Its code is fetched only there. */
export function useXrExperience(engine: WorldEngine | null, options: XrExperienceOptions) {
  const availability = useAvailability();
  const latest = useRef(options);
  // Written at each render, so the long-lived experience reaches the newest callbacks through
  // `forwarding` and new options do not build it again.
  latest.current = options;
  const [experience, setExperience] = useState<XrExperience | null>(null);
  const isSupported = availability?.status === 'supported';

  useEffect(() => {
    if (!engine || !isSupported) return;
    const forwarding: XrExperienceOptions = {
      org: () => latest.current.org(),
      worldId: () => latest.current.worldId(),
      me: () => latest.current.me(),
      onEnded: (path) => latest.current.onEnded(path),
      canBuild: () => latest.current.canBuild?.() ?? false,
    };
    let created: XrExperience | undefined;
    let isStale = false;
    void import('./xr-experience.ts')
      .then(({ XrExperience }) => XrExperience.create(engine, forwarding))
      .then((fresh) => {
        // The cleanup may run while the code is still loading. It finds nothing to dispose of
        // then, so the late arrival is disposed of here.
        if (isStale) return fresh.dispose();
        created = fresh;
        setExperience(fresh);
      })
      .catch((failure: unknown) => logger.warn('VR is not offered', failure));
    return () => {
      isStale = true;
      created?.dispose();
      setExperience(null);
    };
  }, [engine, isSupported]);

  return { availability, experience };
}

function useAvailability(): XrAvailability | null {
  useEffect(() => {
    void xrAvailability().then((availability) => xrStore.setState({ availability }));
  }, []);
  return xrStore(({ availability }) => availability);
}
