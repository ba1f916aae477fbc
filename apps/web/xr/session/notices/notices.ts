import type { HeadPose } from '#xr/panels/wearer.ts';
import type { PanelHost } from '#xr/session/routing/hosts.ts';
import { TOAST_PLACEMENT } from '#xr/session/routing/where-panels-open.ts';
import type { ToastPanel } from './toast-panel.ts';

interface Parts {
  panels: Pick<PanelHost, 'open' | 'close'>;
  toast: ToastPanel;
  head(): HeadPose;
}

const SHOWN_MS = 3500;

/** Short news in front of the wearer, who cannot see the flat screen's. The newest replaces all. */
export class Notices {
  readonly #parts: Parts;
  #untilMs = 0;
  #standing: string | null = null;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get text(): string | null {
    return this.#untilMs > 0 ? this.#parts.toast.text : null;
  }

  /** For as long as something is so: it is said again wherever the wearer looks by then. */
  keep(text: string | null): void {
    if (text === this.#standing) return;
    this.#standing = text;
    if (text) this.show(text);
  }

  show(text: string): void {
    if (!text) return;
    const { panels, toast, head } = this.#parts;
    toast.show(text);
    this.#untilMs = performance.now() + SHOWN_MS;
    panels.open(toast.id, head(), TOAST_PLACEMENT);
  }

  /** Every frame. */
  update(): void {
    if (this.#untilMs === 0 || performance.now() < this.#untilMs) return;
    if (this.#standing) {
      this.show(this.#standing);
      return;
    }
    this.#untilMs = 0;
    this.#parts.panels.close(this.#parts.toast.id);
  }
}
