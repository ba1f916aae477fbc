/*
 * Frames the bookings area: it checks access, loads the overview, and shows the tabs with the page
 * that the address names. The overview is loaded once above the tabs and handed down to the pages,
 * and a page that changes something calls back to have it reloaded. The address decides the open
 * section, and the frame keeps only which section has its create dialog open.
 */
import { CalendarClock, Clock, Globe, Plus, Shapes } from 'lucide-react';
import { useState } from 'react';
import { Navigate, Route, Routes, useParams } from 'react-router';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { usePeople } from '#core/resources/use-people.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { BookingAvailabilityPage } from './availability/availability-page.tsx';
import { useBookingsText } from './booking-texts.ts';
import { useBookingPermissions, useBookingsApi } from './bookings-api.ts';
import { BookingsList } from './list/bookings-list.tsx';
import { BookingReadinessNotice } from './parts/readiness-notice.tsx';
import { BookingTypesList } from './types/booking-types-list.tsx';
import { BookingWidgetPage } from './widget/widget-page.tsx';

/**
 * The order here is the order of the tabs. The keys are also the address segments below bookings
 * and must match the route paths further down; the empty key is the list at the index route.
 */
const SECTIONS = {
  '': { label: 'tabBookings', icon: <CalendarClock /> },
  types: { label: 'tabTypes', icon: <Shapes /> },
  availability: { label: 'tabAvailability', icon: <Clock /> },
  widget: { label: 'tabWidget', icon: <Globe /> },
} as const;

type Section = keyof typeof SECTIONS;

export function BookingsArea() {
  const { organizationId } = useWorkspace();
  const { visible } = useBookingPermissions();
  // The loading sits in a component of its own, so nothing is fetched for a member without access.
  // Replacing the history entry keeps the Back button from returning to an address that redirects
  // again.
  return visible ? <OpenedArea /> : <Navigate to={companyHomePath(organizationId)} replace />;
}

function OpenedArea() {
  const api = useBookingsApi();
  // The members in the overview are also passed to usePeople through the last callback.
  const overview = usePeople(
    () => api.overview(),
    [api],
    ({ members }) => members,
  );
  return (
    <Page>
      <ResourceView resource={overview} keep>
        {(loaded) => <AreaFrame overview={loaded} onChanged={overview.reload} />}
      </ResourceView>
    </Page>
  );
}

function AreaFrame({ overview, onChanged }: { overview: BookingsOverview; onChanged(): void }) {
  const { b } = useBookingsText();
  const { organizationId, go } = useWorkspace();
  // Holds the section whose dialog is open instead of a yes or no, so a dialog asked for under
  // types does not appear over the bookings list. Closed has to be null, because the empty string
  // already means the list.
  const [creatingIn, setCreatingIn] = useState<Section | null>(null);
  const { can } = overview;
  // Only those who can manage get the widget tab; its route below is held back by the same
  // condition, and the two must stay in step.
  const sections = (Object.keys(SECTIONS) as Section[]).filter(
    (one) => one !== 'widget' || can.manage,
  );
  // Only the first part of the remaining path counts: "types/abc" gives "types", and the index
  // address gives an empty string.
  const segment = useParams()['*']?.split('/')[0];
  // A segment that is unknown or not permitted falls back to the list, so a tab is selected while
  // the catch-all route redirects there.
  const section = sections.find((one) => one === segment) ?? '';
  // Bookings and types have separate rights: the list asks for can.create and types for
  // can.manage. In the other two sections this is false, so the header gets no button.
  const mayCreate = section === '' ? can.create : section === 'types' && can.manage;
  // Shared by the list and the types page. Each sees creating as true only while its own section
  // is the one stored.
  const creating = {
    overview,
    onChanged,
    creating: creatingIn === section,
    // A page can open or close only the dialog of the current section, because the section is
    // filled in here and not passed by the page.
    onCreating: (isCreating: boolean) => setCreatingIn(isCreating ? section : null),
  };
  const action = mayCreate && (
    <PrimaryButton icon={<Plus />} onClick={() => setCreatingIn(section)}>
      {b(section === '' ? 'newBooking' : 'newType')}
    </PrimaryButton>
  );
  return (
    <>
      <PageHeader service title={b('title')} lead={b('lead')} actions={action} />
      {section !== 'availability' && (
        <BookingReadinessNotice
          overview={overview}
          widget={section === 'widget'}
          onChanged={onChanged}
        />
      )}
      <PageSections
        label={b('title')}
        items={sections.map((value) => ({
          value,
          label: b(SECTIONS[value].label),
          icon: SECTIONS[value].icon,
        }))}
        value={section}
        onChange={(chosen) => go(chosen ? `bookings/${chosen}` : 'bookings')}
      >
        <Routes>
          <Route index element={<BookingsList {...creating} />} />
          <Route path="types" element={<BookingTypesList {...creating} />} />
          <Route path="availability" element={<BookingAvailabilityPage overview={overview} />} />
          {can.manage && (
            <Route
              path="widget"
              element={<BookingWidgetPage overview={overview} onSaved={onChanged} />}
            />
          )}
          <Route
            path="*"
            element={<Navigate to={`${companyHomePath(organizationId)}/bookings`} replace />}
          />
        </Routes>
      </PageSections>
    </>
  );
}
