/*
 * Lists the company's own templates page by page, with a text search and filters for kind and
 * category. The filters come from the address and the search from its own hook; together they form
 * the request, and a change to any of them starts the list anew. Each card gets the duplicate and
 * archive actions from a local hook. That hook reloads the list after an archive or a version
 * conflict, and opens the copy after a duplicate.
 */
import { LayoutTemplate } from 'lucide-react';
import { Link } from 'react-router';
import {
  MAIL_TEMPLATE_CATEGORIES,
  type MailKind,
  type MailTemplate,
} from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { TEMPLATE_TEXTS, useTemplateText } from '#mail/templates/template-texts.ts';
import { useOpenTemplate, useTemplatesApi } from '#mail/templates/templates-api.ts';
import { TemplateCard } from './template-card.tsx';

/**
 * Made once at module level, so the action hook gets the same function on each render.
 */
const describe = errorDescriber(TEMPLATE_TEXTS);
const PAGE_SIZE = '50';
const KINDS: readonly MailKind[] = ['marketing', 'transactional'];

export function MyMailTemplates() {
  const { t } = useTemplateText();
  const api = useTemplatesApi();
  const mailPath = useMailPath();
  const search = useMailSearch();
  const [address, change] = useAddressFilters({ kind: '', category: '' });
  // The address can hold any text, so it is looked up among the known kinds. An unknown one counts
  // as no filter, and neither the request nor the list of choices ever gets it. The category below
  // follows the same rule.
  const kind = KINDS.find((one) => one === address.kind) ?? '';
  const category = MAIL_TEMPLATE_CATEGORIES.find((one) => one === address.category) ?? '';
  const { query } = search;
  // A filter that isn't set is left out of the request altogether. The cursor is missing for the
  // first page and present for those after it. What the loader reads, apart from the cursor and
  // the constant size, must be in the dependency list, or pages of an old filter would stay on the
  // screen.
  const pager = useCursorPages(
    (cursor) =>
      api.templates({
        limit: PAGE_SIZE,
        ...(query && { q: query }),
        ...(kind && { kind }),
        ...(category && { category }),
        ...(cursor && { cursor }),
      }),
    [api, query, kind, category],
  );
  useNewsOfPages(pager);
  const { resource, items } = pager;
  const { actions, busy, error, dialog } = useTemplateActions(resource.reload);
  // Counts the text in the search field as well as the query in use, since the two needn't agree
  // at each moment.
  const isFiltered = Boolean(search.text || query || kind || category);
  // The search bar is hidden only if there are no templates and no filter either. A filter without
  // matches has to keep it, or the reader couldn't undo the choice. The pages are drawn from
  // `items`, which the pager gathers, and not from the resource's own data.
  return (
    <>
      {(items.length > 0 || isFiltered) && (
        <MailSearch search={search} placeholder={t('searchTemplates')}>
          <Select
            label={t('kind')}
            placeholder={t('allKinds')}
            value={kind}
            onChange={(chosen) => change({ kind: chosen })}
            options={KINDS.map((value) => ({ value, label: t(`kind_${value}`) }))}
          />
          <Select
            label={t('category')}
            placeholder={t('allCategories')}
            value={category}
            onChange={(chosen) => change({ category: chosen })}
            options={MAIL_TEMPLATE_CATEGORIES.map((value) => ({
              value,
              label: t(`category_${value}`),
            }))}
          />
        </MailSearch>
      )}
      {kind === 'transactional' && <Callout>{t('transactionalTemplatesHint')}</Callout>}
      <InlineError error={error} />
      <ResourceView resource={resource} keep>
        {() =>
          items.length === 0 ? (
            <EmptyState
              icon={<LayoutTemplate />}
              title={t('noTemplatesTitle')}
              lead={t('noTemplatesLead')}
              action={
                <Link className="vk-btn vk-btn-secondary" to={mailPath('templates?tab=gallery')}>
                  {t('templatesGallery')}
                </Link>
              }
            />
          ) : (
            <>
              <ul className="mail-templates" aria-label={t('templatesMine')}>
                {items.map((template) => (
                  <TemplateCard key={template.id} template={template} busy={busy} {...actions} />
                ))}
              </ul>
              <LoadMore pager={pager} label={t('loadMore')} />
            </>
          )
        }
      </ResourceView>
      {dialog}
    </>
  );
}

function useTemplateActions(reload: () => void) {
  const { t } = useTemplateText();
  const api = useTemplatesApi();
  const open = useOpenTemplate();
  // A conflict means that the list on the screen is out of date, so it is loaded again and the
  // next attempt carries the current version.
  const { run, busy, error } = useAction({ describe, onConflict: reload });
  const { ask, dialog } = useConfirm();
  // The names must match the props of the template card, because the object is spread onto it.
  const actions = {
    onDuplicate: ({ id }: MailTemplate) => void run(() => api.duplicate(id), { onDone: open }),
    // Nothing is sent until the reader confirms. The version shown on the card goes along, so that
    // a template changed by somebody else in the meantime leads to a conflict and not to an
    // archive. The list reloads afterwards, which removes the need to take the card out by hand.
    onArchive: ({ id, name, version }: MailTemplate) =>
      ask(
        {
          title: t('archiveTemplateConfirm', { name }),
          lead: t('archivedForGood'),
          confirm: t('archive'),
          danger: true,
        },
        () =>
          void run(() => api.archive(id, { version }), {
            onDone: reload,
          }),
      ),
  };
  // The caller has to render `dialog`, or the question before archiving would never appear.
  return { actions, busy, error, dialog };
}
