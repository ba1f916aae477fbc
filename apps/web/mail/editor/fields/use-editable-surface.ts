import { type ClipboardEvent, useLayoutEffect, useRef } from 'react';
import { sanitizeDisplayHtml } from '#mail/design/cleaning/display-html.ts';
import { normalizeRichText } from '#mail/design/cleaning/rich-text.ts';

interface SurfaceText {
  value: string;
  onChange(value: string): void;
}

/** How a stored text stands in an element, and how it is read out again. */
interface TextForm {
  load(surface: HTMLElement, value: string): void;
  read(surface: HTMLElement): string;
}

const RICH: TextForm = {
  load(surface, value) {
    surface.innerHTML = sanitizeDisplayHtml(value);
  },
  read: (surface) => normalizeRichText(surface.innerHTML),
};

const PLAIN: TextForm = {
  load(surface, value) {
    surface.textContent = value;
  },
  // Browsers end the last line with a break that shows the caret below it.
  read: (surface) => (surface.textContent ?? '').replace(/\n$/, ''),
};

/** For formatted text. What is pasted is reduced to what a text block can hold. */
export function useRichSurface(text: SurfaceText) {
  const { write, ...surface } = useEditableSurface(text, RICH);

  function edit(command: string, value?: string): void {
    surface.ref.current?.focus();
    document.execCommand(command, false, value);
    write();
  }

  function paste(event: ClipboardEvent): void {
    event.preventDefault();
    const html = event.clipboardData.getData('text/html');
    if (html) edit('insertHTML', sanitizeDisplayHtml(normalizeRichText(html)));
    else edit('insertText', event.clipboardData.getData('text/plain'));
  }
  return { ...surface, write, edit, paste };
}

export function usePlainSurface(text: SurfaceText) {
  return useEditableSurface(text, PLAIN);
}

/** Keeps an editable element and a stored text alike. Its own writing never moves the caret. */
function useEditableSurface({ value, onChange }: SurfaceText, { load, read }: TextForm) {
  const ref = useRef<HTMLDivElement & HTMLHeadingElement>(null);
  const known = useRef<{ value: string; shown: string } | null>(null);

  useLayoutEffect(() => {
    const surface = ref.current;
    if (!surface || value === known.current?.value) return;
    load(surface, value);
    known.current = { value, shown: surface.innerHTML };
  }, [value, load]);

  /** A mere click in and out leaves a text alone, styles that writing would drop included. */
  function write(): void {
    const surface = ref.current;
    if (!surface || surface.innerHTML === known.current?.shown) return;
    const written = read(surface);
    known.current = { value: written, shown: surface.innerHTML };
    onChange(written);
  }
  return { ref, write };
}
