/*
 * Runs the admin page for help articles: the record table, the list of unanswered questions above
 * it and a card for trying a question. Articles and gaps are separate resources, joined here
 * because the gap rows show article titles and answering a gap can add an article. One state value
 * decides whether the editor or the answer dialog is open for a gap. Dismissing and answering
 * share the list's action runner, and a success closes the dialog and reloads both resources.
 */
import { BookOpen, CircleAlert } from 'lucide-react';
import { useState } from 'react';
import { type HelpArticle, type KnowledgeGap, liveArticles } from '#contracts/support/knowledge.ts';
import type { GapResolution } from '#contracts/support/rule-calls.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { ApiError } from '#core/service/api-error.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { SupportTimeCell } from '#support/settings/kit/lines.tsx';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { HelpArticleEditor } from './article-editor.tsx';
import { GapAnswerDialog } from './gap-answer-dialog.tsx';
import { KnowledgeGapList } from './gap-list.tsx';
import { HelpTryCard } from './try-card.tsx';

export function HelpArticlesPage() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const list = useRecordList(api.helpArticles);
  // A refusal for lack of permission becomes the value 'withheld', so the page goes on without the
  // gaps instead of showing an error.
  const gaps = useResource(() => api.knowledgeGaps().catch(withoutAccess), [api]);
  // 'write' opens the editor for a new article, 'choose' the dialog for picking an existing one.
  // Null means neither is open.
  const [open, setOpen] = useState<{ way: 'write' | 'choose'; gap: KnowledgeGap } | null>(null);
  const { action } = list;
  const articles = list.resource.data ?? [];

  // The runner is shared by dismissals and the answer dialog, so it is cleared on each switch;
  // otherwise the error of a failed dismissal could appear in a dialog opened afterwards.
  function show(next: typeof open) {
    action.clear();
    setOpen(next);
  }

  // Closes only what was open when this function was created. If the answer for one gap is still
  // being sent while the admin opens another, the late success finds a different value in shown
  // and leaves the new dialog alone.
  const close = () => setOpen((shown) => (shown === open ? null : shown));

  function reload() {
    gaps.reload();
    list.resource.reload();
  }

  async function resolve({ id }: KnowledgeGap, how: GapResolution) {
    const notice = sa(how.action === 'dismiss' ? 'gapDismissedNotice' : 'gapAnsweredNotice');
    // The gap's id serves as the key, which the gap list compares with busyKey to mark the right
    // row. When the run does not succeed, nothing is closed or reloaded, so the dialog stays with
    // its choice and shows the error.
    if (await action.run(() => api.resolveKnowledgeGap(id, how), { key: id, notice })) {
      close();
      reload();
    }
  }

  // Only 'withheld' removes the card. While the gaps load or after another failure it stays, and
  // ResourceView handles those cases. The second check inside narrows the type for the list.
  const gapsCard = gaps.data !== 'withheld' && (
    <Card title={sa('gapsTitle')} lead={sa('gapsLead')}>
      <ResourceView resource={gaps} keep>
        {(loaded) => (
          <KnowledgeGapList
            gaps={loaded === 'withheld' ? [] : loaded}
            articles={articles}
            busyKey={action.busyKey}
            onWrite={(gap) => show({ way: 'write', gap })}
            onAnswer={(gap) => show({ way: 'choose', gap })}
            onDismiss={(gap) => resolve(gap, { action: 'dismiss' })}
          />
        )}
      </ResourceView>
    </Card>
  );
  // The table's own new and edit drawers come from the form prop; the extra editor below is for
  // writing an answer to a gap. Its reload refreshes gaps and articles together. Saving or a
  // conflict goes through close, which spares a dialog opened since, while cancelling goes through
  // show(null) and closes unconditionally.
  return (
    <RecordPage
      path="support/help"
      title={sa('pHelp')}
      lead={sa('helpLead')}
      newLabel={sa('newHelp')}
      list={list}
      columns={useColumns()}
      empty={<EmptyState icon={<BookOpen />} title={sa('noHelp')} lead={sa('noHelpLead')} />}
      archiveTitle={sa('archiveHelp')}
      archiveLead={({ title }) => sa('archiveHelpLead', { name: title })}
      form={(form) => <HelpArticleEditor {...form} />}
      isCovered={open !== null}
      above={
        <>
          <NoWidgetWarning />
          {gapsCard}
        </>
      }
    >
      <HelpTryCard />
      {open?.way === 'write' && (
        <HelpArticleEditor
          record={null}
          listed={articles}
          gap={open.gap}
          reload={reload}
          onSaved={close}
          onConflict={close}
          onLateFailure={list.outcomes.onLateFailure}
          onClose={() => show(null)}
        />
      )}
      {open?.way === 'choose' && (
        <GapAnswerDialog
          question={open.gap.question}
          articles={liveArticles(articles)}
          action={action}
          onConfirm={(articleId) => resolve(open.gap, { action: 'answer', articleId })}
          onClose={() => show(null)}
        />
      )}
    </RecordPage>
  );
}

/**
 * Turns just a 403 into a value. Other failures are thrown again so that the resource still
 * reports them.
 */
function withoutAccess(failure: unknown): 'withheld' {
  if (failure instanceof ApiError && failure.status === 403) return 'withheld';
  throw failure;
}

function NoWidgetWarning() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const { admin } = useSupportPermissions();
  // The widgets are requested only for admins; others get null and so see no warning.
  const { data } = useResource(async () => (admin ? api.widgets.list() : null), [api, admin]);
  // Stays silent until the list has loaded. One active widget with help switched on is enough to
  // hide the warning; an inactive one with help, or an active one without it, does not count. An
  // empty list brings the warning up.
  if (!data || data.some(({ status, experience }) => status === 'active' && experience.help))
    return null;
  return <Callout tone="warning">{sa('helpNoWidget')}</Callout>;
}

/**
 * A hook, because it reads the texts and language itself, so it has to be called on each render of
 * the page and not under a condition.
 */
function useColumns(): TableColumn<HelpArticle>[] {
  const { sa, language } = useSupportAdminText();
  return [
    {
      key: 'title',
      label: sa('helpTitle'),
      className: 'app-td-title',
      render: ({ title, body }) => <NameCell name={title} note={body} />,
    },
    {
      key: 'status',
      label: sa('status'),
      // Expiry is shown beside the status rather than in place of it, so an article can carry both
      // the published and the expired chip.
      render: ({ status, expired }) => (
        <span className="sups-inline">
          <Chip dot tone={status === 'published' ? 'success' : 'muted'}>
            {sa(`article_${status}`)}
          </Chip>
          {expired && (
            <Chip tone="danger">
              <CircleAlert />
              {sa('helpExpired')}
            </Chip>
          )}
        </span>
      ),
    },
    {
      key: 'language',
      label: sa('language'),
      render: (article) => <Chip>{sa(`language_${article.language}`)}</Chip>,
    },
    {
      key: 'position',
      label: sa('helpPosition'),
      className: 'app-td-num',
      render: ({ position }) => position,
    },
    {
      key: 'reviewBy',
      label: sa('helpReviewBy'),
      render: ({ reviewBy }) => (
        <span className="sups-muted sups-date">{formatMediumDate(reviewBy, language)}</span>
      ),
    },
    {
      key: 'updatedAt',
      label: sa('helpUpdated'),
      render: ({ updatedAt }) => (
        <span className="sups-muted sups-date">
          <SupportTimeCell value={updatedAt} />
        </span>
      ),
    },
  ];
}
