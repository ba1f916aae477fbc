import type { Locator, Page } from 'playwright';

/** By its whole name: "Save" does not find "Save as draft". */
export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true });

/** Where others of its name stand further down the page. */
export const firstButton = (within: Page | Locator, name: string) => button(within, name).first();

export const press = (page: Page, name: string) => button(page, name).click();

export const sees = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();

/** In a field that finds records as one types. */
export async function chooseRecord(field: Locator, name: string): Promise<void> {
  await field.fill(name);
  await field.page().getByRole('option', { name }).click();
}
