/*
 * Renders the public booking pages piece by piece: the list of types, the form for one, the times
 * to choose from and the visitor's own booking. The forms hold an empty `times` element whose
 * `data-address` says where the choices come from; `timeChoices` renders them as radio buttons
 * named `startsAt`, which are sent along with the form around them. Values enter through hono's
 * `html` tag, which escapes plain strings, so markup that is nested must itself come from `html`.
 */
import { html } from 'hono/html';
import { BOOKING_GUEST_LENGTHS } from '#contracts/bookings/booking-limits.ts';
import { VISITOR_FIELDS } from '#contracts/bookings/bookings.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { formatMinutes, formatPeriod } from '#rules/texts/formats.ts';
import {
  canHost,
  hostOf,
  presentHost,
  type StoredBooking,
  type StoredType,
} from '#service/areas/bookings/booking-records.ts';
import { timeFormat } from '#service/areas/bookings/visitor-texts.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import type { Markup } from '#service/web/local-page.ts';
import type { Viewing } from './page-frame.ts';

/**
 * Also the step of the earlier and later buttons. Whoever gathers the slots has to cover as many
 * days, or turning the page would skip or repeat some.
 */
export const DAYS_SHOWN = 4;

/**
 * `notes` is missing because `field` gives it a textarea, which has no type.
 */
const INPUT_TYPES = { name: 'text', email: 'email', phone: 'tel', company: 'text' };
const ICONS = {
  calendar: '📅',
  video: '🎥',
  phone: '📞',
  briefcase: '💼',
  users: '👥',
  home: '🏠',
  star: '⭐',
  chat: '💬',
};

/** Visitors choose a host without learning an account's id. */
export function hostToken(type: StoredType, userId: string): string {
  // The same type and account give the same token, which is how `hostsChosen` finds the host again
  // without storing anything. The type's id is part of it, so one host has different tokens under
  // different types. Changing the recipe makes choices in pages already open match nobody.
  return digest(`${type.id} ${userId}`).slice(0, 16);
}

export function typeList(viewing: Viewing, base: string, types: StoredType[]) {
  const cards = types.map(
    (
      type,
    ) => html`<a class="card" style="--mark: ${type.color}" href="${base}/${type.slug}${viewing.query()}">
      <h2><span aria-hidden="true">${ICONS[type.icon]}</span> <bdi>${type.name}</bdi></h2>
      ${aboutType(viewing, type)}
    </a>`,
  );
  return html`${paragraph(viewing.settings.intro)} ${cards.length > 0 ? cards : paragraph(viewing.t('nothingOffered'))}`;
}

export function bookingForm(viewing: Viewing, path: string, type: StoredType) {
  const { t, query, language } = viewing;
  // Hidden fields are not rendered; `guestOf` goes by the same settings when the answer arrives.
  const asked = VISITOR_FIELDS.filter((name) => type.fields[name] !== 'hidden');
  // `requestKey` is drawn once per rendering. Sending the same page twice therefore leads to one
  // booking, while a page loaded anew can make another.
  const fields = html`
    <section class="card">
      <h2>${t('chooseTime')}</h2>
      ${type.assignment === 'visitor_choice' ? hostChoice(viewing, type) : ''}
      <div class="times" data-address="${path}/times${query()}"></div>
    </section>
    <section class="card">
      <h2>${t('yourDetails')}</h2>
      ${field(viewing, 'name', true)} ${field(viewing, 'email', true)}
      ${asked.map((name) => field(viewing, name, type.fields[name] === 'required'))}
    </section>
    <input name="website" hidden autocomplete="off" />
    <input type="hidden" name="locale" value="${language}" />
    <input type="hidden" name="requestKey" value="${randomSecret()}" />`;
  return html`${aboutType(viewing, type)} ${form(path + query(), fields, t('send'), { isMain: true })}`;
}

interface TimesPage extends Record<'zone' | 'from' | 'today', string> {
  slots: string[];
  /** Nothing can be booked beyond its days. */
  isLast: boolean;
}

export function timeChoices(
  { t, language }: Viewing,
  { slots, zone, from, today, isLast }: TimesPage,
) {
  // In UTC on purpose: a day without a time is read as midnight UTC, and in a zone west of it the
  // 5th would be labelled the 4th. The clock times below do use the visitor's zone.
  const dayName = timeFormat(language, 'UTC', { weekday: 'long', day: 'numeric', month: 'long' });
  const time = timeFormat(language, zone, { timeStyle: 'short' });
  // The zone decides the day: a slot at 23:30 UTC belongs to the next day in Berlin.
  const dayOf = (slot: string) => dayInZone(slot, zone);
  const choice = (slot: string) => html`<label class="slot">
    <input type="radio" name="startsAt" value="${slot}" required />${time.format(new Date(slot))}
  </label>`;
  // A set keeps the order of first appearance, so the days follow the order of the slots, and a
  // day without slots gets no heading.
  const days = [...new Set(slots.map(dayOf))].map(
    (day) => html`<fieldset>
      <legend>${dayName.format(new Date(day))}</legend>
      ${slots.filter((slot) => dayOf(slot) === day).map(choice)}
    </fieldset>`,
  );
  // Says that nothing is offered only when there is no page to turn to on either side. Otherwise
  // other days may still have times.
  const nothing = from <= today && isLast ? 'nothingOffered' : 'noTimes';
  // From the 10th, the buttons lead to the 6th and the 14th. Going back ends at today, going on
  // ends with `isLast`.
  return html`<p class="quiet">${t('inZone', { zone: zone.replaceAll('_', ' ') })}</p>
    ${days.length > 0 ? days : paragraph(t(nothing))}
    <div class="turn">
      <button type="button" id="earlier" data-from="${addDays(from, -DAYS_SHOWN)}" ${from <= today ? 'disabled' : ''}>${t('earlier')}</button>
      <button type="button" id="later" data-from="${addDays(from, DAYS_SHOWN)}" ${isLast ? 'disabled' : ''}>${t('later')}</button>
    </div>`;
}

