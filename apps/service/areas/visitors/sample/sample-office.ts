/*
 * Opens the sample company's public office, then sets up its visitor areas, its staff and AI
 * desks, and a short past of walk-ins, a ban and conversations. The past is built from the sample
 * visits, so these must be stored beforehand. The sample office must be published too, since
 * saving an area checks its place and seats against the published plan.
 */
import type { input } from 'zod';
import { VisitorArea } from '#contracts/visitors/public-office.ts';
import { visitsOf } from '#service/areas/guests/visits.ts';
import { bansOf } from '#service/areas/visitors/bans.ts';
import { aiDeskOf, saveAiDesk, staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { officeOptions } from '#service/areas/visitors/office-admin/offers.ts';
import { changeOffice, changeStaffDesk } from '#service/areas/visitors/office-admin/set-up.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { officeConversationsOf, walkInsOf } from '#service/areas/visitors/office-visitors.ts';
import { saveVisitorArea } from '#service/areas/visitors/visitor-areas.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';

/**
 * Given in the schema's input form: the world is added when they are saved, and parsing deals with
 * the other fields left out. The ids must exist in the sample office, or saving a new area is
 * refused.
 */
const AREAS: Omit<input<typeof VisitorArea>, 'worldId'>[] = [
  {
    areaType: 'zone',
    areaId: 'zone-lobby',
    kind: 'reception',
    label: 'Reception',
    voice: { voiceMode: 'mixed_service' },
  },
  {
    areaType: 'zone',
    areaId: 'zone-waiting-lounge',
    kind: 'lounge',
    label: 'Guest lounge',
    seatIds: ['waiting-lounge-sofa-1', 'waiting-lounge-seat-1', 'waiting-lounge-seat-2'],
    voice: { voiceMode: 'social_voice', trigger: 'zone', visitorToVisitor: 'allow' },
  },
  {
    areaType: 'room',
    areaId: 'customer-team',
    kind: 'support',
    label: 'Customer desks',
    voice: { voiceMode: 'mixed_service' },
  },
  {
    areaType: 'room',
    areaId: 'forum',
    kind: 'event_hall',
    label: 'Event hall',
    voice: { voiceMode: 'public_event', trigger: 'zone' },
  },
];

/**
 * The first entry names the sample person, the second the seat that serves as their desk.
 */
const DESKS = [
  ['support', 'customer-team-seat-1'],
  ['sales', 'customer-team-seat-4'],
] as const;

/** By the number of the sample's visit. */
const TALKS = [
  [7, 'sales', 'voice', 'declined'],
  [3, 'sales', 'voice', 'ended'],
  [2, 'support', 'voice', 'missed'],
  [14, 'support', 'text', 'ended'],
] as const;

export function addSampleOffice(company: CompanyContext): void {
  openOffice(company);
  for (const area of AREAS) {
    saveVisitorArea(company, VisitorArea.parse({ ...area, worldId: SAMPLE_OFFICE_ID }));
  }
  for (const [key, deskEntityId] of DESKS) {
    // The present desk is spread first, so whatever is not named here keeps its value. Only the
    // support person takes support.
    changeStaffDesk(company, {
      ...staffDeskOf(company, samplePerson(key).accountId),
      worldId: SAMPLE_OFFICE_ID,
      deskEntityId,
      visibleToVisitors: true,
      seesVisitors: true,
      takesSupport: key === 'support',
    });
  }
  // The version is set outright here, not counted up from the desk that was read.
  saveAiDesk(company, {
    ...aiDeskOf(company, sampleId('ai noor')),
    visible: true,
    greeting: 'Welcome to Cedar & Palm. How can I help?',
    version: 1,
  });
  addPast(company);
}

function openOffice(company: CompanyContext): void {
  const { name, timezone } = companiesIn(company).get(company.organizationId);
  // The first widget and the first booking type on offer are used. A company with none gets null
  // for that setting.
  const { widgets, bookingTypes } = officeOptions(company);
  // Starting from the present settings carries along their version and the pause on visitor voice,
  // which are not set here.
  changeOffice(company, {
    ...officeSettingsOf(company),
    enabled: true,
    worldId: SAMPLE_OFFICE_ID,
    welcomeTitle: `Welcome to ${name}`,
    welcomeMessage: 'Come in and look around. Our customer team sits just behind the lobby.',
    maxConcurrent: 20,
    allowFloors: false,
    // Around the clock, so that the door can be tried at any hour.
    hours: {
      timezone,
      windows: [
        { days: ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'], start: '00:00', end: '23:59' },
      ],
    },
    supportWidgetId: widgets[0]?.id ?? null,
    bookingTypeId: bookingTypes[0]?.id ?? null,
    links: [{ label: 'Our projects', url: 'https://sample.example/projects' }],
  });
}

function addPast(company: CompanyContext): void {
  // The number is the visit's position in the list of sample stories, counted from zero: 7 is
  // Victor's revoked tour, 14 is Salma's general visit.
  const visit = (number: number) => visitsOf(company).get(sampleId(`visit ${number}`));
  for (const { id, createdAt } of [visit(7), visit(14)]) {
    // The visit's id stands in for the digest that the door would otherwise keep.
    walkInsOf(company).save({ id, visitorKey: id, arrivedAt: createdAt });
  }
  const { id, displayName } = visit(7);
  const reason = 'Advertised to other visitors';
  // The visitor key has to equal the one in the walk-in above, since a ban holds against that key.
  // A null expiry gives no date on which it would run out.
  bansOf(company).save({ id, displayName, reason, visitorKey: id, expiresAt: null });
  for (const [number, key, mode, status] of TALKS) {
    const { id: visitId, displayName: visitorName, createdAt: startedAt } = visit(number);
    const { accountId: targetId, name: targetName } = samplePerson(key);
    // A talk starts at the moment its visit was created, so the two keep their distance from now
    // together.
    const talk = { visitId, visitorName, targetId, targetName, mode, status, startedAt };
    officeConversationsOf(company).save({
      ...talk,
      id: sampleId(`talk ${number}`),
      with: 'member',
    });
  }
}
