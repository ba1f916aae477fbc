/*
 * Answers the browser on the public booking pages and on the page of a single booking. Each page
 * or form handler first resolves its address: findPage and findOffer go by link names, findOwn by
 * the token. Where a whole page is wanted, a failed lookup shows the bilingual 404 page; where the
 * page script is calling, it throws a refusal instead. Successful form posts answer with a url
 * that the script follows, and both routes for times end in showTimes.
 */
import type { Context } from 'hono';
import {
  PublicBookingRequest,
  PublicSlotQuery,
  VisitorCancelRequest,
  VisitorRescheduleRequest,
} from '#contracts/bookings/booking-forms.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { instantIn, timeZoneSchema } from '#contracts/weekly-hours.ts';
import { visitorLink, visitorTokens } from '#service/areas/bookings/booking-links.ts';
import {
  bookingsOf,
  canHost,
  getType,
  type StoredType,
  zoneOf,
} from '#service/areas/bookings/booking-records.ts';
import { freeSlots } from '#service/areas/bookings/free-slots.ts';
import { actOn } from '#service/areas/bookings/life/booking-actions.ts';
import { entranceLink } from '#service/areas/bookings/life/booking-places.ts';
import { VISITOR_TEXTS } from '#service/areas/bookings/visitor-texts.ts';
import { findCompanyBySlug } from '#service/areas/companies/slugs.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS, hasPassed } from '#service/frame/clock.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { localPage } from '#service/web/local-page.ts';
import { bookAsVisitor, hostsChosen, moveAsVisitor, offeredTypes } from './booking-as-visitor.ts';
import {
  bookingForm,
  DAYS_SHOWN,
  ownBooking,
  paragraph,
  timeChoices,
  typeList,
} from './booking-page.ts';
import { showPage, type Viewing, viewingOf } from './page-frame.ts';
import { PAGE_SCRIPT, WIDGET_SCRIPT } from './page-style-and-scripts.ts';
import { visitorMay } from './when-visitors-may-cancel.ts';

/**
 * The widget script contains Arabic words and runs on other websites. Without the charset, a
 * browser could decode it in the encoding of the page that includes it.
 */
const SCRIPT = { 'Content-Type': 'text/javascript; charset=utf-8' };

type Request = Context<PublicEnv>;

/** The company's booking page, which its widget frames. */
export function serveBookingPage({ local }: AreaHost): void {
  local.get('/booking-page.js', forAnybody, (c) => c.body(PAGE_SCRIPT, 200, SCRIPT));
  // The widget resolves "book/…" against its own script address, so this route has to stay in the
  // same folder as /book/:company.
  local.get('/booking-widget.js', forAnybody, (c) => c.body(WIDGET_SCRIPT, 200, SCRIPT));

  local.get('/book/:company', forAnybody, (c) => {
    const viewing = findPage(c);
    if (!viewing) return gone(c);
    return showPage(
      c,
      viewing,
      viewing.t('book'),
      typeList(viewing, c.req.path, offeredTypes(viewing.company)),
    );
  });

  local.get('/book/:company/:type', forAnybody, (c) => {
    const offer = findOffer(c);
    if (!offer) return gone(c);
    const { viewing, type } = offer;
    return showPage(c, viewing, type.name, bookingForm(viewing, c.req.path, type));
  });

  local.get('/book/:company/:type/times', forAnybody, (c) => {
    // The page script reads a failure here as JSON with an error code, so a missing offer throws
    // rather than returning the HTML of gone.
    const { viewing, type } = found(findOffer(c));
    return showTimes(c, viewing, type);
  });

  local.post('/book/:company/:type', forAnybody, async (c) => {
    const request = PublicBookingRequest.parse(await c.req.json());
    const { viewing, type } = found(findOffer(c));
    const { id } = bookAsVisitor(viewing, type, request, c.env.address);
    // The query is added to the visitor link so that language, colour and embedding survive the
    // step from the form to the booking's own page.
    return c.json({ url: visitorLink(viewing.company, id) + viewing.query() });
  });
}

