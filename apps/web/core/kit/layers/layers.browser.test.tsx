/*
 * Drives the dialogs, drawers, sheets, side panels and menus in a real browser, to see which layer
 * a key or press reaches, where the focus goes, and when something entered holds a layer open. A
 * small stateful wrapper opens any kind of layer from a button and can be nested, and a helper
 * draws it inside a workspace. The tests then act as somebody at the keyboard or mouse would, and
 * read the outcome from the markers of the open layers, the focused element and the page itself.
 * Window width matters, since the side panel docks or turns modal by it.
 */
import { type ReactNode, StrictMode, useState } from 'react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { Dialog, Drawer } from '#core/kit/panels/dialog.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { guardSecondPresses } from '#core/kit/second-presses.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';
import '#core/kit/styles/base.css';

const LAYERS = {
  sheet: OverlaySheet,
  glass: OverlayDialog,
  dialog: Dialog,
  drawer: Drawer,
  panel: SidePanel,
};
type Kind = keyof typeof LAYERS;

const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * Searches the whole document, as a layer may be drawn into the body, and sorts, so that the order
 * in the page plays no part in a comparison.
 */
const openKinds = () =>
  [...document.querySelectorAll<HTMLElement>('[data-kind]')]
    .map(({ dataset }) => dataset.kind)
    .sort();

// A test that narrows the window must not pass its width on to the next one.
afterEach(() => page.viewport(1280, 800));

/**
 * Draws its children only while it is open, so closing drops their state, and the button of a
 * nested Layer can be pressed only after the outer one is open. With isOpenAtFirst several layers
 * appear in one go.
 */
function Layer({
  kind,
  isOpenAtFirst = false,
  children,
}: {
  kind: Kind;
  isOpenAtFirst?: boolean;
  children?: ReactNode;
}) {
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  const Component = LAYERS[kind];
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>{`Open ${kind}`}</button>
      {isOpen && (
        <Component title={kind} label={kind} closeLabel="Close" onClose={() => setIsOpen(false)}>
          <div data-kind={kind}>{children}</div>
        </Component>
      )}
    </>
  );
}

/**
 * StrictMode runs effects twice in development, so the listeners and the focus handling of a layer
 * must also survive being undone and set up again.
 */
function show(content: ReactNode, surface: 'shell' | 'spatial' = 'shell') {
  const membership = memberOf();
  const workspace = {
    me: personWith([membership]),
    membership,
    organizationId: ACME_ID,
    surface,
    area: 'work',
    go() {},
    openWorld() {},
  };
  return render(
    <StrictMode>
      <WorkspaceProvider value={workspace}>{content}</WorkspaceProvider>
    </StrictMode>,
  );
}

test.each<[Kind, Kind]>([
  ['sheet', 'glass'],
  ['sheet', 'dialog'],
  ['sheet', 'panel'],
  ['panel', 'dialog'],
  ['drawer', 'dialog'],
  ['dialog', 'drawer'],
])('in a %s with a %s and a menu over it, each Escape closes one', async (outer, inner) => {
  // An open layer stops the key at the document, so this listener must hear none of the three
  // presses. It is taken away even when an expectation fails.
  const heardByWindow = vi.fn();
  window.addEventListener('keydown', heardByWindow);
  onTestFinished(() => window.removeEventListener('keydown', heardByWindow));
  await show(
    <Layer kind={outer}>
      <Layer kind={inner}>
        <OverflowMenu label="More" items={[{ key: 'rename', label: 'Rename' }]} />
      </Layer>
    </Layer>,
  );
  // The order counts: each button lies inside the layer that the one before it opened.
  for (const name of [`Open ${outer}`, `Open ${inner}`, 'More']) await button(name).click();

  await userEvent.keyboard('{Escape}');
  expect([page.getByRole('menu').query(), openKinds()]).toEqual([null, [outer, inner].sort()]);
  await userEvent.keyboard('{Escape}');
  expect(openKinds()).toEqual([outer]);
  await expect.element(button(`Open ${inner}`)).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect([openKinds(), document.body.style.overflow]).toEqual([[], '']);
  expect(heardByWindow).not.toHaveBeenCalled();
});

