/*
 * Shows the agreements as a searchable, paged list with an optional view filter. The view comes
 * from the caller or the address bar, and the search text from local state after a delay. Both
 * feed `useAgreements`, whose pages are drawn by AgreementRows. Opening and signing a row are
 * handled by hooks shared with the overview.
 */
import { CircleCheck, Search } from 'lucide-react';
import { useState } from 'react';
import { useSearchParams } from 'react-router';
import { AGREEMENT_VIEWS, type AgreementView } from '#contracts/sign/sign.ts';
import { useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useAgreementOpener, withParameters } from '#sign/agreements/agreement-links.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { AgreementRows } from './agreement-rows.tsx';
import { NoAgreements } from './sign-overview.tsx';
import { useRowSigning } from './use-row-signing.ts';

const PAGE_SIZE = 25;
const LONGEST_SEARCH = 100;

/**
 * The `Record` type demands a label for each view, so adding a view without a text fails to
 * compile.
 */
const VIEW_LABELS: Record<AgreementView, SignTextKey> = {
  all: 'allAgreements',
  drafts: 'drafts',
  waiting_for_me: 'waitingForMe',
  waiting_for_others: 'waitingForOthers',
  completed: 'completed',
  declined: 'declined',
  expired: 'expired',
  voided: 'voided',
  archived: 'archived',
};

/**
 * `version` is a signal from the owner: a change in it triggers a reload.
 */
interface AgreementListProps {
  fixedView?: AgreementView;
  version: number;
  onCreate?(): void;
}

export function AgreementList({ fixedView, version, onCreate }: AgreementListProps) {
  const { s } = useSignText();
  const [query, setQuery] = useSearchParams();
  const [typed, setTyped] = useState('');
  // Trimming comes before cutting, so leading spaces do not use up the limit: three spaces and 100
  // letters keep all 100 letters.
  const search = useDebouncedValue(typed).trim().slice(0, LONGEST_SEARCH);
  // A fixed view wins over the address. The query value is looked up in the known views, so an
  // unknown one such as `view=foo` ends up as `all` and never reaches the API.
  const view = fixedView ?? AGREEMENT_VIEWS.find((one) => one === query.get('view')) ?? 'all';
  const pager = useAgreements(view, search, version);
  const onOpen = useAgreementOpener();
  const { onSign, busy, error } = useRowSigning();

  const searchBox = (
    <SearchInput label={s('search')} placeholder={s('search')} value={typed} onChange={setTyped} />
  );
  // The view select is left out when the view is fixed, as changing the address would have no
  // effect then. Choosing a view replaces the history entry, so going back leaves the list instead
  // of stepping through earlier filters.
  return (
    <div className="sign-stack">
      <Toolbar end={searchBox}>
        {!fixedView && (
          <Select
            label={s('status')}
            value={view}
            options={AGREEMENT_VIEWS.map((value) => ({ value, label: s(VIEW_LABELS[value]) }))}
            onChange={(view) => setQuery(withParameters(query, { view }), { replace: true })}
          />
        )}
      </Toolbar>
      <ErrorLine error={error} />
      <Card flush>
        <ResourceView resource={pager.resource} keep>
          {() => (
            <AgreementRows
              header
              items={pager.items}
              mode={view === 'waiting_for_me' ? 'waiting' : 'all'}
              empty={<EmptyList {...{ view, search, onCreate }} />}
              footer={<LoadMore pager={pager} label={s('loadMore')} />}
              {...{ onOpen, onSign, busy }}
            />
          )}
        </ResourceView>
      </Card>
    </div>
  );
}

/**
 * View and search are in the dependency list because a cursor belongs to one particular query. A
 * blank search is sent as undefined, so no `q` value goes out.
 */
function useAgreements(view: AgreementView, search: string, version: number) {
  const api = useAgreementsApi();
  const pager = useCursorPages(
    (cursor) => api.list({ view, limit: PAGE_SIZE, cursor, q: search || undefined }),
    [api, view, search],
  );
  useReloadOn(version, pager.resource);
  useNewsOfPages(pager);
  return pager;
}

/**
 * The order of the checks matters. An empty waiting view gets its own message even during a
 * search, and the invitation to create something appears only for the unfiltered `all` view, where
 * an empty list means there are no agreements to show.
 */
function EmptyList(props: { view: AgreementView; search: string; onCreate?(): void }) {
  const { s } = useSignText();
  if (props.view === 'waiting_for_me')
    return <EmptyState icon={<CircleCheck />} title={s('nothingWaiting')} />;
  if (props.view !== 'all' || props.search)
    return <EmptyState icon={<Search />} title={s('noMatches')} />;
  return <NoAgreements onCreate={props.onCreate} />;
}
