/*
 * Plays twelve random stories on the rendered invoice editor and checks what is posted at the end
 * of each. A story types prices, leaves the field, chooses currencies and reopens the editor,
 * while the server's list of currencies is held back until a step lets it come. Beside the page,
 * the test keeps its own account of the currency shown and the amount meant. At the end that
 * account decides whether saving must post exactly this amount or the button must be disabled.
 */
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { NewInvoice } from '#contracts/finance/finance-calls.ts';
import { productApi } from '#core/service/product-api.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';
import { seededDraws } from '#world/scene/painting/random.ts';
import { InvoiceEditor } from './invoice-editor.tsx';
import '#core/kit/styles/base.css';

/**
 * Decimal digits of each currency, given to the editor as minor_exponent and used below for the
 * expected sums. None has more than three, so thousandths can hold an amount in any of them as a
 * whole number.
 */
const DIGITS = { KWD: 3, TND: 3, USD: 2, JPY: 0, IQD: 0 };
type Code = keyof typeof DIGITS;
const CODES = Object.keys(DIGITS) as Code[];

/** What is meant by each text, in thousandths, and by whom it is meant otherwise. */
const TEXTS: [text: string, thousandths: number, otherwise?: Partial<Record<Code, number>>][] = [
  ['12.5', 12_500],
  ['0,25', 250],
  ['12,500', 12_500_000, { TND: 12_500 }],
  ['12.500', 12_500_000, { TND: 12_500, KWD: 12_500 }],
  ['1.234,56', 1_234_560],
  ['٧٥٠', 750_000],
];

/** Of two rounds, each story leaves out some steps. */
const ROUND = ['reopen', 'choose', 'type', 'leave', 'choose'] as const;

const membership = memberOf({ permissions: ['sales.create'] });
const place = { surface: 'shell', area: 'finance', go() {}, openWorld() {} } as const;
const workspace = { ...place, me: personWith([membership]), membership, organizationId: ACME_ID };

test('in whatever order one types, leaves the field and chooses, the invoice has the amount meant', async () => {
  // Replaced whenever the currencies are asked for, so a call releases the latest request.
  let letCurrenciesCome = () => {};
  const saved: NewInvoice[] = [];
  vi.spyOn(productApi.http, 'request').mockImplementation(async (path, init) => {
    if (path.endsWith('/finance/currencies')) {
      await new Promise<void>((resolve) => {
        letCurrenciesCome = resolve;
      });
      const currencies = CODES.map((code) => ({ code, minor_exponent: DIGITS[code] }));
      return { baseCurrency: 'KWD', currencies };
    }
    // Posted invoices are kept for the check; every request other than the currencies gets the
    // same plain answer.
    if (init?.method === 'POST') saved.push(JSON.parse(String(init.body)));
    return { name: 'Saffron', items: [] };
  });

  // A fixed seed, so that a failing story can be played again.
  const draw = seededDraws(2027);
  const oneOf = <Item,>(items: readonly Item[]) => items[Math.floor(draw() * items.length)] as Item;
  for (let story = 1; story <= 12; story++) {
    const currency = oneOf(CODES);
    const isFromDeal = draw() < 0.3;
    const lines = [{ description: 'Work', quantity: 1, unitMinor: '1250500' }];
    // The customer differs in each story, and the editor builds the key of its kept draft from it,
    // so no story starts with the draft of another.
    const prefill = { customerId: `${story}`, ...(isFromDeal && { currency, lines }) };
    const open = () =>
      render(
        <MemoryRouter>
          <WorkspaceProvider value={workspace}>
            <InvoiceEditor prefill={prefill} onClose={vi.fn()} />
          </WorkspaceProvider>
        </MemoryRouter>,
      );
    let editor = await open();
    const price = page.getByLabelText('Unit price');
    const choice = page.getByRole('combobox', { name: 'Currency' });
    await page.getByLabelText('Description').fill('Work');

    let beside: Code = isFromDeal ? currency : 'KWD';
    // The deal's price is in minor units: 1250500 is 12505.00 in USD, so it is multiplied by 10 to
    // give 12505000 thousandths; in KWD it stays as it is.
    let thousandths = isFromDeal ? 1_250_500 * 10 ** (3 - DIGITS[currency]) : 0;
    const told = [isFromDeal ? `a deal in ${currency}` : 'nothing'];
    let haveCome = false;
    let entry: (typeof TEXTS)[number] | undefined;
    /** It means what it does beside the first currency that stands there. */
    function read() {
      // With TND, '12,500' gives 12500 thousandths; with USD there is no other reading, and it
      // gives 12500000. Clearing the entry fixes this meaning, so a currency chosen later does not
      // change it.
      if (entry) thousandths = entry[2]?.[beside] ?? entry[1];
      entry = undefined;
    }
    const steps = {
      async type() {
        entry = oneOf(TEXTS);
        told.push(entry[0]);
        await price.fill(entry[0]);
        // Before the currencies have come the text stays unread, and wait() reads it once they are
        // there.
        if (haveCome) read();
      },
      leave: () => userEvent.tab(),
      async choose() {
        await steps.wait();
        beside = oneOf(CODES);
        told.push(beside);
        await choice.selectOptions(beside);
      },
      async wait() {
        if (haveCome) return;
        told.push('currencies come');
        letCurrenciesCome();
        // The field must show the expected currency before the text is read beside it.
        await expect.element(choice).toHaveValue(beside);
        haveCome = true;
        read();
      },
      // The entry is left as it is: a text typed before the currencies came must outlive the
      // unmount and be read afterwards.
      async reopen() {
        told.push('opened again');
        await editor.unmount();
        editor = await open();
        haveCome = false;
      },
    };
    for (const step of [...ROUND, ...ROUND]) if (draw() < 0.6) await steps[step]();
    // Makes sure that the currencies have come and the last text is read, even if the story left
    // out each step that waits.
    await steps.wait();

    const message = told.join(', ');
    // Back to minor units: 12500 thousandths are 1250 in USD, but 12.5 in JPY, which cannot be
    // invoiced, so the button must be disabled.
    const units = thousandths / 10 ** (3 - DIGITS[beside]);
    const save = page.getByRole('button', { name: 'Save draft' });
    if (units > 0 && Number.isInteger(units)) {
      await expect.element(save, { message }).toBeEnabled();
      await save.click();
      await expect.poll(() => saved.length, { message }).toBe(1);
      // Taking it out empties the list, so the next story can wait for a length of 1 again.
      const invoice = saved.pop();
      expect([invoice?.currency, invoice?.items[0]?.unitAmount], message).toEqual([
        beside,
        String(units),
      ]);
    } else {
      await expect.element(save, { message }).toBeDisabled();
    }
    await editor.unmount();
  }
});
