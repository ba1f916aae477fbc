/*
 * Carries out the commands that the controllers report: four go to callbacks, `view` flips the
 * comfort setting in the store, and the hand that gave the command feels a short pulse.
 */
import { xrStore } from '#world/state/xr-store.ts';
import type { XrCommand } from '#xr/session/input/bindings.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';

interface Parts {
  controllers: Pick<XrControllers, 'commands' | 'commandHand' | 'pulse'>;
  toggleMenu(): void;
  toggleMicrophone(): void;
  recentre(): void;
  back(): void;
}

/** What the buttons ask for, all but "interact", which belongs to moving about. */
export function runCommands(parts: Parts): void {
  // The callbacks run with this table as their `this`, so they must not depend on the object they
  // came from.
  const actions: Record<Exclude<XrCommand, 'interact'>, () => void> = {
    dock: parts.toggleMenu,
    microphone: parts.toggleMicrophone,
    recenter: parts.recentre,
    back: parts.back,
    view: () => {
      const { preferences, setComfort } = xrStore.getState();
      setComfort({ view: preferences.comfort.view === 'first' ? 'third' : 'first' });
    },
  };
  const { commands, commandHand, pulse } = parts.controllers;
  for (const command of commands) {
    if (command === 'interact') continue;
    actions[command]();
    // Destructuring took `pulse` off its object, so `call` gives it back its `this`.
    pulse.call(parts.controllers, commandHand.get(command), 0.3, 25);
  }
}
