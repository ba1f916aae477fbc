/*
 * Draws one field as a button on its page and turns keys and pointer gestures into edits of that
 * field. The parent holds the fields; the box computes a new position or size through withBox and
 * hands it to the shared editing object, whose next list comes back as props. An arrow key makes a
 * finished change with its own undo step. A pointer gesture sends many drag steps and is
 * remembered once, when the pointer is lifted or cancelled.
 */
import { type KeyboardEvent, type PointerEvent, useEffect, useRef } from 'react';
import type { SignField } from '#contracts/sign/sign.ts';
import { announce } from '#core/browser/announce.ts';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { fieldBoxStyle } from '#sign/pdf/pdf-sheet.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { withBox } from './field-rules.ts';
import type { FieldEditing } from './use-field-editing.ts';

/**
 * Fractions of the page, like the field's own measures: a plain arrow moves by 0.5 percent of it,
 * one with Shift by 2 percent.
 */
const KEY_STEP = { plain: 0.005, shifted: 0.02 };
const ARROWS: Record<string, [right: number, down: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

interface Gesture {
  resizes: boolean;
  /** As fractions of the page, so that scrolling meanwhile does no harm. */
  start: { x: number; y: number };
  field: SignField;
  /**
   * The whole list as it was at the press. It is what the gesture's single undo step leads back
   * to.
   */
  fields: SignField[];
}

interface FieldBoxProps {
  field: SignField;
  recipientName: string;
  editing: FieldEditing;
}

export function FieldBox({ field, recipientName, editing }: FieldBoxProps) {
  const { s } = useSignText();
  const box = useRef<HTMLButtonElement>(null);
  const gestures = useGestures(field, editing);
  const kind = s(`ft_${field.type}`);

  const isSelected = editing.selected?.id === field.id;

  // A field that was just placed takes the keyboard.
  useEffect(() => {
    // Depends on the selection alone, so that a change to a selected field does not pull the focus
    // back from an input beside the page.
    if (isSelected) box.current?.focus();
  }, [isSelected]);

  function onKeyDown(event: KeyboardEvent) {
    const arrow = ARROWS[event.key];
    const step = event.shiftKey ? KEY_STEP.shifted : KEY_STEP.plain;
    if (arrow) {
      // withBox stops the move at the page's edge, so the place announced below is the one
      // reached, not the one asked for: 0.5 with Shift and ArrowRight becomes 0.52 and is read as
      // 52.
      const moved = withBox(field, {
        x: field.x + arrow[0] * step,
        y: field.y + arrow[1] * step,
      });
      editing.change(moved);
      const [x, y] = [moved.x, moved.y].map((part) => Math.round(part * 100));
      announce(s('fieldPlace', { x, y }));
    } else if (event.key === 'Delete' || event.key === 'Backspace') {
      // Held a moment too long, it must not go on to the neighbours.
      if (!event.repeat) editing.remove(field);
    } else if (event.key === 'Escape' && editing.selected) editing.select(null);
    else return;
    // Reached by the handled keys alone. The others have returned above, so that Tab, for one,
    // keeps its normal effect.
    event.preventDefault();
  }

  return (
    <button
      ref={box}
      type="button"
      className="sign-field-box"
      style={{ ...fieldBoxStyle(field), '--recipient': avatarColor(field.recipientId) }}
      aria-label={`${kind} · ${recipientName}`}
      aria-pressed={isSelected}
      onFocus={() => editing.select(field.id)}
      onKeyDown={onKeyDown}
      {...gestures}
    >
      <span dir="auto">
        {field.label || kind}
        {field.required && ' *'}
      </span>
      <i data-handle />
    </button>
  );
}

/** Where the pointer is on the page that holds the event's element. */
export function pointOnPage(event: { currentTarget: Element; clientX: number; clientY: number }) {
  // The parent element is taken as the page. Dividing by its size on the screen makes the result
  // independent of zoom: with the page's left edge at 100 and a width of 600, a pointer at 400
  // gives 0.5.
  const page = (event.currentTarget.parentElement ?? event.currentTarget).getBoundingClientRect();
  return {
    x: (event.clientX - page.left) / page.width,
    y: (event.clientY - page.top) / page.height,
  };
}

function useGestures(field: SignField, editing: FieldEditing) {
  const gesture = useRef<Gesture | null>(null);

  function end() {
    if (gesture.current) editing.remember(gesture.current.fields);
    gesture.current = null;
  }

  return {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0 || !event.isPrimary) return;
      const resizes = event.target instanceof Element && event.target.matches('[data-handle]');
      gesture.current = { resizes, start: pointOnPage(event), field, fields: editing.fields };
      // With the pointer captured, moves and the release still arrive here when it leaves the box,
      // which is small and may lag behind at an edge.
      event.currentTarget.setPointerCapture(event.pointerId);
      editing.select(field.id);
    },
    onPointerMove(event: PointerEvent) {
      if (!gesture.current || !event.isPrimary) return;
      // Every step starts from the field as it was at the press, not from the last step, so
      // clamping does not add up. A box at 0.7 with width 0.2, pulled by 0.3, stops at 0.8; pulled
      // back to 0.05, it stands at 0.75.
      const { resizes, start, field: was } = gesture.current;
      const now = pointOnPage(event);
      const [dx, dy] = [now.x - start.x, now.y - start.y];
      const wanted = resizes
        ? { width: was.width + dx, height: was.height + dy }
        : { x: was.x + dx, y: was.y + dy };
      editing.drag(withBox(was, wanted));
    },
    onPointerUp: end,
    onPointerCancel: end,
  };
}
