import { useEffect, useId, useRef } from 'react';
import { createPortal } from 'react-dom';
import { create } from 'zustand';
import { announce } from '#core/browser/announce.ts';
import { usePageKeys } from '#core/browser/use-page-keys.ts';
import { describeApiError, failureMessage } from '#core/errors/errors.tsx';
import { FORM_TEXTS } from '#core/kit/forms/form-texts.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { useNoticeFocus } from '#core/kit/layers/use-notice-focus.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { lookAgainAfter } from '#core/resources/look-again.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import './work-toast.css';

const SHOWN_MS = 5000;
const NOWHERE = { current: null };
const OUTDATED_CODES = ['VERSION_CONFLICT', 'NOT_FOUND'];

export interface WorkToast {
  id: number;
  message: string;
  /** When it rejects, the next toast says why, and offers it again after a lost answer. */
  undo?: () => unknown;
  action?: { label: string; run(): void };
}

/** One slot for the whole page. Of several hosts, as over the office, the first one draws it. */
const useToastSlot = create(() => ({ toast: null as WorkToast | null, hosts: [] as string[] }));
let timer: ReturnType<typeof setTimeout> | undefined;

export function showUndoToast(
  message: string,
  undo?: WorkToast['undo'],
  action?: WorkToast['action'],
): void {
  goSoon();
  useToastSlot.setState({ toast: { id: Date.now(), message, undo, action } });
}

export function showFailureToast(
  failure: unknown,
  reload?: () => void,
  undo?: WorkToast['undo'],
): void {
  lookAgainAfter(failure);
  const { language } = usePreferences.getState();
  const message = failureMessage(failure, language) || describeApiError(failure, language).message;
  showUndoToast(message, undo, reload && reloadOffer(failure, reload));
}

/** A task that a colleague changed or archived refuses every click until it is loaded anew. */
export function reloadOffer(failure: unknown, run: () => void): WorkToast['action'] {
  if (!hasCode(failure, ...OUTDATED_CODES)) return undefined;
  return { label: FORM_TEXTS.text(usePreferences.getState().language, 'reload'), run };
}

function goSoon(): void {
  clearTimeout(timer);
  // What can be undone waits for the network.
  const isWaiting = () => !navigator.onLine && !!useToastSlot.getState().toast?.undo;
  timer = setTimeout(() => (isWaiting() ? goSoon() : dismiss()), SHOWN_MS);
}

function dismiss(): void {
  useToastSlot.setState({ toast: null });
}

export function UndoToastHost() {
  const host = useId();
  const toast = useToastSlot((slot) => (slot.hosts[0] === host ? slot.toast : null));
  useEffect(() => {
    useToastSlot.setState(({ hosts }) => ({ hosts: [...hosts, host] }));
    return () =>
      useToastSlot.setState(({ hosts }) => ({ hosts: hosts.filter((id) => id !== host) }));
  }, [host]);
  return toast && createPortal(<Toast {...toast} />, document.body);
}

function Toast({ message, undo, action }: WorkToast) {
  const { w } = useWorkText();
  const box = useRef<HTMLDivElement>(null);
  useFocusReturn(box);
  // Undo has a key of its own. Any other way on is where the next Tab leads.
  useNoticeFocus(action ? box : NOWHERE);

  async function choose(operation: () => unknown) {
    dismiss();
    try {
      await operation();
      if (operation === undo) announce(w('wkUndone'));
    } catch (failure) {
      const isWorthAnotherTry = operation === undo && !isRefusal(failure);
      showFailureToast(failure, undefined, isWorthAnotherTry ? undo : undefined);
    }
  }

  // The toast lies at the end of the document, and is gone before Tab gets there.
  usePageKeys(
    (event) => {
      const isZ = event.key === 'z' || event.code === 'KeyZ';
      if (!undo || !isZ || event.shiftKey || !(event.ctrlKey || event.metaKey)) return;
      event.preventDefault();
      void choose(undo);
    },
    undefined,
    { first: true },
  );

  return (
    <div
      ref={box}
      className="wk-toast vk-app"
      role="status"
      aria-live="polite"
      tabIndex={-1}
      onFocus={() => clearTimeout(timer)}
      onBlur={goSoon}
    >
      <span>{message}</span>
      {action && (
        <button type="button" onClick={() => choose(action.run)}>
          {action.label}
        </button>
      )}
      {undo && (
        <button type="button" aria-keyshortcuts="Control+Z" onClick={() => choose(undo)}>
          {w('wkUndo')}
        </button>
      )}
    </div>
  );
}
