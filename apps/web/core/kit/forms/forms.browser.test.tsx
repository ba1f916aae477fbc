/*
 * Draws form controls and hooks in a real browser, works them by keyboard and pointer, and checks
 * both what is shown and what the callbacks receive. Small components defined within the tests
 * hold the state, so a value makes the whole way from the key to `onChange` and back into the
 * field. For `useVersionedForm`, `openHall` plays a service that a colleague writes to as well,
 * while `openLoaded` lets a test decide when a newer record arrives. Where a mock takes
 * `onChange`, the value stays as it was drawn, and each expected call starts again from that
 * value.
 */
import { useState } from 'react';
import { MemoryRouter, useLocation, useNavigate } from 'react-router';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import { Field } from '#core/kit/page/field.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';
import { CheckField } from './check-field.tsx';
import { CheckList } from './check-list.tsx';
import { ConfirmDialog, ReasonDialog } from './confirm-dialog.tsx';
import { CheckGroup } from './field-groups.tsx';
import { Form, useAddRow } from './form.tsx';
import { MemberCheckList } from './member-pickers.tsx';
import { NumberInput } from './number-input.tsx';
import { RecordSelect } from './record-select.tsx';
import { TextInput } from './text-inputs.tsx';
import { useKeepingQuestion } from './use-keeping-question.ts';
import { useKeptFocus } from './use-kept-focus.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';
import { useVersionedForm } from './use-versioned-form.ts';
import '#core/kit/styles/base.css';

/**
 * A locator looks anew each time it is used, so it also finds the field after a redraw. It expects
 * a single text box on the page, and a test that draws two needs a locator of its own.
 */
const field = () => page.getByRole('textbox');
/**
 * `dispatchEvent` gives false once a listener has called `preventDefault`, which is how a page
 * asks before it is closed. Without `cancelable` that call would have no effect, and the answer
 * would be true every time.
 */
const mayClose = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));

// `value` is what the parent holds while the field still has the focus, `left` what the field
// shows after it. "999" is cut to the maximum of 200 at once for the parent, but on screen only
// when the field is left. With `decimal`, a comma is the decimal sign, so "12,500" is 12.5 and not
// twelve thousand five hundred.
test.each([
  { typed: '15', value: 15, left: '15' },
  { typed: '999', value: 200, left: '200' },
  { typed: '12.05', decimal: true, value: 12.05, left: '12.05' },
  { typed: '12,5', decimal: true, value: 12.5, left: '12.5' },
  { typed: '12,500', decimal: true, value: 12.5, left: '12.5' },
])('a number field keeps "$typed" until it is left', async ({ typed, decimal, value, left }) => {
  const changed = vi.fn();
  function Seats() {
    const [seats, setSeats] = useState<number | null>(null);
    // Called on each drawing, so its last call tells what the parent holds by now, including the
    // `null` it starts with.
    changed(seats);
    return <NumberInput min={10} max={200} decimal={decimal} value={seats} onChange={setSeats} />;
  }
  await render(<Seats />);
  await userEvent.type(field(), typed);
  // The text has to be untouched so far: rewriting it during typing would move the caret and spoil
  // numbers that are half typed.
  await expect.element(field()).toHaveValue(typed);
  expect(changed).toHaveBeenLastCalledWith(value);
  field().element().blur();
  await expect.element(field()).toHaveValue(left);
});

