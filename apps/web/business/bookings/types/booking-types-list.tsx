/*
 * Lists the booking types as cards and opens the dialogs that create, edit or archive them. The
 * caller decides whether the dialog for a new type is open, while the types being edited or
 * archived are held here. After a change the dialogs call onChanged, and the reloaded overview
 * brings the new types back to the cards. The cards share one clipboard, so the mark for a copied
 * link moves from card to card.
 */
import { CalendarClock } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { Swatch } from '#business/bookings/parts/booking-marks.tsx';
import { CopyButton, LinkRow, useCopied } from '#business/bookings/parts/link-row.tsx';
import type { SectionProps } from '#business/bookings/parts/section-props.ts';
import type { BookingTypeRecord } from '#contracts/bookings/booking-forms.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { BOOKING_TYPE_STATUS_TONES } from '#rules/bookings/booking-rules.ts';
import { formatCount, formatMinutes, joinNames } from '#rules/texts/formats.ts';
import { BookingTypeEditor } from './type-editor.tsx';
import './booking-types.css';

export function BookingTypesList({ overview, onChanged, creating, onCreating }: SectionProps) {
  const { b } = useBookingsText();
  const clipboard = useCopied();
  // Keeps the record as it was when the menu was used. The editor is given the entry with the same
  // id from the current list, so it sees a newer version after a reload, and falls back to this
  // record if the list no longer has it.
  const [editing, setEditing] = useState<BookingTypeRecord | null>(null);
  // The dialog needs only the id and name, so the record is used as it was picked.
  const [archiving, setArchiving] = useState<BookingTypeRecord | null>(null);
  const { types, can } = overview;
  // Choosing an item only sets state and so opens a dialog; the menu itself sends nothing.
  const menuOf = (type: BookingTypeRecord) => (
    <OverflowMenu
      label={b('typeActions', { name: type.name })}
      items={[
        { key: 'edit', label: b('edit'), onSelect: () => setEditing(type) },
        { key: 'archive', label: b('archive'), tone: 'danger', onSelect: () => setArchiving(type) },
      ]}
    />
  );
  // A type's `gone` hosts are those missing from the members, and are worked out only for people
  // who can manage. With hosts u1 and u2 and the single member u1, a manager's card warns of u2,
  // while other users get an empty list and no menu.
  return (
    <>
      {types.length === 0 ? (
        <Card>
          <EmptyState
            icon={<CalendarClock />}
            title={b('noTypes')}
            lead={b(can.manage ? 'noTypesLead' : 'noTypesLeadMember')}
          />
        </Card>
      ) : (
        <div className="bk-types">
          {types.map((type) => (
            <TypeCard
              key={type.id}
              type={type}
              gone={type.hosts.filter(
                ({ userId }) =>
                  can.manage && !overview.members.some((member) => member.userId === userId),
              )}
              menu={can.manage && menuOf(type)}
              clipboard={clipboard}
            />
          ))}
        </div>
      )}
      {creating && (
        <BookingTypeEditor
          overview={overview}
          onSaved={onChanged}
          onClose={() => onCreating(false)}
        />
      )}
      {editing && (
        <BookingTypeEditor
          type={types.find(({ id }) => id === editing.id) ?? editing}
          overview={overview}
          onSaved={onChanged}
          onClose={() => setEditing(null)}
        />
      )}
      {archiving && (
        <ArchiveDialog type={archiving} onArchived={onChanged} onClose={() => setArchiving(null)} />
      )}
    </>
  );
}

interface TypeCardProps {
  type: BookingTypeRecord;
  /** Hosts who have left, or may host no more. */
  gone: BookingTypeRecord['hosts'];
  /**
   * False for people who cannot manage. The card also reads it as that right when it picks the
   * note under an unpublished type, so passing a menu changes the wording too.
   */
  menu: ReactNode;
  clipboard: ReturnType<typeof useCopied>;
}

/**
 * The link row is drawn whatever the status is; a type that is not published gets a note below it.
 * Each host in `gone` gets a warning of its own, although the name still appears among the hosts.
 */
function TypeCard({ type, gone, menu, clipboard }: TypeCardProps) {
  const { b, language } = useBookingsText();
  // With no hosts the joined text is expected to be empty, and the 'noHosts' text takes its place
  // below.
  const hosts = joinNames(
    type.hosts.map(({ name }) => name),
    language,
  );
  // Contains the type's name, so that assistive technology can tell the field and buttons of one
  // card from those of the next.
  const linkLabel = b('publicLinkOf', { name: type.name });
  return (
    <Card className="bk-type">
      <div className="bk-type-head">
        <Swatch color={type.color} />
        <h2>
          <bdi>{type.name}</bdi>
        </h2>
        <Chip dot tone={BOOKING_TYPE_STATUS_TONES[type.status]}>
          {b(`typeStatus_${type.status}`)}
        </Chip>
        {menu}
      </div>
      {type.description && (
        <p className="app-lead">
          <bdi>{type.description}</bdi>
        </p>
      )}
      {gone.map(({ userId, name }) => (
        <Callout key={userId} tone="warning">
          {b('hostHasLeftAlone', { name })}
        </Callout>
      ))}
      <KeyValueList
        items={[
          {
            label: b('duration'),
            value: formatMinutes(type.durationMinutes, language),
          },
          { label: b('location'), value: b(`loc_${type.locationKind}`) },
          { label: b('hosts'), value: hosts || b('noHosts') },
          {
            label: b('upcoming'),
            value: b('typeUpcoming', { n: formatCount(type.upcoming, language) }),
          },
        ]}
      />
      <LinkRow label={linkLabel} link={type.publicUrl} openLabel={b('open')}>
        <CopyButton value={type.publicUrl} what={linkLabel} clipboard={clipboard} />
      </LinkRow>
      {type.status !== 'published' && (
        <p className="app-note">{b(menu ? 'publishByStatus' : 'notPublishedNote')}</p>
      )}
    </Card>
  );
}

/**
 * Nothing is sent until the user confirms. The runner's busy state and error are passed to the
 * dialog, which stays mounted until onDone or the user closes it, so a failure can be shown in
 * place.
 */
function ArchiveDialog({
  type,
  onArchived,
  onClose,
}: {
  type: BookingTypeRecord;
  onArchived(): void;
  onClose(): void;
}) {
  const { b } = useBookingsText();
  const api = useBookingsApi();
  const { run, busy, error } = useAction({ describe: bookingsErrorMessage });

  // Closing empties `archiving` in the list, so the dialog does not wait for the overview to load
  // again.
  function onDone() {
    onClose();
    onArchived();
  }

  return (
    <ConfirmDialog
      danger
      title={b('archiveTypeTitle', { name: type.name })}
      confirm={b('archive')}
      busy={busy}
      error={error}
      onConfirm={() => run(() => api.archiveType(type.id), { onDone })}
      onClose={onClose}
    >
      <p className="app-lead">{b('archiveTypeLead')}</p>
    </ConfirmDialog>
  );
}