test('of layers that open together the inner one is on top, and a field may keep the key', async () => {
  await show(
    <Layer kind="drawer" isOpenAtFirst>
      <Layer kind="dialog" isOpenAtFirst>
        <input onKeyDown={(event) => event.preventDefault()} />
      </Layer>
    </Layer>,
  );
  // The field prevents the key's default, so the first Escape closes nothing. Once the field has
  // let go of the focus, the same key closes the dialog and not the drawer, though both were
  // opened in the same drawing.
  page.getByRole('textbox').element().focus();
  await userEvent.keyboard('{Escape}');
  expect(openKinds()).toEqual(['dialog', 'drawer']);
  page.getByRole('textbox').element().blur();
  await userEvent.keyboard('{Escape}');
  expect(openKinds()).toEqual(['drawer']);
});

test('a dialog starts in its first field, and Tab goes round, past what is hidden or disabled', async () => {
  await show(
    <Layer kind="dialog">
      <input />
      <a href="#terms">Terms</a>
      <select disabled />
      <button type="button" hidden />
    </Layer>,
  );
  await button('Open dialog').click();
  for (const stop of [page.getByRole('textbox'), page.getByRole('link'), button('Close')]) {
    await expect.element(stop).toHaveFocus();
    // No Tab follows at Close, the last stop, so that Shift+Tab below starts from there and has to
    // come back to the link.
    if (stop.element().tagName !== 'BUTTON') await userEvent.tab();
  }
  await userEvent.tab({ shift: true });
  await expect.element(page.getByRole('link')).toHaveFocus();
});

test('a press on the backdrop closes; a drag that only ends there or a double click on the opener does not', async () => {
  // Must be in place before the double click, whose second press could otherwise land on the
  // backdrop that the first one brought up.
  onTestFinished(guardSecondPresses(document));
  await show(<Layer kind="dialog">Some words</Layer>);
  await button('Open dialog').dblClick();
  expect(openKinds()).toEqual(['dialog']);
  const backdrop = page.elementLocator(document.querySelector('.app-dialog-backdrop') as Element);
  // The press begins on the words and only the release meets the backdrop. What counts is where
  // the press began.
  await userEvent.dragAndDrop(page.getByText('Some words'), backdrop, {
    targetPosition: { x: 5, y: 5 },
  });
  expect(openKinds()).toEqual(['dialog']);
  await backdrop.click({ position: { x: 5, y: 5 } });
  expect(openKinds()).toEqual([]);
  await expect.element(button('Open dialog')).toHaveFocus();
});

/**
 * Looks the backdrop up at each call, since it comes and goes with its layer, and presses near the
 * corner because a click goes to the middle by default, where the panel may lie.
 */
const pressBeside = () =>
  page
    .elementLocator(document.querySelector('.vk-backdrop') as Element)
    .click({ position: { x: 5, y: 5 } });

test.each<[string, () => Promise<void>]>([
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['a press beside it', pressBeside],
])('%s asks before it closes a dialog in which something is entered', async (_way, leave) => {
  // dispatchEvent returns false once a listener has prevented the default, which works only on a
  // cancelable event. So false means that the browser would ask before the page goes.
  const mayClose = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  // The ticked box and team b show that entries are measured against how the form began, not
  // against blank fields: unticking the box counts as an entry, and ticking it again takes the
  // entry back.
  function Entries() {
    const [isUrgent, setUrgent] = useState(true);
    const [team, setTeam] = useState('b');
    return (
      <form>
        <input type="search" aria-label="Search" />
        <input
          type="checkbox"
          aria-label="Urgent"
          checked={isUrgent}
          onChange={() => setUrgent(!isUrgent)}
        />
        <select aria-label="Team" value={team} onChange={({ target }) => setTeam(target.value)}>
          <option>a</option>
          <option>b</option>
        </select>
        <input aria-label="Name" />
        <div contentEditable title="Signature" />
      </form>
    );
  }
  await show(
    <Layer kind="dialog" isOpenAtFirst>
      <Entries />
    </Layer>,
  );
  // Stays filled through every round. As mayClose still gives true after each taking back, text in
  // a search field does not count as something to lose.
  await page.getByLabelText('Search').fill('lobby');
  const [urgent, team] = [page.getByLabelText('Urgent'), page.getByLabelText('Team')];
  const name = page.getByLabelText('Name');
  const signature = page.getByTitle('Signature');
  for (const [enter, takeBack] of [
    [() => urgent.click(), () => urgent.click()],
    [
      () => {
        team.element().focus();
        return team.selectOptions('a');
      },
      () => team.selectOptions('b'),
    ],
    [() => name.fill('Anna'), () => name.fill('')],
    [() => signature.fill('Best, Anna'), () => signature.fill('')],
  ] as const) {
    // Each round must undo its entry, or what is left of it would bring the question in the next
    // round and hide a kind of field that goes unnoticed.
    await enter();
    await leave();
    await button('Keep editing').click();
    expect([openKinds(), mayClose()]).toEqual([['dialog'], false]);
    await takeBack();
    expect(mayClose()).toBe(true);
  }
  await name.fill('Anna');
  await leave();
  await button('Discard').click();
  expect(openKinds()).toEqual([]);
});

