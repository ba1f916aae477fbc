import { toLatinDigits } from '#rules/reading/typed-digits.ts';

const UNPINNED_NUMBER_INPUT = 'input[type="number"]:not([lang])';
const DIGIT_INPUT_MODES = ['numeric', 'decimal', 'tel'];

/** Browsers draw a number field in the digits of its language, so each is marked as English. */
export function pinNumberInputLang(page: Document = document): void {
  pinWithin(page.documentElement);
  new MutationObserver((changes) => {
    for (const change of changes) {
      const nodes = change.type === 'attributes' ? [change.target] : change.addedNodes;
      for (const node of nodes) pinWithin(node);
    }
  }).observe(page, { childList: true, subtree: true, attributeFilter: ['type'] });
}

function pinWithin(node: Node): void {
  if (!(node instanceof Element)) return;
  if (node.matches(UNPINNED_NUMBER_INPUT)) node.setAttribute('lang', 'en');
  for (const input of node.querySelectorAll(UNPINNED_NUMBER_INPUT)) {
    input.setAttribute('lang', 'en');
  }
}

/** Turns what an Arabic keyboard types into a field for numbers into 0 to 9, before anyone reads it. */
export function normalizeArabicDigits(page: Document = document): void {
  // React watches each element's own setter: a value written through that would count as seen.
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
  if (!setValue) return;

  const normalize = ({ target: input }: Event) => {
    if (!(input instanceof HTMLInputElement)) return;
    if (!DIGIT_INPUT_MODES.includes(input.inputMode)) return;
    const value = toLatinDigits(input.value);
    if (value === input.value) return;
    const caret = input.selectionStart;
    setValue.call(input, value);
    if (caret !== null) input.setSelectionRange(caret, caret);
  };
  page.addEventListener('input', normalize, { capture: true });
}
