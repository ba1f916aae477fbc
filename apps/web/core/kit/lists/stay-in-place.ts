import { flushSync } from 'react-dom';

/** What `act` shows above the list, such as a bar for ticked rows, moves none from the pointer. */
export function stayInPlace(pressed: Element, act: () => void): void {
  const { top } = pressed.getBoundingClientRect();
  flushSync(act);
  const moved = pressed.getBoundingClientRect().top - top;
  if (moved) scrollerOf(pressed).scrollTop += moved;
}

function scrollerOf(element: Element): Element {
  let scroller = element.parentElement;
  while (scroller && !canScroll(scroller)) scroller = scroller.parentElement;
  return scroller ?? document.documentElement;
}

function canScroll(element: Element): boolean {
  const isHigher = element.scrollHeight > element.clientHeight;
  return isHigher && /auto|scroll/.test(getComputedStyle(element).overflowY);
}