test('a draft that was begun on an earlier visit is not dropped unasked', async () => {
  const onClose = vi.fn();
  // Nothing is typed here, so isBegun alone brings the question. The mock does not take the dialog
  // away, which is why the same one can be left a second time.
  await show(<ConfirmDialog isBegun title="New task" onConfirm={vi.fn()} onClose={onClose} />);
  await userEvent.keyboard('{Escape}');
  await button('Keep editing').click();
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  await button('Discard').click();
  expect(onClose).toHaveBeenCalledOnce();
});

test('what is being sent stays until it has arrived, as it may fail, and asks nothing', async () => {
  const onClose = vi.fn();
  // isBegun would bring the question by itself, so its absence shows that busy holds back both the
  // question and the closing.
  await show(<ConfirmDialog isBegun busy title="New task" onConfirm={vi.fn()} onClose={onClose} />);
  await userEvent.keyboard('{Escape}');
  expect([onClose.mock.calls, button('Keep editing').query()]).toEqual([[], null]);
});

test.each<[Kind, string, string[]]>([
  ['dialog', 'its next step', ['dialog']],
  ['drawer', 'the saved record', []],
  ['panel', 'the saved record', []],
])('a press beside a %s keeps typed text, and after %s leaves %j', async (kind, _then, left) => {
  // At this width the side panel is modal and has a backdrop to press; at 1280 it would dock.
  await page.viewport(1000, 800);
  await show(
    <Layer kind={kind} isOpenAtFirst>
      <SentForm />
    </Layer>,
  );
  await page.getByLabelText('Reason').fill('ill');
  await pressBeside();
  expect(openKinds()).toEqual([kind]);
  // Only the dialog answers the press with a question, which has to go before Send can be reached.
  // The drawer and the panel ignore the press and stay.
  if (kind === 'dialog') await button('Keep editing').click();
  await button('Send').click();
  // The typed field has gone by now. In the dialog its text still counts while a form is there, so
  // the dialog stays and asks; beside a record it no longer counts, and the layer closes.
  await pressBeside();
  expect(openKinds()).toEqual(left);
});

/**
 * Has a form element only after Send, when its field is gone. That pair of changes is what tells a
 * further step in a dialog from a saved record.
 */
function SentForm() {
  const [isSent, setSent] = useState(false);
  if (isSent) return <form>Sent, or checked once more</form>;
  return (
    <>
      <input aria-label="Reason" />
      <button type="button" onClick={() => setSent(true)}>
        Send
      </button>
    </>
  );
}

test('a menu takes the focus, its keys go round past disabled items, and a choice returns it', async () => {
  const onSelect = vi.fn();
  const items = [
    { key: 'a', label: 'A' },
    { key: 'b', label: 'B', onSelect },
    { key: 'c', label: 'C', disabled: true },
  ];
  await show(<OverflowMenu label="More" items={items} />);
  await button('More').click();
  await expect.element(page.getByRole('menuitem', { name: 'A' })).toHaveFocus();
  // From A, up goes round past the disabled C to B, down goes round again to A, and End takes B as
  // the last enabled item. Only B has an onSelect, so one call shows that Enter met it.
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{End}{Enter}');
  expect(onSelect).toHaveBeenCalledOnce();
  await expect.element(button('More')).toHaveFocus();
});

test('the side panel docks only on a wide dashboard', async () => {
  // For a panel that is there but not modal the second value is null; with no panel at all it
  // would be undefined, so the two cannot be mixed up.
  const form = () => [
    document.documentElement.dataset.taskPanel,
    document.querySelector('[aria-label="panel"]')?.ariaModal,
  ];
  const dashboard = await show(<Layer kind="panel" isOpenAtFirst />);
  expect(form()).toEqual(['open', null]);
  await page.viewport(1000, 800);
  // Polled, as the panel may follow the new width a moment after the window has it.
  await expect.poll(form).toEqual([undefined, 'true']);
  await page.viewport(1280, 800);
  // The first panel has to go before the second is drawn, or the query in form could find the
  // wrong one.
  await dashboard.unmount();
  await show(<Layer kind="panel" isOpenAtFirst />, 'spatial');
  expect(form()).toEqual([undefined, 'true']);
});

