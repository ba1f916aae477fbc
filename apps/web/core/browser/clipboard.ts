import { withoutDirections } from '#rules/texts/bidi.ts';

const TYPED_IN = 'input, textarea, [contenteditable]';

/** False when the browser refuses, or offers no clipboard, as on an insecure origin. */
export async function copyToClipboard(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(withoutDirections(text));
    return true;
  } catch {
    return false;
  }
}

/**
 * Names in sentences stand between invisible marks. Copied along, these would make another name of
 * it wherever it is pasted.
 */
export function copyWithoutMarks(page: Document): void {
  page.addEventListener('copy', (event) => {
    const selection = page.getSelection();
    const text = selection?.toString() ?? '';
    const plain = withoutDirections(text);
    const isTyped = event.target instanceof Element && event.target.closest(TYPED_IN);
    if (!selection || plain === text || isTyped || event.defaultPrevented) return;
    const copied = page.createElement('div');
    copied.append(selection.getRangeAt(0).cloneContents());
    event.clipboardData?.setData('text/plain', plain);
    event.clipboardData?.setData('text/html', withoutDirections(copied.innerHTML));
    event.preventDefault();
  });
}

/** A copied picture comes with HTML too, which only names where it lay. */
export function hasWords(html: string): boolean {
  return !!new DOMParser().parseFromString(html, 'text/html').body.textContent.trim();
}

/** Spreadsheets add a picture of the cells. Whoever copied words means these. */
export function copiedFiles(clipboardData: DataTransfer): File[] {
  return hasWords(clipboardData.getData('text/html')) ? [] : [...clipboardData.files];
}

/**
 * A name copied from a chat may bring invisible marks, and one from a spreadsheet a tab. A record's
 * name may hold neither, and nobody would see why it is refused.
 */
export function pasteWithoutMarks(page: Document): void {
  page.addEventListener('paste', (event) => {
    if (!(event.target instanceof HTMLInputElement) || event.defaultPrevented) return;
    const text = event.clipboardData?.getData('text/plain') ?? '';
    const plain = withoutDirections(text).replace(/[\t\v\u2028\u2029]+/g, ' ');
    if (plain === text) return;
    event.preventDefault();
    page.execCommand('insertText', false, plain);
  });
}
