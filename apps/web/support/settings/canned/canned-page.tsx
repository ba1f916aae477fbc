/*
 * Shows the canned replies as a list that can be added to, edited and archived. The record list
 * works on the API's calls, and RecordPage combines it with the columns, the empty state, the
 * archive question and the editor. The columns only format; the actions of a reply are summed up
 * in one line.
 */
import { MessageSquareText } from 'lucide-react';
import type { CannedReply } from '#contracts/support/desk-setup.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { invalidateSupportLookup } from '#support/live/support-lookups.ts';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { CannedReplyEditor } from './canned-editor.tsx';

export function CannedRepliesPage() {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  // The desk keeps its own cached lookup of canned replies for this organization; the callback
  // discards it so that it does not go on offering outdated ones.
  const list = useRecordList(useSupportApi().cannedReplies, () =>
    invalidateSupportLookup(organizationId, 'canned'),
  );
  return (
    <RecordPage
      path="support/canned"
      title={sa('pCanned')}
      lead={sa('cannedLead')}
      newLabel={sa('newCanned')}
      list={list}
      columns={useColumns()}
      empty={
        <EmptyState icon={<MessageSquareText />} title={sa('noCanned')} lead={sa('cannedLead')} />
      }
      archiveTitle={sa('archiveCanned')}
      archiveLead={({ name }) => sa('archiveCannedLead', { name })}
      form={(form) => <CannedReplyEditor {...form} />}
    />
  );
}

/**
 * Builds the cells from the stored reply, with labels in the user's language.
 */
function useColumns(): TableColumn<CannedReply>[] {
  const { sa, language } = useSupportAdminText();
  // Gives one part for each action that is set. A reply that sets the status to resolved and adds
  // two tags yields two parts, the second naming both tags; absent actions are filtered out so
  // they leave no stray separators.
  const describe = ({ status, priority, addTags }: CannedReply['actions']) =>
    [
      status && `${sa('setStatus')}: ${sa(`st_${status}`)}`,
      priority && `${sa('priority')}: ${sa(`pr_${priority}`)}`,
      addTags && `${sa('tags')}: ${joinNames(addTags, language)}`,
    ].filter(Boolean);
  return [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      render: ({ name, body }) => <NameCell name={name} note={body} />,
    },
    {
      key: 'shortcut',
      label: sa('shortcut'),
      // The slash is added for display, because cannedInput strips it before saving.
      render: ({ shortcut }) => (shortcut ? <code dir="ltr">/{shortcut}</code> : '—'),
    },
    {
      key: 'language',
      label: sa('language'),
      // This language is the reply's own, not the interface language used for the labels above.
      render: ({ language }) => <Chip>{sa(`language_${language}`)}</Chip>,
    },
    {
      key: 'actions',
      label: sa('safeActions'),
      // With no actions the joined text is empty, and the dash takes its place.
      render: ({ actions }) => (
        <div className="sups-muted sups-wrapping">{describe(actions).join(' · ') || '—'}</div>
      ),
    },
  ];
}
