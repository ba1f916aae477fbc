/*
 * Measures how quickly the people list follows its search field, with 20 members as the baseline
 * and with 2000. Both sizes use the same app and page, and the company is only ever filled up, so
 * the small size has to be timed first. For each size the members are added on the service, the
 * page is loaded anew, and a fixed series of search texts is entered from inside the page.
 */
import type { Page } from 'playwright';
import { createAccount } from '#service/directory/accounts.ts';
import { activeMembers, addMember } from '#service/directory/members.ts';
import { type RunningApp, sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const GIVEN =
  'Amal Basel Carla Dina Emil Farah Georg Huda Ivan Jana Kamal Lina Mona Nabil Olga Peter Rami Sara Tariq Wafa'.split(
    ' ',
  );
const FAMILY = 'Aziz Berger Costa Darwish Evans Fakhoury Gomez Hamdan Ito Jaber'.split(' ');
const SEARCHES = ['amal aziz', 'dina', 'jaber'];
const ROUNDS = 3;

/** From a key in the directory's search to the painted list; the mean over typing and deleting. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await signInAs(page, app.origin, 'owner');
  const baseline = await timeKeyAmong(20, app, page);
  const value = await timeKeyAmong(2000, app, page);
  return [{ name: 'people.filter', value, unit: 'ms', baseline }];
}

async function timeKeyAmong(size: number, app: RunningApp, page: Page): Promise<number> {
  const company = sampleCompanyOf(app);
  await company.store.transaction(() => {
    // Counting starts at the members already there: the second call continues from 20 and adds
    // 1980. As `count` goes on rising, the addresses made from it differ between the calls.
    for (let count = activeMembers(company).length; count < size; count++) {
      // The given name changes with every person, the family name after every 20. So 3 is Dina
      // Aziz, 23 is Dina Berger, and from 200 on the names repeat.
      const name = `${GIVEN[count % GIVEN.length]} ${FAMILY[Math.floor(count / GIVEN.length) % FAMILY.length]}`;
      const account = createAccount(company, {
        name,
        email: `m${count}@sample.example`,
        passwordHash: null,
      });
      addMember(company, { accountId: account.id, role: 'employee' });
    }
  });
  await page.goto(`${app.origin}/app/sample/people`);
  await page.getByRole('columnheader', { name: 'Now' }).waitFor();

  const typed = SEARCHES.flatMap((search) => {
    const growing = [...search].map((_, index) => search.slice(0, index + 1));
    // For "dina" this gives d, di, din, dina, din, di, d and the empty text. `slice(1)` keeps the
    // full word from being entered twice in a row, which would change nothing. The three searches
    // make 18 + 8 + 10 = 36 texts, and three rounds 108.
    return [...growing, ...growing.toReversed().slice(1), ''];
  });
  const texts = Array.from({ length: ROUNDS }, () => typed).flat();
  return page.getByRole('searchbox', { name: 'Search people' }).evaluate(async (input, texts) => {
    let total = 0;
    for (const text of texts) {
      // Begun inside a frame, so that no waiting for the next one is counted.
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      // Calls the prototype's own setter on this input, past any `value` property placed on the
      // element itself. React places one to track the value, and would ignore the event if the new
      // text had gone through it.
      Reflect.set(HTMLInputElement.prototype, 'value', text, input);
      input.dispatchEvent(new Event('input', { bubbles: true }));
      // A timeout set inside a frame runs after that frame's callbacks, which leaves the browser
      // room to paint first.
      await new Promise((painted) => setTimeout(painted));
      total += performance.now() - start;
    }
    return total / texts.length;
  }, texts);
}
