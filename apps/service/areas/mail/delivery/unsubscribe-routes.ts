import type { Context, Hono } from 'hono';
import { html } from 'hono/html';
import { LASTING_REASONS } from '#contracts/mail/audience/contacts.ts';
import type { TextKey } from '#rules/texts/text-table.ts';
import { chooseStatus } from '#service/areas/mail/audience/consent/consent.ts';
import { findSuppression } from '#service/areas/mail/audience/consent/suppressions.ts';
import { saveContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { leaveAsReader } from '#service/areas/mail/audience/contacts/memberships.ts';
import { listsOfReader } from '#service/areas/mail/lists-of-reader.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { subscriberPage } from '#service/areas/mail/subscriber-page.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { takesForm } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { localPage, type Markup } from '#service/web/local-page.ts';
import { LEAVING_TEXTS } from './leaving-texts.ts';
import { recordMailEvent } from './mail-events.ts';
import { findMail, readerAddress } from './tracking.ts';
import { mailingCompanyOf } from './writing.ts';

/** A mere visit changes nothing: filters open every link of a mail before its reader does. */
export function serveLeaving(local: Hono<PublicEnv>): void {
  local.get('/mail/unsubscribe/:token', forAnybody, (c) =>
    unlessLeft(c, c.var, (leaving) => {
      const { unsubscribeBehavior } = mailSettingsOf(leaving.company);
      return unsubscribeBehavior === 'preference_center' ? showChoice(leaving) : showLeave(leaving);
    }),
  );

  // Mail programs post here too, for the button of their own.
  local.post('/mail/unsubscribe/:token', forAnybody, takesForm(), (c) => {
    const leaving = findLeaving(c, c.var);
    return leaving ? leaveAll(leaving) : gone(c);
  });

  local.get('/mail/preferences/:token', forAnybody, (c) => unlessLeft(c, c.var, showChoice));

  local.post('/mail/preferences/:token', forAnybody, takesForm(), (c) => {
    const leaving = findLeaving(c, c.var);
    if (!leaving) return gone(c);
    if (isClosedForGood(leaving)) return showLeft(leaving);
    const [shown, kept] = [c.var.form.getAll('shown'), c.var.form.getAll('list')];
    for (const { id } of leaving.lists) {
      // Not one that has begun to bring mail while the page stood open.
      const isLeft = shown.includes(id) && !kept.includes(id);
      if (isLeft) leaveAsReader(leaving.company, id, leaving.contactId);
    }
    // Who keeps nothing expects nothing more, and some mail goes to people on no list.
    if (kept.length === 0) return leaveAll({ ...leaving, lists: [] });
    keepSome(leaving);
    return leaving.show('choiceTitle', 'choiceSaved');
  });
}

type Leaving = NonNullable<ReturnType<typeof findLeaving>>;

/** Who has left and looks again reads that it holds. */
function unlessLeft(
  c: Context,
  service: ServiceContext,
  answer: (leaving: Leaving) => ReturnType<Leaving['show']>,
) {
  const leaving = findLeaving(c, service);
  if (!leaving) return gone(c);
  const { company, mail } = leaving;
  // Whom a member has blocked may still leave, and stays away once the block is lifted.
  const hasLeft =
    findContact(company, mail.email)?.status === 'unsubscribed' ||
    findSuppression(company, mail.email)?.reason === 'unsubscribe' ||
    isClosedForGood(leaving);
  return hasLeft ? showLeft(leaving) : answer(leaving);
}

/** Nothing can be kept here: no marketing mail goes to whoever reported one as spam. */
function isClosedForGood({ company, mail }: Leaving): boolean {
  const reason = findSuppression(company, mail.email)?.reason;
  return reason !== undefined && LASTING_REASONS.has(reason);
}

function leaveAll(leaving: Leaving) {
  recordMailEvent(leaving.company, leaving.mail.id, { type: 'unsubscribed' });
  return showLeft(leaving);
}

/** Whoever meant one letter only, and left everything at one press, keeps the others here. */
function showLeft(leaving: Leaving) {
  const { t, lists, show } = leaving;
  const choice = html`<p>${t('keepSome')}</p>${choiceForm(leaving, { isTicked: false })}`;
  const hasChoice = lists.length > 0 && !isClosedForGood(leaving);
  return show('leftTitle', 'leftLead', hasChoice ? choice : undefined);
}

/** The link came to their own mailbox, so this is their own word, and outlasts what lists say. */
function keepSome({ company, mail, t }: Leaving) {
  const contact = findContact(company, mail.email);
  if (!contact) return;
  const given = { source: t('choiceTitle'), said: 'yes' } as const;
  saveContact(company, chooseStatus(company, contact, 'subscribed', given));
}

function findLeaving(c: Context, service: ServiceContext) {
  const own = findMail(service, c.req.param('token') ?? '');
  if (!own) return undefined;
  const { company, mail } = own;
  const contact = findContact(company, mail.email);
  const language = contact?.locale ?? mailSettingsOf(company).defaultLanguage;
  const values = { company: mailingCompanyOf(company).name, email: mail.email };
  const t = (key: TextKey<typeof LEAVING_TEXTS>) => LEAVING_TEXTS.text(language, key, values);
  const addressOf = readerAddress(company, mail.id);
  const button = (text: string) =>
    html`<form method="post" action="${addressOf('unsubscribe')}"><button>${text}</button></form>`;
  return {
    ...own,
    t,
    contactId: contact?.id ?? '',
    lists: contact ? listsOfReader(company, contact.id) : [],
    choiceAddress: addressOf('preferences'),
    form: button(t('leave')),
    formForAll: button(t('leaveAll')),
    show: (title: Parameters<typeof t>[0], lead: Parameters<typeof t>[0], body: Markup = html``) =>
      subscriberPage(c, company, {
        language,
        title: t(title),
        body: html`<p>${t(lead)}</p>${body}`,
      }),
  };
}

const showLeave = ({ form, show }: Leaving) => show('leaveTitle', 'leaveLead', form);

function showChoice(leaving: Leaving) {
  const { lists, formForAll, show } = leaving;
  if (lists.length === 0) return showLeave(leaving);
  const choice = choiceForm(leaving, { isTicked: true });
  return show('choiceTitle', 'choiceLead', html`${choice}${formForAll}`);
}

function choiceForm({ t, lists, choiceAddress }: Leaving, { isTicked }: { isTicked: boolean }) {
  const boxes = lists.map(
    ({ id, name }) =>
      html`<input type="hidden" name="shown" value="${id}" />
        <label><input type="checkbox" name="list" value="${id}" ${isTicked ? 'checked' : ''} /><bdi>${name}</bdi></label>`,
  );
  return html`<form method="post" action="${choiceAddress}">
    ${boxes}<button>${t('saveChoice')}</button>
  </form>`;
}

function gone(c: Context) {
  c.status(404);
  return c.html(
    localPage({
      title: 'This link no longer works · لم يعد هذا الرابط يعمل',
      lead: ['Open the link in a newer email.', 'افتح الرابط من رسالة أحدث.'],
      body: html``,
    }),
  );
}