/** A visitor's own booking, which stays within reach when the booking page is switched off. */
export function serveVisitorPage({ local }: AreaHost): void {
  local.get('/booking/:token', forAnybody, (c) => {
    const own = findOwn(c);
    if (!own) return gone(c);
    const { viewing, company, booking } = own;
    const body = ownBooking(viewing, c.req.path, booking, {
      zone: zoneOf(company, booking),
      may: visitorMay(company, booking),
    });
    // A request nobody answered keeps the status "pending" in the record; only the page tells it
    // apart. Pending for 10:00 and opened at 10:05, it shows news_unanswered. Any other status
    // goes straight into the text key, so a new status needs its own news_ text.
    const isUnanswered = booking.status === 'pending' && hasPassed(company.clock, booking.startsAt);
    const news = isUnanswered ? 'unanswered' : booking.status;
    return showPage(c, viewing, viewing.t(`news_${news}`), body);
  });

  local.get('/booking/:token/times', forAnybody, (c) => {
    const { viewing, company, booking } = found(findOwn(c));
    const type = getType(company, booking.typeId ?? '');
    const { id: movingId, hostUserId } = booking;
    // The visitor stays with the same host while that person can still host; otherwise the times
    // of all the type's hosts are offered. Because a wish is passed on, showTimes ignores any host
    // in the query.
    const hostIds = canHost(company, hostUserId) ? [hostUserId] : type.hostUserIds;
    return showTimes(c, viewing, type, { hostIds, movingId });
  });

  local.post('/booking/:token/cancel', forAnybody, async (c) => {
    const request = VisitorCancelRequest.parse(await c.req.json());
    const { company, booking, url } = found(findOwn(c));
    // A repeated cancellation gets the same answer as the first, without another check of the
    // notice or a second action.
    if (booking.status === 'cancelled') return c.json({ url });
    // Checked again here because the page may have been open since before the deadline. With 60
    // minutes' notice and a start at 10:00, 08:59 still passes (09:59 is before 10:00), while
    // 09:00 is refused because the comparison is strict.
    if (!visitorMay(company, booking).cancel) throw tooLate();
    actOn(company, booking, { action: 'cancel', ...request });
    return c.json({ url });
  });

  local.post('/booking/:token/reschedule', forAnybody, async (c) => {
    const request = VisitorRescheduleRequest.parse(await c.req.json());
    const { company, booking, url } = found(findOwn(c));
    if (!visitorMay(company, booking).reschedule) throw tooLate();
    moveAsVisitor(company, booking, request.startsAt);
    // The url was built from the token in the request, so the visitor returns to the same address
    // after the move.
    return c.json({ url });
  });

  local.post('/booking/:token/join', forAnybody, (c) => {
    const { company, booking } = found(findOwn(c));
    // No body is read; the script follows this url as it does after any other form.
    return c.json({ url: entranceLink(company, booking) });
  });
}

/**
 * Undefined covers an unknown company, one without the bookings module, and one whose relevant
 * switch is off. Callers cannot tell these apart.
 */
function findPage(c: Request): Viewing | undefined {
  const owner = findCompanyBySlug(c.var, c.req.param('company') ?? '');
  if (!owner?.modules.includes('module.bookings')) return undefined;
  // The request's context is copied with the organization replaced, so everything read through
  // viewing.company belongs to the company named in the address.
  const viewing = viewingOf(c, { ...c.var, organizationId: owner.id });
  const { pageEnabled, widgetEnabled } = viewing.settings;
  // The two switches are independent. With the page off and the widget on, an address with embed=1
  // opens and the same address without it does not.
  return (viewing.isEmbedded ? widgetEnabled : pageEnabled) ? viewing : undefined;
}

