/*
 * Renders a bilingual page whose three forms all submit to `answerPath` by GET, since they name no
 * method. One offers the sample people, one takes a typed name and email, and the last sends
 * nothing but the attempt, which is how a cancel looks.
 */
import { html } from 'hono/html';
import { localPage } from '#service/frame/local-page.ts';
import { SAMPLE_PEOPLE } from '#service/sample/people.ts';

/** Stands where Google's own page would: whoever is chosen here counts as proven. */
export function consentPage(answerPath: string, attemptToken: string) {
  // Repeated in each form, because a browser submits just the fields of the form that was pressed.
  const attempt = html`<input type="hidden" name="attempt" value="${attemptToken}" />`;
  const choices = SAMPLE_PEOPLE.map(
    ({ name, email }) =>
      html`<button name="email" value="${email}"><bdi>${name}</bdi> <small>${email}</small></button>`,
  );
  return localPage({
    title: 'Choose an account · اختر حسابًا',
    lead: [
      'This page stands in for Google. Nothing leaves this machine.',
      'هذه الصفحة بديل محلي عن Google. لا شيء يغادر هذا الجهاز.',
    ],
    body: html`
      <form class="card choices" action="${answerPath}">${attempt} ${choices}</form>
      <form class="card" action="${answerPath}">
        ${attempt}
        <h2>Another account · حساب آخر</h2>
        <label>Name · الاسم <input name="name" dir="auto" minlength="2" required /></label>
        <label>Email · البريد الإلكتروني <input name="email" type="email" required /></label>
        <button>Continue · متابعة</button>
      </form>
      <form action="${answerPath}">${attempt} <button>Cancel · إلغاء</button></form>`,
  });
}