test('a field that could not hold all that was pasted says so, until it is shortened', async () => {
  // "No parkin" has 9 characters. The car counts as two UTF-16 units, which would make 11 where 10
  // are allowed, so the text stays at 9 and the field has to say that something is missing.
  function Rule() {
    // The emoji would need two of its ten characters, and is left out.
    const [text, setText] = useState('No parkin');
    return (
      <Field label="Rule">
        <TextInput maxLength={10} value={text} onChange={setText} />
      </Field>
    );
  }
  await render(<Rule />);
  await userEvent.click(field());
  // Events made by a script insert nothing by themselves. The first carries the text that was to
  // be pasted, the second reports an insertion from a paste, in the order a browser sends them.
  const clipboardData = new DataTransfer();
  clipboardData.setData('text', 'No parkin🚗');
  const pasting = new ClipboardEvent('paste', { clipboardData, bubbles: true });
  field().element().dispatchEvent(pasting);
  const inserted = new InputEvent('input', { inputType: 'insertFromPaste', bubbles: true });
  field().element().dispatchEvent(inserted);
  await expect.element(page.getByRole('alert')).toHaveTextContent('holds 10 characters');
  // Leaves 8 characters. Shortening the text is what takes the message away.
  await userEvent.keyboard('{Backspace}');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

// The parent keeps its 20: text that is no number must reach it neither as 50 nor as `null`.
test('a size of "50 %" is marked, and changes nothing', async () => {
  const onChange = vi.fn();
  await render(<NumberInput percent="never" value={20} onChange={onChange} />);
  await field().fill('50 %');
  field().element().blur();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Enter a whole number');
  expect(onChange).not.toHaveBeenCalled();
});

// With `noValidate` the browser sends the submit event without looking at the fields, so the
// problem has to be found in code, as `leadsToProblem` does for `Form`. Both ways must end alike.
test.each([false, true])(
  'a form keeps "12.5 chairs" and is not sent; its own checks: %s',
  async (noValidate) => {
    // The parent still holds 20 while the field shows "12.5 chairs". A form sent at that moment
    // would confirm 20, a number the user no longer sees.
    const onConfirm = vi.fn();
    function Order() {
      const [chairs, setChairs] = useState<number | null>(20);
      return (
        <ConfirmDialog
          title="Order"
          noValidate={noValidate}
          onConfirm={() => onConfirm(chairs)}
          onClose={vi.fn()}
        >
          <NumberInput value={chairs} onChange={setChairs} />
        </ConfirmDialog>
      );
    }
    await render(<Order />);
    await field().fill('12.5 chairs');
    await page.getByText('Confirm').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent('Enter a whole number');
    await expect.element(field()).toHaveValue('12.5 chairs');
    await expect.element(field()).toHaveFocus();
    // Without `decimal` the comma groups thousands, so this is 1250. The single call expected
    // below also proves that the first press on "Confirm" sent nothing.
    await field().fill('1,250');
    await userEvent.keyboard('{Enter}');
    expect(onConfirm.mock.calls).toEqual([[1250]]);
  },
);

// By the browser's own rule for email fields, an address without a dot in its domain is valid. The
// first row holds because `TextInput` asks for more.
test.each([
  ['name@company', false],
  ['name@company.com', true],
])('an email field takes %s: %s', async (address, isValid) => {
  await render(<TextInput type="email" value={address} onChange={vi.fn()} />);
  expect(field().element().matches(':valid')).toBe(isValid);
});

// React passes events up the component tree, even out of a dialog drawn elsewhere in the page. A
// submit that is not stopped would therefore reach the form around the dialog.
test('a reason is needed, arrives trimmed, and does not send the form around the dialog', async () => {
  const [onConfirm, onSubmit] = [vi.fn(), vi.fn()];
  await render(
    <form onSubmit={onSubmit}>
      <ReasonDialog title="Void" onConfirm={onConfirm} onClose={vi.fn()} />
    </form>,
  );
  // Nothing is clicked first, so the field for the reason must have the focus as soon as the
  // dialog opens. Trimmed, this is "no", two characters and too short. With the next keys it
  // becomes "no need", which is enough.
  await userEvent.keyboard('  no ');
  await expect.element(page.getByText('Confirm')).toBeDisabled();
  await userEvent.keyboard('need ');
  await page.getByText('Confirm').click();
  expect([onConfirm.mock.calls, onSubmit.mock.calls]).toEqual([[['no need']], []]);
});

// The second Enter lands on the same button, since the focus must not move when `busy` begins. One
// call in all shows that it was turned down.
test('a dialog at work takes no second answer, and leaves the focus on its button', async () => {
  const handlers = { onConfirm: vi.fn(), onClose: vi.fn() };
  const { rerender } = await render(<ConfirmDialog title="Archive" {...handlers} />);
  const confirm = page.getByRole('button', { name: 'Confirm' });
  confirm.element().focus();
  await userEvent.keyboard('{Enter}');
  await rerender(<ConfirmDialog title="Archive" {...handlers} busy />);
  await userEvent.keyboard('{Enter}');
  expect(handlers.onConfirm).toHaveBeenCalledOnce();
  await expect.element(confirm).toHaveFocus();
});

test('a dialog that is being sent takes no change, keeps the focus, and goes on if that failed', async () => {
  const onClose = vi.fn();
  const options = ['gold', 'silver'].map((value) => ({ value, label: value }));
  // Holds one control of each kind that could change the values: a text field, a select, a
  // checkbox, and a button that sets the text from code.
  function Deal({ busy = false }) {
    const [name, setName] = useState('Lamps');
    const [kind, setKind] = useState('gold');
    const [isLate, setLate] = useState(false);
    return (
      <ConfirmDialog title="Deal" {...{ busy, onClose }} onConfirm={vi.fn()}>
        <TextInput value={name} onChange={setName} />
        <Select<string> options={options} value={kind} onChange={setKind} />
        <CheckField label="Late" checked={isLate} onChange={setLate} />
        <button type="button" onClick={() => setName('Chairs')}>
          Suggest
        </button>
      </ConfirmDialog>
    );
  }
  const { rerender } = await render(<Deal busy />);
  // The order matters. "Suggest" replaces the name before the "!" is typed, which gives "Chairs!"
  // when changes are taken. The text field comes last, so it has the focus when `expectValues`
  // looks.
  async function changeAll() {
    await page.getByRole('combobox').selectOptions('silver');
    await page.getByText('Late').click();
    await page.getByText('Suggest').click();
    await field().click();
    await userEvent.keyboard('{End}!');
  }
  async function expectValues(name: string, kind: string, isLate: boolean) {
    await expect.element(field()).toHaveValue(name);
    await expect.element(field()).toHaveFocus();
    await expect.element(page.getByRole('combobox')).toHaveValue(kind);
    // Looks for a checkbox in just this state, so `null` means that it is in the other one.
    expect(page.getByRole('checkbox', { checked: isLate }).query()).not.toBeNull();
  }
  await changeAll();
  await expectValues('Lamps', 'gold', false);
  // Sending has ended without success. Nothing that was tried meanwhile may be made up for now,
  // and the same steps must work again.
  await rerender(<Deal />);
  await expectValues('Lamps', 'gold', false);
  await changeAll();
  await expectValues('Chairs!', 'silver', true);
  // Cancelling goes on working during a send, or a request that hangs would hold the user in the
  // dialog.
  await rerender(<Deal busy />);
  await page.getByText('Cancel').click();
  expect(onClose).toHaveBeenCalledOnce();
});

test('what failed comes into sight below a long form, and the focus on its button leaves it there', async () => {
  // The ref is a new function on each drawing, so React calls it again each time, with `null` for
  // the old one, hence the `?.`. The button stands 3000 pixels further down: giving it back the
  // focus in the ordinary way would scroll the message out of sight.
  const Long = ({ busy = false }) => (
    <fieldset disabled={busy} {...useKeptFocus(busy)}>
      {!busy && <p ref={(line) => line?.scrollIntoView()}>Offline</p>}
      <button type="button" style={{ marginBlockStart: 3000 }}>
        Send
      </button>
    </fieldset>
  );
  const { rerender } = await render(<Long />);
  const send = page.getByRole('button', { name: 'Send' });
  send.element().focus();
  // A disabled fieldset disables its button too, which cannot keep the keyboard meanwhile.
  // `useKeptFocus` has to bring the focus back once `busy` ends.
  await rerender(<Long busy />);
  await rerender(<Long />);
  await expect.element(send).toHaveFocus();
  await expect.element(page.getByText('Offline')).toBeInViewport();

  // The second half asks the same of a dialog: its error has to come into view although 3000
  // pixels of content stand in the way.
  const error = { message: 'Not saved' };
  await rerender(
    <ConfirmDialog title="New" error={error} onConfirm={vi.fn()} onClose={vi.fn()}>
      <div style={{ height: 3000 }} />
    </ConfirmDialog>,
  );
  await expect.element(page.getByRole('alert')).toBeInViewport();
});

/**
 * Two fields are enough to tell a change to the same field from a change to another one.
 */
interface Hall {
  name: string;
  seats: number;
}

/** A form over a record that a colleague saves too, and whose answers can be lost. */
async function openHall({ hasVersion = true } = {}) {
  // What is stored on the far side. The form sees nothing of it until `reload` copies it into the
  // state of the hook.
  const service = { hall: { name: 'Hall', seats: 10 }, version: 1, losesAnswers: false };
  // Puts a new object in place instead of changing the old one, so a hall that was loaded earlier
  // keeps its former values. Each write raises the version by one.
  const colleague = (change: Partial<Hall>) => {
    service.hall = { ...service.hall, ...change };
    service.version += 1;
  };
  // An undefined version falls back to the current one, so this service never refuses a save that
  // names none. The form must then notice by itself what a colleague has changed.
  async function save(hall: Hall, version = service.version) {
    if (version !== service.version) throw new ApiError('VERSION_CONFLICT', '', 409);
    // Writes first and fails afterwards: with `losesAnswers` the hall is stored and the version
    // raised, yet the caller gets an error, as when the connection breaks on the way back.
    colleague(hall);
    if (service.losesAnswers) throw new TypeError('The answer was lost');
  }
  const { result, act } = await renderHook(() => {
    // The spread copies hall and version at this moment. Were the service object itself the state,
    // a colleague's change would show without any load.
    const [{ hall, version }, load] = useState({ ...service });
    return useVersionedForm<Hall, Promise<void>, number | undefined>({
      values: hall,
      version: hasVersion ? version : undefined,
      loaded: hall,
      save,
      // A fresh copy of the hall makes `loaded` a different object after each reload, even when
      // nothing in it has changed.
      reload: () => load({ ...service, hall: { ...service.hall } }),
    });
  });
  // Read anew at each call, because every drawing replaces `result.current`. A form kept in a
  // variable would show old values.
  const form = () => result.current;
  return {
    service,
    colleague,
    form,
    change: (change: Partial<Hall>) => act(() => form().change(change)),
    /** After a conflict, looks at the colleague’s, and then insists. */
    async putBackOver(theirs: Hall) {
      // Reloading shows the colleague's values, yet the form stays dirty, since one's own are only
      // set aside. Putting them back is the user's decision to overwrite what was just seen.
      await act(() => form().reload());
      expect(form()).toMatchObject({ values: theirs, isDirty: true });
      await act(() => form().aside?.putBack());
    },
    /** Not within `act`, which would draw the loaded record only at the end. */
    async save() {
      // Waits for `busy` to end as well, as the answer can arrive before the drawing that shows
      // it.
      const answer = await form().save();
      await expect.poll(() => form().busy).toBe(false);
      return answer;
    },
  };
}

test.each([{ hasVersion: true }, { hasVersion: false }])(
  'only what a colleague has changed too is a conflict, and nobody loses anything: $hasVersion',
  async ({ hasVersion }) => {
    const { service, colleague, form, change, putBackOver, save } = await openHall({ hasVersion });
    expect(mayClose()).toBe(true);
    await change({ name: 'Atrium' });
    expect(mayClose()).toBe(false);
    // The service is now at version 2 with 24 seats, the form at version 1 with 10. Only the name
    // was edited here, so both changes fit together, and the save must not write the old 10 back.
    colleague({ seats: 24 });
    await save();
    expect(service.hall).toEqual({ name: 'Atrium', seats: 24 });
    expect([form().isSaved, form().hasConflict, mayClose()]).toEqual([true, false, true]);

    await change({ name: 'Patio' });
    // Both sides have now changed "Atrium", to "Patio" and to "Foyer". The form keeps its own
    // name, the service the colleague's, and neither is overwritten.
    colleague({ name: 'Foyer' });
    await save();
    expect([form().hasConflict, form().values.name, service.hall.name]).toEqual([
      true,
      'Patio',
      'Foyer',
    ]);
    await putBackOver({ name: 'Foyer', seats: 24 });
    // Insisting holds against "Foyer", which the user has seen. "Arcade" is news, so the next save
    // has to stop again.
    colleague({ name: 'Arcade' });
    await save();
    expect([form().hasConflict, service.hall.name]).toEqual([true, 'Arcade']);
    await putBackOver({ name: 'Arcade', seats: 24 });
    // Not awaited yet, so that the seats are typed while the save is under way. They must stay in
    // the form whatever the answer is, and the save after it brings the 30 to the service.
    const saving = save();
    await change({ seats: 30 });
    expect(await saving).toBe(hasVersion ? undefined : true);
    expect(service.hall.name).toBe('Patio');
    expect(form().values).toEqual({ name: 'Patio', seats: 30 });
    await save();
    expect(service.hall.seats).toBe(30);
  },
);

// "Patio" collides with "Foyer" and is set aside on reload, while the 30 seats stay in the form
// because nobody else touched them.
test('what lies aside outlasts a save, unless something else was typed in its place', async () => {
  const { service, colleague, form, change, save } = await openHall();
  await change({ name: 'Patio', seats: 30 });
  colleague({ name: 'Foyer' });
  await save();
  await form().reload();
  await expect.poll(() => form().values).toEqual({ name: 'Foyer', seats: 30 });
  // The save succeeds and stores 30 seats, but answers `undefined` as "Patio" still lies aside.
  // This is also why the form is saved and dirty at once.
  expect(await save()).toBeUndefined();
  expect(service.hall).toEqual({ name: 'Foyer', seats: 30 });
  await expect.poll(form).toMatchObject({ isSaved: true, isDirty: true, aside: {} });
  // A new name takes the place of the one set aside. With nothing left over, the save answers
  // `true` and `aside` is gone.
  await change({ name: 'Foyer and patio' });
  expect(await save()).toBe(true);
  expect(service.hall.name).toBe('Foyer and patio');
  await expect.poll(() => form().aside).toBeUndefined();
});

test('what a colleague puts back stays, though its former version returns with it', async () => {
  const { service, change, save } = await openHall();
  // Keeps the first hall and its version for later. That works because `colleague` replaces the
  // object and does not change it.
  const { hall, version } = service;
  await change({ name: 'Atrium' });
  await save();
  // The service is back at "Hall" with version 1, the very state the form started from, although
  // the form has saved "Atrium" since. Saving the seats must leave "Hall" alone and not bring
  // "Atrium" back.
  Object.assign(service, { hall, version });
  await change({ seats: 24 });
  await save();
  expect(service.hall).toEqual({ ...hall, seats: 24 });
});

type SaveName = (hall: Pick<Hall, 'name'>, version: number) => Promise<void>;

/** A form over what `rerender` says was loaded. */
function openLoaded(name: string, version: number, save: SaveName) {
  // `reload` is an empty mock, so a newer record arrives through `rerender` alone. `keptAs` is the
  // same for every form opened here, which lets a second one find what the first has left.
  return renderHook(
    (now = { name, version }) =>
      useVersionedForm({
        values: { name: now.name },
        version: now.version,
        keptAs: 'hall',
        save,
        reload: vi.fn(),
      }),
    { initialProps: { name, version } },
  );
}

test('a colleague’s change that is loaded during a save is not waited for again', async () => {
  // The first try, with version 1, brings in version 2 by itself and then reports the conflict. As
  // `reload` loads nothing, a form that waited for another load would not get to its second try.
  // `rerender` is assigned below, before any save runs.
  const save = vi.fn<SaveName>(async (_, version) => {
    if (version === 2) return;
    await rerender({ name: 'Hall', version: 2 });
    throw new ApiError('VERSION_CONFLICT', '', 409);
  });
  const { result, act, rerender } = await openLoaded('Hall', 1, save);
  await act(() => result.current.change({ name: 'Atrium' }));
  await result.current.save();
  expect(save).toHaveBeenLastCalledWith({ name: 'Atrium' }, 2);
});

// The second form is given "Hall" at version 1 once more, the state from before the first one's
// save. It has to show "Atrium" all the same, but not claim that this was saved in it.
test('a form that is opened again before its save was loaded shows that, and takes it for no colleague’s', async () => {
  const save = vi.fn<SaveName>(async () => {});
  const open = (name: string, version: number) => openLoaded(name, version, save);
  const first = await open('Hall', 1);
  await first.act(() => first.result.current.change({ name: 'Atrium' }));
  await first.result.current.save();
  await first.unmount();
  const { result, act, rerender } = await open('Hall', 1);
  expect(result.current).toMatchObject({ values: { name: 'Atrium' }, isSaved: false });
  await act(() => result.current.change({ name: 'Patio' }));
  // Version 2 holds the name that the first form sent itself. It counts as the new starting point,
  // so "Patio" goes out with version 2 and without a conflict.
  await rerender({ name: 'Atrium', version: 2 });
  await result.current.save();
  expect(save).toHaveBeenLastCalledWith({ name: 'Patio' }, 2);
});

// The service holds "Atrium" at version 2, while the form knows of version 1 and an error. On the
// next save the versions differ, but the name found there is the one the form has sent, so there
// is nothing to ask.
test('a save whose answer was lost is not taken for a colleague’s', async () => {
  const { service, form, change, save } = await openHall();
  await change({ name: 'Atrium' });
  service.losesAnswers = true;
  await save();
  expect(form()).toMatchObject({ isSaved: false, hasConflict: false });
  service.losesAnswers = false;
  await change({ name: 'Atrium East' });
  await save();
  expect([form().hasConflict, service.hall.name]).toEqual([false, 'Atrium East']);
});

// The first load fills the page, and the one before the save fails. The save has to go ahead with
// what was typed, or a form without a version could not be saved while loading is down.
test('without a version, a save looks for the newest first, and waits for no load that has failed', async () => {
  const save = vi.fn(async () => {});
  const load = vi.fn(async () => ({ name: 'Hall' }));
  function HallForm({ hall, reload }: { hall: { name: string }; reload(): void }) {
    const version: number | undefined = undefined;
    const form = useVersionedForm({ values: hall, version, loaded: hall, save, reload });
    return (
      <Form onSend={form.save}>
        <TextInput {...form.field('name')} />
      </Form>
    );
  }
  function HallPage() {
    const hall = useResource(load, []);
    return (
      <ResourceView resource={hall} keep>
        {(loaded) => <HallForm hall={loaded} reload={hall.reload} />}
      </ResourceView>
    );
  }
  await render(<HallPage />);
  await field().fill('Atrium');
  load.mockRejectedValue(new ApiError('INTERNAL', '', 500));
  await userEvent.keyboard('{Enter}');
  // Polled, because the save comes only after the load has failed. The `undefined` is the missing
  // version, passed on as it is.
  await expect.poll(() => save.mock.calls).toEqual([[{ name: 'Atrium' }, undefined]]);
});

test('filters follow typing and the address, and leave other parameters alone', async () => {
  // Sets two filters within one event. The second call has to build on the first, or `state` would
  // fall back to "done" from the address.
  function List() {
    const [{ q }, setFilters] = useAddressFilters({ q: '', state: 'open' });
    const navigate = useNavigate();
    return (
      <>
        <TextInput
          value={q}
          onChange={(text) => {
            setFilters({ state: 'open' });
            setFilters({ q: text });
          }}
        />
        <button type="button" onClick={() => navigate('?q=linked')}>
          {useLocation().search}
        </button>
      </>
    );
  }
  await render(
    <MemoryRouter initialEntries={['/?task=7&state=done']}>
      <List />
    </MemoryRouter>,
  );
  // Types "a" and "d", steps back between them, then types "b" and "c". Should the caret jump to
  // the end after "b", the result would be "abdc". In the address `task` stays, and `state` is
  // gone because "open" is its default.
  await userEvent.type(field(), 'ad{ArrowLeft}bc');
  await page.getByText('?task=7&q=abcd', { exact: true }).click();
  await expect.element(field()).toHaveValue('linked');
});

// Fewer than 200 of the 250 entries are drawn at first. Each poll scrolls to the end again, as the
// list may grow with every step.
test('the end of a long list is reached by scrolling, and by the filter', async () => {
  const onChange = vi.fn();
  const options = Array.from({ length: 250 }, (_, n) => ({ value: `${n}`, label: `Member ${n}` }));
  await render(<CheckList label="Hosts" options={options} value={[]} onChange={onChange} />);
  const list = page.getByRole('list').element();
  expect(list.childElementCount).toBeLessThan(200);
  await expect
    .poll(() => {
      list.scrollTo(0, list.scrollHeight);
      return list.lastElementChild?.textContent;
    })
    .toBe('Member 249');
  await page.getByRole('searchbox').fill('248');
  await page.getByText('Member 248').click();
  expect(onChange).toHaveBeenCalledWith(['248']);
});

// A missing record makes the select invalid only where one is required. While `options` is
// undefined nothing is known yet, so even a required field is not blamed.
test.each([
  { is: 'gone', options: [], shown: 'No longer available', isValid: true },
  { is: 'not known yet', options: undefined, required: true, shown: '…', isValid: true },
  { is: 'gone where one is needed', options: [], required: true, shown: 'No longer available' },
  {
    is: 'known by name',
    options: [],
    own: { id: 'sales', name: 'Sales' },
    shown: 'Sales',
    isValid: true,
  },
])(
  'a chosen record that is $is shows as "$shown"',
  async ({ shown, isValid = false, ...select }) => {
    const onChange = vi.fn();
    const choice = { label: 'Queue', value: 'sales', onChange };
    const { rerender } = await render(<RecordSelect {...choice} {...select} />);
    const queue = page.getByRole('combobox', { name: 'Queue' });
    await expect.element(queue).toHaveDisplayValue(shown);
    expect((queue.element() as HTMLSelectElement).checkValidity()).toBe(isValid);
    // Drops `required` and `own` and offers another record. Picking the placeholder reports
    // `null`, not an empty text.
    await rerender(<RecordSelect {...choice} options={[{ id: 'help', name: 'Help' }]} />);
    await queue.selectOptions('Help');
    await queue.selectOptions('Choose…');
    expect(onChange.mock.calls).toEqual([['help'], [null]]);
  },
);

// "Tue" is the only one ticked, so its box is disabled. Ticking "Mon" gives Mon before Tue,
// although Tue was there first. "holidays" belongs to no option and is kept, behind those that do.
test('a group that needs one keeps its last, and gives what is ticked in the order of its options', async () => {
  const onChange = vi.fn();
  const options = ['Mon', 'Tue'].map((value) => ({ value, label: value }));
  const group = { label: 'Days', options, onChange, needsOne: true };
  const { rerender } = await render(<CheckGroup {...group} value={['Tue']} />);
  await expect.element(page.getByRole('checkbox', { name: 'Tue' })).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Mon' }).click();
  expect(onChange).toHaveBeenLastCalledWith(['Mon', 'Tue']);
  await rerender(<CheckGroup {...group} value={['Mon', 'Tue']} />);
  await page.getByRole('checkbox', { name: 'Tue' }).click();
  expect(onChange).toHaveBeenLastCalledWith(['Mon']);
  await rerender(<CheckGroup {...group} value={['holidays', 'Mon']} />);
  await page.getByRole('checkbox', { name: 'Tue' }).click();
  expect(onChange).toHaveBeenLastCalledWith(['Mon', 'Tue', 'holidays']);
});

test('what was chosen and is offered no more keeps its name, and can be taken off', async () => {
  const onChange = vi.fn();
  // Draws both controls with the given names on offer and "Lena" chosen throughout. The second
  // drawing leaves her out of the options, yet she must stay visible, and her box must still
  // untick.
  const drawn = (...names: string[]) => {
    const options = names.map((name) => ({ value: name, label: name }));
    return (
      <>
        <Select<string> label="Host" placeholder="–" value="Lena" {...{ options, onChange }} />
        <CheckList label="Guests" value={['Lena']} {...{ options, onChange }} />
      </>
    );
  };
  const { rerender } = await render(drawn('Lena', 'Karim'));
  await rerender(drawn('Karim'));
  await expect
    .element(page.getByLabelText('Host'))
    .toHaveDisplayValue('Lena — No longer available');
  await page.getByRole('checkbox', { name: 'Lena' }).click();
  expect(onChange).toHaveBeenLastCalledWith([]);
});

test('active members are offered, and one who left can still be taken off', async () => {
  const members = [
    { userId: 'lena', name: 'Lena', status: 'active' },
    { userId: 'karim', name: 'Karim', status: 'invited' },
  ];
  // Answers every request with these members, so no server is needed. The spy sits on the shared
  // `productApi`, so it is taken off even when the test fails.
  const request = vi.spyOn(productApi.http, 'request').mockResolvedValue({ members });
  onTestFinished(() => request.mockRestore());
  const membership = memberOf();
  const place = { surface: 'shell', area: 'work', go() {}, openWorld() {} } as const;
  const onChange = vi.fn();
  await render(
    <WorkspaceProvider
      value={{ ...place, me: personWith([membership]), membership, organizationId: ACME_ID }}
    >
      <MemberCheckList label="Hosts" value={['gone']} onChange={onChange} />
    </WorkspaceProvider>,
  );
  await page.getByText('Lena').click();
  await page.getByText('Former member').click();
  // The mock changes no value, so both clicks start from `['gone']`: the first adds Lena, the
  // second leaves nothing.
  expect(onChange.mock.calls).toEqual([[['gone', 'lena']], [[]]]);
  expect(page.getByText('Karim').query()).toBeNull();
});

// The arrows only move through the options. Enter or Tab settles the choice, Escape gives it up,
// and coming back to "guest" is no change. Acting on each arrow would make someone an employee on
// the way to manager.
test.each([
  { keys: '{ArrowDown}{ArrowDown}{Enter}', chosen: ['manager'] },
  { keys: '{ArrowDown}{Tab}', chosen: ['employee'] },
  { keys: '{ArrowDown}{Escape}{Tab}', chosen: [] },
  { keys: '{ArrowDown}{ArrowUp}{Enter}', chosen: [] },
])('a select that acts at once makes $chosen of $keys', async ({ keys, chosen }) => {
  const onChange = vi.fn();
  const options = ['guest', 'employee', 'manager'].map((value) => ({ value, label: value }));
  await render(
    <Select<string> actsAtOnce label="Role" value="guest" options={options} onChange={onChange} />,
  );
  await userEvent.keyboard(`{Tab}${keys}`);
  await expect.poll(() => onChange.mock.calls.flat()).toEqual(chosen);
  // A choice made without the keys needs no Enter and is reported at once.
  await page.getByLabelText('Role').selectOptions('manager');
  expect(onChange).toHaveBeenLastCalledWith('manager');
});

// Enter leaves the focus on the select, Tab moves it on to "Remove". That place has to be found
// again after the question, although both controls are disabled for 100 ms while the answer is
// saved.
test.each([
  { keys: '{ArrowDown}{Enter}', next: 'Role' },
  { keys: '{ArrowDown}{Tab}', next: 'Remove' },
])(
  'what $keys asks gives the keyboard back to "$next", also once the answer is saved',
  async ({ keys, next }) => {
    const options = ['guest', 'employee'].map((value) => ({ value, label: value }));
    function Member() {
      const [state, setState] = useState<'resting' | 'asking' | 'saving'>('resting');
      const save = () => {
        setState('saving');
        setTimeout(() => setState('resting'), 100);
      };
      const ask = () => setState('asking');
      const disabled = state === 'saving';
      return (
        <>
          <Select<string>
            actsAtOnce
            label="Role"
            value="guest"
            {...{ options, disabled }}
            onChange={ask}
          />
          <button type="button" disabled={disabled}>
            Remove
          </button>
          {state === 'asking' && <ConfirmDialog title="Sure?" onConfirm={save} onClose={vi.fn()} />}
        </>
      );
    }
    await render(<Member />);
    await userEvent.keyboard(`{Tab}${keys}`);
    const confirm = page.getByRole('button', { name: 'Confirm' });
    await expect.element(confirm).toBeVisible();
    confirm.element().focus();
    await userEvent.keyboard('{Enter}');
    // "Remove" is the text of a button and "Role" the label of a select, hence the two ways to
    // look. The check repeats until the focus is there.
    await expect.element(page.getByText(next).or(page.getByLabelText(next))).toHaveFocus();
  },
);

// Another `key` makes React discard one draft and build a new one, so the text outlasts the change
// of tab through `useKeptState` alone. Closing asks although the open tab is empty, because the
// hidden one still holds text.
test('what is typed in one tab is still there after a look at the next, where closing asks too', async () => {
  function Draft({ of }: { of: string }) {
    const [text = '', setText] = useKeptState<string>(`employee/${of}`);
    useQuestionBeforeClosing(text !== '', `employee/${of}`);
    return <TextInput value={text} onChange={setText} />;
  }
  const { rerender } = await render(<Draft key="job" of="job" />);
  await field().fill('Answers politely');
  await rerender(<Draft key="support" of="support" />);
  await expect.element(field()).toHaveValue('');
  expect(mayClose()).toBe(false);
  await rerender(<Draft key="job" of="job" />);
  await expect.element(field()).toHaveValue('Answers politely');
  await field().clear();
  await rerender(<Draft key="support" of="support" />);
  expect(mayClose()).toBe(true);
});

// The two escapes around the address are marks of writing direction, which come along unseen when
// copying from mixed Arabic and Latin text.
test('an address that is pasted with invisible marks loses them', async () => {
  function Address() {
    const [value, setValue] = useState('');
    return <TextInput type="email" aria-label="Email" value={value} onChange={setValue} />;
  }
  const { getByLabelText } = await render(<Address />);
  await getByLabelText('Email').fill('\u202Aamal@noor.example\u202C');
  await expect.element(getByLabelText('Email')).toHaveValue('amal@noor.example');
});

test('saving takes along what stands in a row with an "Add" of its own', async () => {
  // Collects the days as `onSend` sees them. "Friday" is still in its row when "Save" is pressed,
  // and the `flushSync` in `Form` draws it into `days` first. Without that, only "Monday" would be
  // sent.
  const sent: string[][] = [];
  function Days() {
    const [days, setDays] = useState(['Monday']);
    const [typed, setTyped] = useState('');
    return (
      <Form onSend={() => sent.push(days)}>
        <AddRow typed={typed} onAdd={() => setDays([...days, typed])} onType={setTyped} />
        <button type="submit">Save</button>
      </Form>
    );
  }
  await render(<Days />);
  await page.getByLabelText('Day').fill('Friday');
  await page.getByText('Save').click();
  expect(sent).toEqual([['Monday', 'Friday']]);
});

/**
 * Emptying the field after adding keeps the next send from adding the day again. It has to be
 * drawn inside a `Form`, as `useAddRow` registers with the nearest one and does nothing without
 * it.
 */
function AddRow(row: { typed: string; onAdd(): void; onType(text: string): void }) {
  useAddRow(() => {
    if (!row.typed) return;
    row.onAdd();
    row.onType('');
  });
  return <TextInput aria-label="Day" value={row.typed} onChange={row.onType} />;
}

test('how much a shorter time of keeping deletes is counted for what stands there by then', async () => {
  // The promise runs its function at once, so `answer` is the real `resolve` before the test goes
  // on. The count for 364 days thus waits until the test lets it go, while any other is 8 straight
  // away.
  let answer = (_: number) => {};
  const slowly = new Promise<number>((resolve) => {
    answer = resolve;
  });
  const countOlder = (days: number) => (days === 364 ? slowly : Promise.resolve(8));
  const saved = vi.fn();
  function Keeping() {
    const [days, setDays] = useState(365);
    // Uses `askFirst` from further down, which works because `save` runs only after the drawing is
    // complete.
    const save = () =>
      void askFirst(
        () => countOlder(days),
        () => saved(days),
      );
    const { askFirst, dialog } = useKeepingQuestion(days, save);
    return (
      <Form onSend={save}>
        <NumberInput min={1} max={999} value={days} onChange={(next) => setDays(next ?? 0)} />
        {dialog}
      </Form>
    );
  }
  await render(<Keeping />);
  await field().fill('364');
  await userEvent.keyboard('{Enter}');
  await field().fill('36');
  // The 0 belongs to 364 days, but the field says 36 by now. Taken for the current value, it would
  // suggest that nothing gets deleted. The dialog has to show the 8 counted for 36, and only its
  // button saves.
  answer(0);
  await expect.element(page.getByRole('dialog')).toHaveTextContent('8');
  expect(saved).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Save and delete' }).click();
  expect(saved).toHaveBeenCalledExactlyOnceWith(36);
});
