import { pixelsBetween } from '#world/scene/play/pointer.ts';

export type PointerMoment = Pick<PointerEvent, 'clientX' | 'clientY' | 'timeStamp'>;

const CLICK_TRAVEL_PX = 5;
const PAIR = { withinMs: 320, withinPx: 6 };

/** Finds double clicks among presses and releases; the browser's own would count drags too. */
export class DoubleClicks {
  #press: PointerMoment | undefined;
  #lastClick: PointerMoment | undefined;

  press(moment: PointerMoment): void {
    this.#press = moment;
  }

  /** True when this release completes a double click. */
  release(moment: PointerMoment): boolean {
    const press = this.#press;
    const earlier = this.#lastClick;
    this.forget();
    if (!press || pixelsBetween(press, moment) > CLICK_TRAVEL_PX) return false;
    if (earlier && arePair(earlier, moment)) return true;
    this.#lastClick = moment;
    return false;
  }

  forget(): void {
    this.#press = undefined;
    this.#lastClick = undefined;
  }
}

function arePair(first: PointerMoment, second: PointerMoment): boolean {
  return (
    second.timeStamp - first.timeStamp <= PAIR.withinMs &&
    pixelsBetween(first, second) <= PAIR.withinPx
  );
}
