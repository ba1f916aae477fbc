/*
 * Signs with a typed signature by pressing three buttons in a fixed order.
 */
import type { Page } from 'playwright';
import { firstButton } from '#tests/support/controls.ts';

export async function typeSignature(page: Page): Promise<void> {
  for (const name of ['Next field', 'Type', 'Adopt and sign']) {
    await firstButton(page, name).click();
  }
}
