/*
 * Owns the canvas of the signature pad and tracks whether it is empty, filled or refused. New text
 * or a new picture begins with `clear`, which also takes a fresh signal from useLatest. Work that
 * waits for fonts or for decoding checks that signal before it draws, so a slow answer cannot
 * cover newer content. Strokes skip the clearing and add to what is there.
 */
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLatest } from '#core/async/use-latest.ts';
import {
  clearSurface,
  decodePicture,
  drawName,
  drawPicture,
  drawSegment,
  exportPng,
  type Point,
  pointOn,
} from './signature-drawing.ts';
import { loadSignatureFonts } from './signature-font.ts';

/** Begins with `earlier`, a PNG in Base64 that `take` gave. */
export function usePad(earlier?: string) {
  const canvas = useRef<HTMLCanvasElement>(null);
  // The pressed pointer and its last point. A ref, because each move needs the current value and
  // no render.
  const stroke = useRef<{ pointerId: number; at: Point } | null>(null);
  const [content, setContent] = useState<'empty' | 'filled' | 'refused'>('empty');
  const latest = useLatest();
  const surfaceOf = () => canvas.current?.getContext('2d');

  /** A font or a picture that arrives after this is no longer drawn. */
  function clear(): AbortSignal {
    const surface = surfaceOf();
    if (surface) clearSurface(surface);
    setContent('empty');
    return latest.begin();
  }

  const restore = useEffectEvent(async () => {
    if (!earlier) return;
    const signal = clear();
    const answer = await fetch(`data:image/png;base64,${earlier}`);
    const picture = await createImageBitmap(await answer.blob());
    if (signal.aborted) return;
    // Drawn without scaling, since `take` exported it from a canvas of the same size.
    surfaceOf()?.drawImage(picture, 0, 0);
    setContent('filled');
  });
  useEffect(() => void restore(), []);

  async function write(text: string): Promise<void> {
    const signal = clear();
    // A canvas is not repainted when a font arrives later, so the fonts must be loaded before the
    // text is measured and drawn.
    await loadSignatureFonts();
    const surface = surfaceOf();
    if (signal.aborted || !surface || !text.trim()) return;
    drawName(surface, text);
    setContent('filled');
  }

  async function show(file: File): Promise<void> {
    const signal = clear();
    const picture = await decodePicture(file);
    const surface = surfaceOf();
    if (!signal.aborted && surface) {
      if (picture) drawPicture(surface, picture);
      setContent(picture ? 'filled' : 'refused');
    }
    // Frees the bitmap's memory, also when a later action kept it from being drawn.
    picture?.close();
  }

  function take(): string | null {
    const surface = surfaceOf();
    const png = surface ? exportPng(surface) : null;
    if (!png) setContent('refused');
    return png;
  }

  const endStroke = () => {
    stroke.current = null;
  };

  const drawing = {
    onPointerDown(event: PointerEvent) {
      const { currentTarget, pointerId } = event;
      // With the capture, moves still arrive when the pointer leaves the canvas during a stroke.
      currentTarget.setPointerCapture(pointerId);
      // Only the start is noted: a press without a move draws nothing and leaves `content` as it
      // was.
      stroke.current = { pointerId, at: pointOn(currentTarget, event) };
    },
    onPointerMove(event: PointerEvent) {
      const surface = surfaceOf();
      // Skips a pointer that merely hovers, and any pointer other than the one pressed last.
      if (!surface || stroke.current?.pointerId !== event.pointerId) return;
      const at = pointOn(event.currentTarget, event);
      drawSegment(surface, stroke.current.at, at, event.pressure);
      stroke.current.at = at;
      setContent('filled');
    },
    onPointerUp: endStroke,
    onPointerCancel: endStroke,
  };

  return { canvas, content, clear, write, show, take, drawing };
}
