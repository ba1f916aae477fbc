/*
 * Shows the suppressed addresses with search and further pages, lets those with the admin right
 * remove entries, and puts a form for new ones beside the list for those who may add. Removing and
 * adding share one action runner, so while either runs the buttons of both are disabled. An error
 * of either appears in one place: within the form, or beside the list when there is no form. Both
 * lead to a reload of the list.
 */
import { LASTING_REASONS, type Suppression } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS, SUPPRESSION_NOTE_LENGTH } from '#contracts/mail/mail-limits.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { describeContactError, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { useSuppressionColumns } from './use-suppression-columns.tsx';
import '#mail/audience/audience.css';

const PAGE_SIZE = '50';

export function SuppressionsPage() {
  const { t } = useContactText();
  const api = useContactsApi();
  const may = useMay();
  const search = useMailSearch();
  const list = useCursorPages(
    (cursor) => api.suppressions({ q: search.query, limit: PAGE_SIZE, cursor }),
    [api, search.query],
  );
  const action = useAction({ describe: describeContactError });
  const { run, busy, error } = action;
  const columns = useSuppressionColumns();
  // The reload sits in finally, so the list is brought up to date after a failure too. The failure
  // itself still passes through to the runner, which can then show it.
  const lift = ({ id }: Suppression) =>
    run(() => api.liftSuppression(id).finally(list.resource.reload));
  // The visible text is the same in each row, so the label for screen readers adds the email
  // address to tell the buttons apart.
  const rowActions = (suppression: Suppression) => {
    // An entry with a lasting reason keeps its button, but disabled and with a title that says
    // why. The same text stands once below the table when at least one loaded row has such a
    // reason.
    const isLasting = LASTING_REASONS.has(suppression.reason);
    return (
      <SecondaryButton
        size="sm"
        aria-label={`${t('remove')}: ${suppression.email}`}
        title={isLasting ? t('suppressionLocked') : undefined}
        disabled={busy || isLasting}
        onClick={() => lift(suppression)}
      >
        {t('remove')}
      </SecondaryButton>
    );
  };
  // Adding and removing ask for different rights, so the form can appear without the row buttons.
  // This one also decides the layout with two columns and where errors are shown.
  const mayAdd = may('marketing.update');
  return (
    <MailPage title={t('suppressionsTitle')}>
      <p className="app-lead">{t('suppressionsLead')}</p>
      <MailSearch search={search} placeholder={t('searchEmail')} />
      <div className={mayAdd ? 'mail-with-side' : undefined}>
        <Card flush>
          <ResourceView resource={list.resource} keep>
            {() => (
              <DataTable
                label={t('suppressionsTitle')}
                rows={list.items}
                columns={columns}
                rowActions={may('marketing.admin') ? rowActions : undefined}
                empty={<EmptyState title={t('noSuppressions')} />}
              />
            )}
          </ResourceView>
          <LoadMore pager={list} label={t('loadMore')} />
          {[...list.items].some(({ reason }) => LASTING_REASONS.has(reason)) && (
            <p className="app-note mail-done">{t('suppressionLocked')}</p>
          )}
        </Card>
        {mayAdd ? (
          <NewSuppression {...action} onAdded={list.resource.reload} />
        ) : (
          <InlineError error={error} />
        )}
      </div>
    </MailPage>
  );
}

/**
 * The form's starting values. The cast limits the reason to the two that can be chosen by hand;
 * without it the type would be any string.
 */
const NOTHING = { email: '', reason: 'manual' as 'manual' | 'policy', note: '' };

/**
 * The runner's parts come from the page and not from a runner of the form's own, which is what
 * lets the form and the row buttons block each other.
 */
type NewSuppressionProps = Pick<ActionRunner, 'run' | 'busy' | 'error'> & {
  onAdded(): void;
};

function NewSuppression({ run, busy, error, onAdded }: NewSuppressionProps) {
  const { t } = useContactText();
  const api = useContactsApi();
  // The draft is kept under this name. A change passes only the field that differs, such as the
  // note alone.
  const { draft, change, dropSent } = useKeptFields('suppression/new', NOTHING);
  function add() {
    const { email, reason, note } = draft;
    // Spaces at both ends are cut. A note of spaces alone trims to an empty string, which spreads
    // nothing, so the entry then has no note key at all.
    const entry = { email: email.trim(), reason, ...(note.trim() && { note: note.trim() }) };
    const onDone = () => {
      dropSent();
      onAdded();
    };
    // The draft is dropped in onDone and not straight after this call, so the typed text is still
    // there while the request runs.
    void run(() => api.suppress(entry), { onDone });
  }
  // The submit button looks at the trimmed address, the same text that add sends, so spaces alone
  // don't enable it.
  return (
    <Card title={t('addSuppression')}>
      <Form busy={busy} className="app-form" onSend={add}>
        <Field label={t('email')}>
          <TextInput
            type="email"
            dir="ltr"
            required
            maxLength={CONTACT_LENGTHS.email}
            value={draft.email}
            onChange={(email) => change({ email })}
          />
        </Field>
        <Field label={t('reason')}>
          <Select
            value={draft.reason}
            onChange={(reason) => change({ reason })}
            options={[
              { value: 'manual', label: t('suppression_manual') },
              { value: 'policy', label: t('suppression_policy') },
            ]}
          />
        </Field>
        <Field label={t('note')}>
          <TextInput
            dir="auto"
            maxLength={SUPPRESSION_NOTE_LENGTH}
            value={draft.note}
            onChange={(note) => change({ note })}
          />
        </Field>
        <InlineError error={error} />
        <PrimaryButton type="submit" disabled={busy || !draft.email.trim()}>
          {t('addSuppression')}
        </PrimaryButton>
      </Form>
    </Card>
  );
}
