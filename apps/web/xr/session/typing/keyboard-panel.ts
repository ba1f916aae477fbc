import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { KeyboardRequest, PanelContext } from '#xr/panels/panel-context.ts';
import type { Keyboard } from '#xr/session/routing/hosts.ts';
import { drawInput } from './draw-input.ts';
import { drawKeys } from './draw-keys.ts';
import type { KeyboardLayout } from './keyboard-layouts.ts';

const USUAL_LENGTH = 500;

/** The only way to type in VR. It serves one request at a time. */
export class XrKeyboardPanel extends XrPanel implements Keyboard {
  readonly id = 'keyboard';
  override readonly width = 1000;
  override readonly height = 760;
  override readonly viewDistance = 0.95;
  override readonly curved = false;
  value = '';
  title = '';
  /** In characters as people count them, not in the 16-bit units of a text. */
  maxLength = USUAL_LENGTH;
  layout: KeyboardLayout = 'en';
  shift = false;
  kind: NonNullable<KeyboardRequest['kind']> = 'text';
  /** Shows a password in clear. */
  reveal = false;
  readonly #unfinished: Map<string, string>;
  #keptAs: string | undefined;
  #resolve: ((text: string | null) => void) | undefined;

  /** `unfinished` may outlast the keyboard: taking the headset off ends it in mid-word. */
  constructor(unfinished = new Map<string, string>()) {
    super();
    this.#unfinished = unfinished;
  }

  get keepsText(): boolean {
    return this.#keptAs !== undefined;
  }

  begin(request: Parameters<Keyboard['begin']>[0]): Promise<string | null> {
    this.finish(false);
    const { title, initial = '', maxLength = USUAL_LENGTH, kind = 'text', language } = request;
    const layout = kind === 'text' ? language : 'en';
    this.#keptAs = request.keptAs;
    const value = this.#unfinished.get(this.#keptAs ?? '') ?? initial;
    Object.assign(this, { value, title, maxLength, kind, layout });
    Object.assign(this, { shift: false, reveal: false, dirty: true });
    return new Promise((resolve) => {
      this.#resolve = resolve;
    });
  }

  /** Answers with the typed text, or with null for whoever leaves it for now. */
  finish(accept: boolean): void {
    const { value } = this;
    const resolve = this.#resolve;
    this.#resolve = undefined;
    if (resolve && this.#keptAs) {
      if (accept || !value) this.#unfinished.delete(this.#keptAs);
      else this.#unfinished.set(this.#keptAs, value);
    }
    this.value = '';
    this.dirty = true;
    resolve?.(accept ? value : null);
  }

  /** For whoever thought better of it. */
  cancel(): void {
    this.value = '';
    this.finish(false);
  }

  override onClose(): void {
    this.finish(false);
  }

  /** As much of the text as there is room for. */
  type(text: string): void {
    for (const character of text) {
      if ([...this.value].length >= this.maxLength) return;
      this.value += this.shift ? character.toUpperCase() : character;
      this.shift = false;
    }
  }

  erase(): void {
    this.value = [...this.value].slice(0, -1).join('');
  }

  override draw(painter: PanelPainter, context: PanelContext): void {
    painter.background();
    drawInput(painter, context, this);
    drawKeys(painter, context, this);
  }
}
