/*
 * Answers the public addresses of the sign-up forms and of the links in confirmation mails. A
 * form's address leads by the company's slug to the form, whose entries are read, checked and
 * given to `signUp`; a link's token leads to the submission, which `confirm` completes. In both
 * cases the service's context is first narrowed to one company, and the later reads go through
 * that. Visits with GET only show a page, and changes come by POST.
 */
import type { Context, Hono } from 'hono';
import { html } from 'hono/html';
import { findCompanyBySlug } from '#service/areas/companies/slugs.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { subscriberPage } from '#service/areas/mail/subscriber-page.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { takesForm } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { localPage } from '#service/web/local-page.ts';
import { confirmationTokens } from './confirmation.ts';
import { readEntered } from './entered-values.ts';
import { hasReadOtherWords, signupMarkup } from './hosted-markup.ts';
import { HOSTED_TEXTS } from './hosted-texts.ts';
import { confirm, signUp } from './signing-up.ts';
import { askedFields, type StoredForm, signupFormsOf, submissionsOf } from './signup-forms.ts';

/** The page of each form, and the one behind the link in the confirmation e-mail. */
export function serveHostedForms(local: Hono<PublicEnv>): void {
  // Before the forms, whose addresses have as many parts.
  local.get('/signup/confirm/:token', forAnybody, (c) => {
    // The visit and the press of the button read the same token, so reading it must not use it up.
    // Neither asks `takesSignups`: a link that was sent before the form closed still works.
    const asked = findAsked(c.var, c.req.param('token'));
    if (!asked) return expired(c);
    const { company, form, submission, t } = asked;
    // Who opens the link again after confirming sees the welcome page and no second button.
    if (submission.status !== 'pending') return welcome(c, company, form);
    const { email } = submission.profile;
    // A mere visit changes nothing: filters open every link of a mail before its reader does.
    const body = html`<p>${t('confirmLead', { email })}</p>
      <form method="post"><button>${t('confirm')}</button></form>`;
    const { language } = form;
    // Passes no `framedAnywhere`, unlike the form and its answers.
    return subscriberPage(c, company, { language, title: t('confirmTitle'), body });
  });

  local.post('/signup/confirm/:token', forAnybody, takesForm(), (c) => {
    const asked = findAsked(c.var, c.req.param('token'));
    if (!asked) return expired(c);
    // Pressing twice does no harm to the record, since `confirm` returns a submission that is no
    // longer pending unchanged.
    confirm(asked.company, asked.form, asked.submission);
    return welcome(c, asked.company, asked.form);
  });

  local.get('/signup/:company/:form', forAnybody, (c) => {
    const { company, form } = findForm(c.var, c.req.param());
    if (!takesSignups(company, form)) return closed(c, company, form);
    // The same fields are asked for here and read in the POST below. If the two differed, a
    // required field could be missing from the page and yet be reported as wrong.
    const fields = askedFields(company, form);
    return showForm(c, company, form, signupMarkup({ ...form, fields }));
  });

  local.post('/signup/:company/:form', forAnybody, takesForm(), (c) => {
    const { company, form } = findForm(c.var, c.req.param());
    if (!takesSignups(company, form)) return closed(c, company, form);
    const fields = askedFields(company, form);
    // Of a key that was sent twice the last value stays. The hidden consent field is among the
    // entries too, and `hasReadOtherWords` needs it there.
    const entered = Object.fromEntries(c.var.form);
    const { profile, wrong } = readEntered(fields, entered);
    // Changed words bring the form back even when every field is right. The page then carries the
    // digest of the new words, so sending it once more goes through.
    if (wrong.length > 0 || hasReadOtherWords(entered, form)) {
      return showForm(c, company, form, signupMarkup({ ...form, fields }, entered, wrong));
    }
    const { status } = signUp(company, form, profile);
    // Who is blocked is told the same as everybody: strangers shall not learn of it.
    const mustConfirm = status === 'pending' || (status === 'suppressed' && form.doubleOptIn);
    // With double opt-in, a blocked address and a new one both read that a mail was sent. Without
    // it, both read that they are subscribed. Somebody who left earlier is pending in either case
    // and is told of the mail.
    return mustConfirm ? thanks(c, company, form, 'confirmByMail') : welcome(c, company, form);
  });
}

function findForm(service: ServiceContext, address: { company: string; form: string }) {
  const owner = findCompanyBySlug(service, address.company);
  if (!owner) throw notFound();
  // Adding the organization turns the service's context into a company's, which the stores ask
  // for.
  const company = { ...service, organizationId: owner.id };
  return { company, form: signupFormsOf(company).get(address.form) };
}

/**
 * The address of a link names no company, so the organization comes from the grant in the token.
 * Gives undefined when the token yields no grant.
 */
function findAsked(service: ServiceContext, token: string) {
  const grant = confirmationTokens.peek(service, token);
  if (!grant) return undefined;
  const company = { ...service, organizationId: grant.organizationId };
  const submission = submissionsOf(company).get(grant.submissionId);
  const form = signupFormsOf(company).get(submission.formId);
  return { company, submission, form, t: HOSTED_TEXTS.text.bind(null, form.language) };
}

/** None while the company's mail is stopped: nobody could be asked to confirm. */
function takesSignups(company: CompanyContext, { status, archived }: StoredForm): boolean {
  // All three must hold: a draft, an archived form and a suspended company each show the closed
  // page.
  return status === 'active' && !archived && !sendingStandingOf(company).suspension;
}

function showForm(
  c: Context,
  company: CompanyContext,
  { language, name: title }: StoredForm,
  body: ReturnType<typeof signupMarkup>,
) {
  return subscriberPage(c, company, { language, title, body, framedAnywhere: true });
}

function welcome(c: Context, company: CompanyContext, form: StoredForm) {
  return thanks(c, company, form, 'subscribed');
}

function thanks(
  c: Context,
  company: CompanyContext,
  { language, successMessage }: StoredForm,
  news: 'subscribed' | 'confirmByMail',
) {
  const t = HOSTED_TEXTS.text.bind(null, language);
  // The company's own message replaces only the news of being subscribed. A form that says
  // "Welcome!" still tells a pending subscriber to open the link in the mail, or they would never
  // confirm.
  const said = news === 'subscribed' && successMessage ? successMessage : t(news);
  const body = html`<p dir="auto" role="status">${said}</p>`;
  return subscriberPage(c, company, { language, title: t('thanks'), body, framedAnywhere: true });
}

function closed(c: Context, company: CompanyContext, { language }: StoredForm) {
  const t = HOSTED_TEXTS.text.bind(null, language);
  const body = html`<p>${t('closedLead')}</p>`;
  return subscriberPage(c, company, { language, title: t('closed'), body, framedAnywhere: true });
}

/** Nobody's language is known here. */
function expired(c: Context) {
  // Without a grant there is no form to take a language from, so English and Arabic are shown
  // together.
  const { en, ar } = { en: HOSTED_TEXTS.of('en'), ar: HOSTED_TEXTS.of('ar') };
  const title = `${en.expired} · ${ar.expired}`;
  return c.html(localPage({ title, lead: [en.expiredLead, ar.expiredLead], body: html`` }), 404);
}
