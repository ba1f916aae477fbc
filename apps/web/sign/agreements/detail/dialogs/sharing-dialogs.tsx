/*
 * Holds the two dialogs that connect an envelope with something else in the company: a member to
 * share it with, or a record to link it to. Sharing takes a choice and then a confirmation.
 * Linking searches while the user types and acts at once on the row that is clicked. Both leave
 * the request to the caller through onConfirm and show the busy state and error they are given.
 */
import { useState } from 'react';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import type { ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { RecordLine } from '#sign/agreements/detail/record-line.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

/**
 * Counted after trimming: "a " is one character and searches nothing, while "ab" starts a search.
 */
const SHORTEST_SEARCH = 2;

type Running = Pick<ConfirmDialogProps, 'busy' | 'error' | 'onClose'>;

export function ShareEnvelopeDialog(props: Running & { onConfirm(userId: string): void }) {
  const { s } = useSignText();
  const members = useActiveMembers();
  // Empty means no member chosen yet, which keeps the confirm button disabled.
  const [userId, setUserId] = useState('');
  return (
    <SignDialog
      {...props}
      title={s('share')}
      lead={s('shareLead')}
      confirm={s('share')}
      disabled={!userId}
      onConfirm={() => props.onConfirm(userId)}
    >
      <Field label={s('chooseMember')}>
        <Select
          value={userId}
          onChange={setUserId}
          placeholder={s('c_choose')}
          options={members.map((member) => ({ value: member.userId, label: member.name }))}
        />
      </Field>
    </SignDialog>
  );
}

export function LinkRecordDialog(props: Running & { onConfirm(type: string, id: string): void }) {
  const { busy, error, onClose, onConfirm } = props;
  const { s } = useSignText();
  const [typed, setTyped] = useState('');
  // Trimmed here, so a space typed after "ab" leaves the query the same and starts no new search.
  const records = useLinkableRecords(typed.trim());
  return (
    <Dialog
      title={s('linkRecord')}
      closeLabel={s('back')}
      onClose={onClose}
      footer={<SecondaryButton onClick={onClose}>{s('back')}</SecondaryButton>}
    >
      <div className="app-form">
        <SearchInput
          autoFocus
          label={s('search')}
          placeholder={s('search')}
          value={typed}
          onChange={setTyped}
        />
        <InlineError error={error} />
        <ul>
          {records.map(({ id, name, entity_type: type }) => (
            <RecordLine key={id} name={name} type={type}>
              <SecondaryButton size="sm" disabled={busy} onClick={() => onConfirm(type, id)}>
                {s('linkRecord')}
              </SecondaryButton>
            </RecordLine>
          ))}
        </ul>
      </div>
    </Dialog>
  );
}

/** The last results stay while the next search runs. */
function useLinkableRecords(q: string) {
  const api = useSignApi();
  const { data } = useResource(async () => {
    // A query that is too short gives an empty list without a request, which also clears earlier
    // results from the screen.
    if (q.length < SHORTEST_SEARCH) return [];
    const { items } = await api.calls<RecordCalls>()('GET company/search')({ q, limit: 50 });
    // Envelopes are themselves found by the company search but are not offered as link targets.
    // They are taken out after the limit, so 50 hits with 3 envelopes among them leave 47 rows.
    return items.filter(({ entity_type }) => entity_type !== 'sign_envelopes');
  }, [api, q]);
  // There is no data before the first search has finished, and the list is then simply empty.
  return data ?? [];
}