/**
 * `may` is decided by the caller; here it merely shows or leaves out the two forms.
 */
export function ownBooking(
  viewing: Viewing,
  path: string,
  booking: StoredBooking,
  { zone, may }: { zone: string; may: Record<'cancel' | 'reschedule', boolean> },
) {
  const { t, query, company, language } = viewing;
  // Does not look at the clock, so the button is there long before the start. The opening time is
  // kept by `entranceLink`.
  const hasEntrance =
    booking.status === 'confirmed' &&
    (booking.meetingId || booking.locationKind === 'velkari_world');
  const host = presentHost(company, booking);
  // An empty holder like the one in `bookingForm`, so moving a booking offers its times in the
  // same way.
  const times = html`<div class="times" data-address="${path}/times${query()}"></div>`;
  const reason = html`<label>${t('reason')} ${t('optional')}<textarea name="reason" maxlength="500"></textarea></label>`;
  const folded = (title: string, inside: Markup) =>
    html`<details class="card"><summary>${title}</summary>${inside}</details>`;
  return html`<section class="card">
      <h2><bdi>${booking.title}</bdi></h2>
      <p>${formatPeriod(booking, language, zone)}</p>
      ${host ? html`<p>${t('host')} <bdi>${host}</bdi></p>` : ''}
      <p class="quiet">${placeText(viewing, booking)}</p>
      <p class="quiet"><bdi>${booking.reference}</bdi></p>
      ${paragraph(booking.cancelReason)}
      ${hasEntrance ? form(`${path}/join`, html``, t('join'), { isMain: true, leaves: true }) : ''}
    </section>
    ${may.reschedule ? folded(t('move'), form(`${path}/reschedule${query()}`, times, t('moveNow'))) : ''}
    ${may.cancel ? folded(t('cancel'), form(`${path}/cancel${query()}`, reason, t('cancelNow'))) : ''}`;
}

/**
 * An empty text leaves no empty paragraph behind. `bdi` keeps a text in the other writing
 * direction from disturbing what surrounds it.
 */
export function paragraph(text: string | null) {
  return text ? html`<p><bdi>${text}</bdi></p>` : html``;
}

function aboutType(viewing: Viewing, type: StoredType) {
  const length = formatMinutes(type.durationMinutes, viewing.language);
  return html`<p class="quiet">${length} · ${placeText(viewing, type)}</p>${paragraph(type.description)}`;
}

/**
 * Works for a type and for a booking, since both have these two fields; a booking shows its own
 * copy, even if the type has changed since.
 */
function placeText({ t }: Viewing, { locationKind, locationText }: StoredType | StoredBooking) {
  return html`${t(locationKind)}${locationText && html`: <bdi>${locationText}</bdi>`}`;
}

function hostChoice({ t, company }: Viewing, type: StoredType) {
  // Hosts who can no longer host are left out, though the type still lists them.
  const options = type.hostUserIds
    .filter((id) => canHost(company, id))
    .map((id) => html`<option value="${hostToken(type, id)}">${hostOf(company, id).name}</option>`);
  // The first choice has an empty value, which `hostsChosen` treats like no token: the type's
  // whole list stays open.
  return html`<label>${t('host')}
    <select name="host"><option value="">${t('anyHost')}</option>${options}</select>
  </label>`;
}

function field({ t }: Viewing, name: keyof typeof BOOKING_GUEST_LENGTHS, isRequired: boolean) {
  // Shared by both kinds of control, so the length limit and the required mark hold for the
  // textarea too.
  const rules = html`name="${name}" maxlength="${BOOKING_GUEST_LENGTHS[name]}" ${isRequired ? 'required' : ''}`;
  const control =
    name === 'notes'
      ? html`<textarea ${rules}></textarea>`
      : html`<input type="${INPUT_TYPES[name]}" ${rules} />`;
  return html`<label>${t(`field_${name}`)} ${isRequired ? '' : t('optional')}${control}</label>`;
}

/**
 * One that `leaves` opens its answer in the whole window, also from inside the widget. Only the page's
 * script can send it, and lets it be pressed.
 */
function form(
  action: string,
  fields: Markup,
  button: string,
  { isMain = false, leaves = false } = {},
) {
  // An empty `target` keeps the answer in the frame that the form is in.
  return html`<form method="post" action="${action}" target="${leaves ? '_top' : ''}">
    ${fields}
    <p role="alert"></p>
    <button type="submit" disabled class="${isMain ? 'filled' : ''}">${button}</button>
  </form>`;
}
