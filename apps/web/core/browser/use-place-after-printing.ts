import { useEffect } from 'react';

/** Nothing scrolls on paper, so the browser forgets how far it was scrolled on the screen. */
export function usePlaceAfterPrinting(): void {
  useEffect(() => {
    let places: [Element, number][] = [];
    const remember = () => {
      const scrolled = [...document.querySelectorAll('*')].filter(({ scrollTop }) => scrollTop > 0);
      places = scrolled.map((element) => [element, element.scrollTop]);
    };
    // Once all is as high again as it was.
    const giveBack = () =>
      requestAnimationFrame(() => {
        for (const [element, top] of places) element.scrollTop = top;
        places = [];
      });
    window.addEventListener('beforeprint', remember);
    window.addEventListener('afterprint', giveBack);
    return () => {
      window.removeEventListener('beforeprint', remember);
      window.removeEventListener('afterprint', giveBack);
    };
  }, []);
}