function findOffer(c: Request) {
  const viewing = findPage(c);
  const wanted = c.req.param('type') ?? '';
  const offered = viewing ? offeredTypes(viewing.company) : [];
  // Current link names are tried across all types before any former one. If one type was renamed
  // from "intro" to "first-call" and another now uses "intro", then "intro" opens the second;
  // without a new holder it would still lead to the first.
  const type =
    offered.find(({ slug }) => slug === wanted) ??
    offered.find(({ formerSlugs }) => formerSlugs?.includes(wanted));
  return viewing && type && { viewing, type };
}

/**
 * The company comes from the token's grant, not from the address, and neither page switch is
 * consulted.
 */
function findOwn(c: Request) {
  const token = c.req.param('token') ?? '';
  const grant = visitorTokens.peek(c.var, token);
  if (!grant) return undefined;
  const company = { ...c.var, organizationId: grant.organizationId };
  const booking = bookingsOf(company).get(grant.id);
  // The booking's language ranks below a lang in the link but above the company's default.
  const viewing = viewingOf(c, company, booking.locale);
  return { company, booking, viewing, url: `/local/booking/${token}${viewing.query()}` };
}

/** A few days, as the visitor's own calendar has them. */
function showTimes(
  c: Request,
  viewing: Viewing,
  type: StoredType,
  wish?: Parameters<typeof freeSlots>[3],
) {
  const zone = timeZoneSchema.parse(c.req.query('zone'));
  // The day depends on the visitor's zone: at 22:30 UTC it is already tomorrow in Riyadh, three
  // hours ahead.
  const today = dayInZone(c.var.clock.now(), zone);
  const horizon = c.var.clock.now() + type.maxAdvanceDays * DAY_MS;
  const asked = c.req.query('from');
  // The schema describes a range, but only its start and the host are used, so the same day fills
  // both ends.
  const { from: first, host } = PublicSlotQuery.parse({
    from: asked ?? today,
    to: asked ?? today,
    host: c.req.query('host'),
  });
  const free = (from: string, until: number) =>
    freeSlots(
      viewing.company,
      type,
      [instantIn(zone, from), until],
      wish ?? { hostIds: hostsChosen(type, host) },
    );
  const pageFrom = (from: string) => {
    // Days are added on the calendar before becoming an instant, so the page still ends on a day
    // boundary when a clock change makes a day 23 or 25 hours long.
    const end = instantIn(zone, addDays(from, DAYS_SHOWN));
    return { from, slots: free(from, end), isLast: end >= horizon };
  };
  const near = pageFrom(first);
  // Nobody is greeted by empty days while later ones have room.
  const isSearched = !asked && near.slots.length === 0;
  // Searches from the first day to the booking horizon and keeps only the first slot, which relies
  // on freeSlots returning the earliest one first.
  const [later] = isSearched ? free(first, horizon) : [];
  // A slot found further on restarts the page at its day. When the search found nothing, the empty
  // page is marked as the last, since there is nothing to leaf through to. A day the visitor asked
  // for is shown as it is, even if empty.
  const page = later
    ? pageFrom(dayInZone(later, zone))
    : { ...near, isLast: near.isLast || isSearched };
  return c.html(timeChoices(viewing, { ...page, zone, today }));
}

/**
 * Turns a failed lookup into a thrown refusal, for routes that answer a script rather than show a
 * page.
 */
function found<Thing>(thing: Thing | undefined): Thing {
  if (!thing) throw notFound();
  return thing;
}

/** The same for a company that does not exist and for one that has its page off. */
function gone(c: Request) {
  // Both languages are shown, because without a company or booking there are no settings to choose
  // one by.
  const { en, ar } = { en: VISITOR_TEXTS.of('en'), ar: VISITOR_TEXTS.of('ar') };
  const page = localPage({
    title: en.gone,
    lead: [en.goneLead, `${ar.gone}. ${ar.goneLead}`],
    body: paragraph(null),
  });
  return c.html(page, 404);
}

/**
 * Returns the refusal, so callers must throw it. The page script looks its code up as err_TOO_LATE
 * and falls back to err_other.
 */
function tooLate() {
  return conflict('TOO_LATE', 'This booking can no longer be changed by its visitor.');
}
