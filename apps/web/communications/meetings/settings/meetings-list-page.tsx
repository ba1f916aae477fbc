/*
 * Shows the meetings of the current organization as an administration table, one row each with
 * title, type, status and date. MeetingsListPage loads the rows through useResource and hands them
 * to the DataTable once ResourceView has them. The columns come from useColumns, a hook because
 * their labels and the dates depend on the language. Nothing can be changed here.
 */
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import type { Meeting, MeetingStatus } from '#contracts/communications/meetings.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import {
  labelOf,
  MEETING_STATUS_LABELS,
  MEETING_TYPE_LABELS,
} from '#core/administration/label-maps.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';

/**
 * Being a Record over MeetingStatus, this fails to compile when a status is added to the contract
 * without a tone. Ended and cancelled share the muted one, so only their labels tell them apart.
 */
const MEETING_STATUS_TONES: Record<MeetingStatus, Tone> = {
  active: 'success',
  waiting: 'warning',
  scheduled: 'info',
  ended: 'muted',
  cancelled: 'muted',
  failed: 'danger',
  draft: 'outline',
};

export function MeetingsListPage() {
  const { ta } = useAdminText();
  const { organizationId } = useWorkspace();
  const may = useMay();
  // The request is built from organizationId, which therefore has to stand in the dependencies
  // too, or the list of the former organization could stay.
  const meetings = useResource(() => meetingApi(organizationId).list(), [organizationId]);
  const columns = useColumns();
  return (
    <AdminPageFrame path="communications/meetings" lead={ta('meetingsLead')}>
      {!may('communications.admin') && <p className="app-note">{ta('meetingRulesByAdmins')}</p>}
      <Card flush>
        <ResourceView resource={meetings}>
          {(rows) => (
            <DataTable
              label={ta('pMeetings')}
              columns={columns}
              rows={rows}
              empty={<EmptyState title={ta('noMeetings')} />}
            />
          )}
        </ResourceView>
      </Card>
    </AdminPageFrame>
  );
}

/**
 * Each render function takes from the row only the field it draws.
 */
function useColumns(): TableColumn<Meeting>[] {
  const { ta, language } = useAdminText();
  return [
    {
      key: 'title',
      label: ta('name'),
      className: 'app-td-title',
      // A title is somebody's own text and may run against the direction of the page; bdi keeps it
      // from reordering what stands around it.
      render: ({ title }) => (
        <b>
          <bdi>{title}</bdi>
        </b>
      ),
    },
    {
      key: 'type',
      label: ta('type'),
      className: 'app-td-muted',
      render: ({ type }) => labelOf(ta, MEETING_TYPE_LABELS, type),
    },
    {
      key: 'status',
      label: ta('companyStatus'),
      render: ({ status }) => (
        <Chip tone={MEETING_STATUS_TONES[status]}>
          {labelOf(ta, MEETING_STATUS_LABELS, status)}
        </Chip>
      ),
    },
    {
      key: 'when',
      label: ta('when'),
      className: 'app-td-muted',
      render: ({ startsAt }) => formatMediumDate(startsAt, language),
    },
  ];
}
