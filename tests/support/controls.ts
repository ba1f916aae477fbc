import type { Locator, Page } from 'playwright';

/** By its whole name: "Save" does not find "Save as draft". */
export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true });
