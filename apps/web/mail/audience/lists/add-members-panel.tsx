/*
 * Finds contacts by a search text, lets some of them be ticked and adds those to one list. Search
 * and add run as two separate actions, so a new search can start while an add is still under way.
 * The answer to an add therefore has to leave newer results and newer text alone. The parent hears
 * of a finished add through onAdded, and the counts from the answer stay on show until the next
 * one.
 */
import { type FormEvent, useState } from 'react';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { useAction } from '#core/async/use-action.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';

const MOST_FOUND = '20';

export function AddMembersPanel({ listId, onAdded }: { listId: string; onAdded(): void }) {
  const { t } = useListText();
  const api = useListsApi();
  const search = useAction();
  const add = useAction();
  const [text, setText] = useState('');
  // Null means there is no result to show, before a search and after an add; an empty array means
  // a search matched nobody and brings up the note.
  const [found, setFound] = useState<readonly Contact[] | null>(null);
  const [ticked, setTicked] = useState<readonly string[]>([]);
  // A left of 0 or undefined shows no second sentence; the double negation in the markup keeps a
  // bare 0 off the page.
  const [added, setAdded] = useState<{ added: number; left?: number }>();

  function find(event: FormEvent) {
    event.preventDefault();
    const q = text.trim();
    if (!q) return;
    void search.run(() => api.findContacts({ q, limit: MOST_FOUND }), {
      onDone({ items }) {
        setFound(items);
        // Ticks belong to the results they were made in. Without this, contacts no longer on
        // screen would be added too.
        setTicked([]);
      },
    });
  }

  const addTicked = () =>
    add.run(() => api.add(listId, { contactIds: [...ticked] }), {
      onDone(answer) {
        setAdded(answer);
        // The next ones may be looked for already.
        setFound((now) => (now === found ? null : now));
        // Here text is what stood in the field when the add began. If it was "sam" and now reads
        // "lee", the new words stay; if it is still "sam", the field is emptied.
        setText((now) => (now === text ? '' : now));
        onAdded();
      },
    });

  return (
    <Card title={t('addMembers')}>
      <div className="mail-stack">
        <form className="mail-search" aria-label={t('addMembers')} onSubmit={find}>
          <SearchInput
            label={t('searchContacts')}
            placeholder={t('searchContacts')}
            value={text}
            onChange={setText}
          />
          <SecondaryButton type="submit" disabled={search.busy || !text.trim()}>
            {t('search')}
          </SecondaryButton>
        </form>
        <InlineError error={search.error ?? add.error} />
        {found?.length === 0 && <p className="app-note">{t('noContactsFound')}</p>}
        {found && found.length > 0 && (
          <Form busy={add.busy} className="mail-stack" onSend={addTicked}>
            <ul className="mail-rows">
              {found.map(({ id, email, firstName, lastName }) => (
                <li key={id}>
                  <CheckField
                    label={email}
                    note={`${firstName} ${lastName}`.trim()}
                    checked={ticked.includes(id)}
                    onChange={(isTicked) => {
                      // Taking the id out first keeps it from being listed twice: ticking b in [a,
                      // b] gives [a, b] again, and unticking a gives [b].
                      const others = ticked.filter((other) => other !== id);
                      setTicked(isTicked ? [...others, id] : others);
                    }}
                  />
                </li>
              ))}
            </ul>
            <div className="mail-buttons">
              <PrimaryButton type="submit" disabled={ticked.length === 0 || add.busy}>
                {t('addSelected', { count: ticked.length })}
              </PrimaryButton>
            </div>
          </Form>
        )}
        <p className="app-note" role="status">
          {added && t('membersAdded', { count: added.added })}{' '}
          {!!added?.left && t('membersLeft', { count: added.left })}
        </p>
      </div>
    </Card>
  );
}
