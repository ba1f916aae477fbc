import {
  type ComponentProps,
  createContext,
  type FormEvent,
  type SyntheticEvent,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';

const SendingContext = createContext(false);

/** For the text fields, which screen readers then call read-only. */
export const useIsSending = () => useContext(SendingContext);

const AddRowsContext = createContext<Set<() => void> | null>(null);

/**
 * What stands in a row with an "Add" of its own belongs to the form: sending takes it along. `add`
 * does nothing with an empty row, and shows the `problem` of one that is not complete.
 */
export function useAddRow(add: () => void): void {
  const rows = useContext(AddRowsContext);
  const onSend = useEffectEvent(add);
  useEffect(() => {
    const take = () => onSend();
    rows?.add(take);
    return () => void rows?.delete(take);
  }, [rows]);
}

interface FormProps extends Omit<ComponentProps<'form'>, 'onSubmit'> {
  busy?: boolean | undefined;
  onSend(): void;
}

/**
 * While it is sent, nothing in it changes: that would get lost, or be sent again. Its fields are not
 * disabled, which would lose the focus. What closes it stands in its `footer`, and goes on working.
 */
export function Form({ busy = false, onSend, ...form }: FormProps) {
  const [addRows] = useState(() => new Set<() => void>());
  // Once the rows are in, the values to be sent are those of the next drawing.
  const send = useSteadyCallback(onSend);

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    event.stopPropagation(); // React would carry it on to a form around this one
    if (busy) return;
    flushSync(() => {
      for (const add of addRows) add();
    });
    if (!leadsToProblem(event.currentTarget)) send();
  }

  function refuse(event: SyntheticEvent<HTMLFormElement>, what: string) {
    const { currentTarget: form, target } = event;
    // React also brings what happens in a dialog that was opened from here.
    if (!busy || !(target instanceof Element) || !form.contains(target)) return;
    if (!target.closest(what)) return;
    event.preventDefault();
    event.stopPropagation();
  }
  return (
    <SendingContext value={busy}>
      <AddRowsContext value={addRows}>
        <form
          {...form}
          aria-busy={busy || undefined}
          onSubmit={submit}
          // A field whose change reaches nobody shows what it had before.
          onChangeCapture={(event) => refuse(event, 'input, select, textarea')}
          onClickCapture={(event) => refuse(event, 'button:not(footer *)')}
        />
      </AddRowsContext>
    </SendingContext>
  );
}

/**
 * Also in a form that checks its fields itself, and in one that is saved without being submitted, a
 * field's `problem` holds.
 */
export function leadsToProblem(form: Element): boolean {
  const fields = [...form.querySelectorAll('input')];
  const field = fields.find(({ validity }) => validity.customError);
  return field !== undefined && !field.reportValidity();
}
