import type { OperatingSystem } from '#desktop/runtime/runtime.ts';

/** Knows whether the page is in a meeting, and keeps the display awake for as long. */
export class MeetingWatch {
  readonly #system: OperatingSystem;
  #letDisplaySleep: (() => void) | null = null;

  constructor(system: OperatingSystem) {
    this.#system = system;
  }

  get isActive(): boolean {
    return this.#letDisplaySleep !== null;
  }

  setActive(isActive: boolean): void {
    if (isActive === this.isActive) return;
    this.#letDisplaySleep?.();
    this.#letDisplaySleep = isActive ? this.#system.keepDisplayAwake() : null;
  }
}