test('beside its list a panel takes the focus, unless somebody types, and lets Tab leave', async () => {
  await show(
    <>
      <Layer kind="panel">
        <input aria-label="Inside" />
      </Layer>
      <input aria-label="Search" onChange={() => document.querySelector('button')?.click()} />
    </>,
  );
  const panel = page.getByRole('complementary');
  button('Open panel').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(panel).toHaveFocus();
  await userEvent.tab();
  await expect.element(page.getByLabelText('Inside')).toHaveFocus();
  // A docked panel does not hold Tab, so the focus gets out to the search field, and Escape
  // pressed there still closes the panel.
  await userEvent.tab({ shift: true });
  await expect.element(page.getByLabelText('Search')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect(panel.query()).toBeNull();
  // Typing makes the search field click the first button in the page, which opens the panel. A
  // click made by script moves no focus, so the focus would leave the field only if the panel took
  // it.
  await userEvent.keyboard('a');
  await expect.element(panel).toBeInTheDocument();
  await expect.element(page.getByLabelText('Search')).toHaveFocus();
});

test('the side panel keeps what is typed, and the focus, when the window changes', async () => {
  await show(
    <Layer kind="panel">
      <Layer kind="dialog" />
      <input />
    </Layer>,
  );
  await button('Open panel').click();
  // React holds no value for this field, so the text would be lost if the panel were built anew on
  // changing its role.
  await page.getByRole('textbox').fill('typed');
  for (const [width, role] of [
    [1000, 'dialog'],
    [1280, 'complementary'],
  ] as const) {
    await page.viewport(width, 800);
    await expect.element(page.getByRole(role).getByRole('textbox')).toHaveValue('typed');
    await expect.element(page.getByRole('textbox')).toHaveFocus();
  }
  await button('Open dialog').click();
  await page.viewport(1000, 800);
  // Waits until the panel has turned modal beneath the dialog. Checked any earlier, the focus
  // would be in the dialog whether or not the panel was about to take it.
  await expect.element(page.getByRole('dialog', { name: 'panel' })).toBeInTheDocument();
  await expect.element(button('Close')).toHaveFocus();
});

test('Tab goes on from a button that its own press has disabled', async () => {
  await show(
    <Layer kind="dialog">
      <button
        type="button"
        onClick={({ currentTarget }) => currentTarget.setAttribute('disabled', '')}
      >
        Save
      </button>
      <a href="#help">Help</a>
    </Layer>,
  );
  // Disabled by its own press, Save loses the focus but stays in the page and still marks the
  // place. Tab therefore goes on to the link behind it and does not start over in the dialog.
  for (const name of ['Open dialog', 'Save']) await button(name).click();
  await userEvent.tab();
  await expect.element(page.getByRole('link')).toHaveFocus();
});

test.each(['remove', 'disable'])('Tab stays in the top dialog after a button’s %s', async (how) => {
  await show(
    <Layer kind="drawer">
      <Layer kind="dialog">
        <button
          type="button"
          onClick={({ currentTarget }) =>
            how === 'remove' ? currentTarget.remove() : currentTarget.setAttribute('disabled', '')
          }
        >
          Vanish
        </button>
      </Layer>
    </Layer>,
  );
  // Both layers are open when the focus is lost, and the drawer has a Close button too. The
  // expectation names the dialog, so that landing in the layer beneath would not pass.
  for (const name of ['Open drawer', 'Open dialog', 'Vanish']) await button(name).click();
  await userEvent.tab();
  await expect
    .element(page.getByRole('dialog', { name: 'dialog' }).getByRole('button', { name: 'Close' }))
    .toHaveFocus();
});

test('in a dialog whose button goes with its press, the heading takes the focus', async () => {
  await show(
    <Layer kind="dialog">
      <button type="button" onClick={({ currentTarget }) => currentTarget.remove()}>
        Vanish
      </button>
    </Layer>,
  );
  for (const name of ['Open dialog', 'Vanish']) await button(name).click();
  // No key is pressed here: the focus moves by itself, a frame after the button has gone, so the
  // expectation has to keep trying until then.
  await expect.element(page.getByRole('heading', { name: 'dialog' })).toHaveFocus();
});
