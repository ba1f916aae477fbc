/*
 * Passes platform events on for as long as the given lifetime lasts: session visibility goes to
 * the store, pointer ids to the controllers and a lost graphics context to the callback. Each
 * registration is paired with its removal in `onEnd`.
 */
import type { IPointerEvent } from '@babylonjs/core/Events/deviceInputEvents.js';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { WebXrLayer } from './webxr-layer.ts';

interface Parts extends Pick<WebXrLayer, 'xr'> {
  access: Pick<XrWorldAccess, 'engine' | 'scene'>;
  controllers: Pick<XrControllers, 'notePointer'>;
  lifetime: Lifetime;
  onContextLost(): void;
}

/** What headset and graphics card report by themselves. */
export function watchPlatform({ xr, access, controllers, lifetime, onContextLost }: Parts): void {
  const { session } = xr.baseExperience.sessionManager;
  const onVisibility = () =>
    xrStore.getState().dispatch({ type: 'visibility', state: session.visibilityState });
  session.addEventListener('visibilitychange', onVisibility);
  lifetime.onEnd(() => session.removeEventListener('visibilitychange', onVisibility));

  const observers = [
    access.scene().onPointerObservable.add(({ event }) => {
      // Noted for every pointer event, whatever its type, so that the tie between pointer and hand
      // exists early; repeated ids cost only a lookup.
      controllers.notePointer((event as IPointerEvent).pointerId);
    }),
    access.engine.onContextLostObservable.add(onContextLost),
  ];
  lifetime.onEnd(() => {
    for (const observer of observers) observer.remove();
  });
}
