/*
 * Goes through signing as the recipient meets it, from an address without a link to the filled
 * fields, then shoots a public link and a verification page. It uses the running service directly
 * to send the request and to read the mailed code. The order is fixed by the ceremony: access
 * code, mailed code, consent, document, signature.
 */
import type { Page } from 'playwright';
import { findSeal } from '#service/areas/sign/envelope/seal.ts';
import {
  addPublicLink,
  lastCodeTo,
  sendRequest,
} from '#service/areas/sign/testing/sent-request.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { RunningApp } from '#tests/support/app.ts';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export const draw = (folder: string) => drawScreens(folder, '/sign', walkThrough);

async function walkThrough(page: Page, shoot: Shoot, { service, origin }: RunningApp) {
  const show = async (screen: string, selector: string) => {
    await page.locator(selector).first().waitFor();
    await shoot(screen);
  };
  // Takes the first primary button in `main`, whatever it says, so the same step works in both
  // languages. A dialog's button outside `main` is not reached.
  const goOn = () => page.locator('main .vk-btn-primary').first().click();
  await show('no-link', '.sign-result');
  // The request is sent in the language the page is drawn in; anything other than Arabic counts as
  // English.
  const locale = (await page.locator('html').getAttribute('lang')) === 'ar' ? 'ar' : 'en';
  // Asking for both an access code and a mailed code brings up both screens in one walk. Only the
  // hash is handed over, so the text typed below must be the same `palm-7`.
  const { link, email } = await sendRequest(service, {
    signer: { locale, authMethod: 'email_otp', accessCodeHash: hashPassword('palm-7') },
    fields: [{ type: 'company' }, { type: 'checkbox', width: 0.04, required: false }],
    file: 'Trade licence',
    envelope: { allowDelegation: true, message: 'Here is the agreement we spoke about.' },
  });
  await page.goto(link);
  await page.getByRole('textbox').fill('palm-7');
  await shoot('access-code');
  await goOn();
  // The address appears on the step after the access code. Without this wait the next click could
  // still hit the button of the step before.
  await page.getByText(email).waitFor();
  await goOn();
  await show('code', '.sign-code-input');
  // Read only after the code field has appeared, so that the code has been sent by then.
  await page.getByRole('textbox').fill(lastCodeTo(service, email));
  await goOn();
  await page.getByRole('checkbox').click();
  await shoot('consent');
  await goOn();
  // The canvas exists before the page is painted on it; its state tells when there is something to
  // see.
  await show('stage', 'canvas[data-state="drawn"]');
  await goOn();
  await page.locator('.app-segmented button').nth(1).click();
  // The button becomes enabled once the pad holds a usable signature, so this wait also guards the
  // click that follows.
  await show('pad', '.app-dialog .vk-btn-primary:enabled');
  await page.locator('.app-dialog .vk-btn-primary').click();
  await page.locator('.sign-closing').scrollIntoViewIfNeeded();
  await show('fields', '.sign-fill[data-done="true"]');

  await page.goto(`${origin}/sign/p/${await addPublicLink(service, { locale })}`);
  await show('public-link', 'form');
  await page.goto(`${origin}/sign/verify/${findSeal(service, sampleId('envelope marina'))?.id}`);
  await show('verify', '.app-kv');
}
