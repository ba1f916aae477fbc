/*
 * Renders the local consent page, with its possible answers, and the notice for an attempt that
 * has ended. Each answer is a plain form that goes by GET to the question's answerPath. The field
 * names attempt, account and name form the contract with finish, which reads the answer from that
 * query.
 */
import { html } from 'hono/html';
import { localPage } from '#service/web/local-page.ts';
import type { ConsentQuestion } from './consent.ts';

/** Stands where the provider's own page would: whoever is chosen here counts as proven. */
export function consentPage(question: ConsentQuestion, attemptToken: string) {
  const { provider, asks, accounts, takesOthers, answerPath } = question;
  // Repeated in every form, since a form sends only its own fields and finish needs the token to
  // find the attempt.
  const attempt = html`<input type="hidden" name="attempt" value="${attemptToken}" />`;
  // A browser sends the value of the pressed button alone, so one form serves all accounts. The
  // bdi element keeps an Arabic name from disturbing the order of the id beside it.
  const choices = accounts.map(
    ({ id, name }) =>
      html`<button name="account" value="${id}"><bdi>${name}</bdi> <small>${id}</small></button>`,
  );
  // The typed address is sent as account, the same key the buttons use, so chosenAccount looks in
  // one place for both.
  const another = html`<form class="card" action="${answerPath}">
    ${attempt}
    <h2>Another account · حساب آخر</h2>
    <label>Name · الاسم <input name="name" dir="auto" minlength="2" required /></label>
    <label>Email · البريد الإلكتروني <input name="account" type="email" required /></label>
    <button>Continue · متابعة</button>
  </form>`;
  // The cancel form sends the token without an account, which finish reports as an answer with no
  // account: the person declined.
  return localPage({
    title: question.title ?? 'Choose an account · اختر حسابًا',
    lead: [
      `This page stands in for ${provider}. Nothing leaves this machine.`,
      `هذه الصفحة بديل محلي عن ${provider}. لا شيء يغادر هذا الجهاز.`,
    ],
    body: html`
      <h2>${asks[0]}</h2>
      <h2 lang="ar" dir="rtl">${asks[1]}</h2>
      <form class="card choices" action="${answerPath}">${attempt} ${choices}</form>
      ${takesOthers ? another : ''}
      <form action="${answerPath}">${attempt} <button>Cancel · إلغاء</button></form>`,
  });
}

export function expiredPage() {
  return localPage({
    title: 'This request has ended · انتهى هذا الطلب',
    lead: ['Go back to Velkari and start again.', 'عُد إلى فيلكاري وابدأ من جديد.'],
    body: html`<a href="/">Velkari</a>`,
  });
}
