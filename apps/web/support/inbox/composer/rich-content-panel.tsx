/*
 * Lets an agent put together the rich part of a reply: quick replies, link buttons or help
 * articles. Accepted items live in the content owned by the caller, while the panel keeps the
 * chosen kind, the entry being typed and the last problem. Both adders end in the panel's add,
 * which merges, checks and only then reports the change. An entry still in the fields is also
 * offered to it when the form loses the focus or the agent presses done.
 */
import { type FocusEvent, type FormEvent, useRef, useState } from 'react';
import type { ReplyAddition } from '#contracts/support/conversations.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import {
  addRichItems,
  MOST_RICH_ITEMS,
  RICH_KINDS,
  RICH_LABEL_LENGTH,
  RICH_URL_LENGTH,
  type RichKind,
  type RichProblem,
  richItemsOf,
  richProblemOf,
} from '#rules/support/rich-content-rules.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportListPicker } from '#support/parts/support-list-picker.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

interface RichContentPanelProps {
  content: ReplyAddition | null;
  onChange(content: ReplyAddition | null): void;
  onClose(): void;
}

/**
 * Stands for empty fields, and its type serves as that of the typed entry.
 */
const NOTHING = { label: '', url: '' };

export function RichContentPanel({ content, onChange, onClose }: RichContentPanelProps) {
  const { s } = useSupportText();
  // Opens on the kind that is already attached. Later changes of the content do not move it; only
  // choose does.
  const [kind, setKind] = useState<RichKind>(content?.kind ?? 'quick_replies');
  const [problem, setProblem] = useState<RichProblem | null>(null);
  const [typed, setTyped] = useState(NOTHING);
  // Items of another kind do not count here: with two links attached, the quick replies start at
  // 0, and a line below names the attached kind.
  const items = content?.kind === kind ? richItemsOf(content) : [];
  const max = MOST_RICH_ITEMS[kind];
  useEscape(onClose, 'menu');

  // A merge with a problem is shown but not passed on, so the caller keeps the content it had. The
  // result tells addTyped whether it may clear the fields.
  function add(added: ReplyAddition): boolean {
    const next = addRichItems(content, added);
    const found = richProblemOf(next);
    setProblem(found);
    if (!found) onChange(next);
    return !found;
  }

  function addTyped(): boolean {
    const [label, url] = [typed.label.trim(), typed.url.trim()];
    // Nothing typed counts as success, so leaving empty fields shows no problem and done can close
    // the panel. This also covers the articles, for which the fields are always empty.
    if (!label && !url) return true;
    // The random id keeps two options apart even if their labels are the same.
    const isAdded = add(
      kind === 'links'
        ? { kind, items: [{ label, url }] }
        : { kind: 'quick_replies', options: [{ id: crypto.randomUUID(), label }] },
    );
    // A refused entry stays in the fields to be corrected.
    if (isAdded) setTyped(NOTHING);
    return isAdded;
  }

  // Leaving the form has already offered the typed entry to add. What was refused is dropped here
  // with its problem, since neither applies to the next kind.
  function choose(next: RichKind): void {
    setKind(next);
    setTyped(NOTHING);
    setProblem(null);
  }

  // Done closes the panel only if addTyped succeeds, so a refused entry keeps it open with the
  // problem in view. If leaving the form has added the entry already, the fields are empty by the
  // time of the click and it is not added twice.
  return (
    <section className="sup-panel" aria-label={s('ibRichAdd')}>
      <div className="sup-line sup-spread">
        <SegmentedControl
          label={s('ibRichAdd')}
          value={kind}
          items={RICH_KINDS.map((value) => ({ value, label: s(`ibRichKind_${value}`) }))}
          onChange={choose}
        />
        <Button size="sm" onClick={() => addTyped() && onClose()}>
          {s('ibRichDone')}
        </Button>
      </div>
      <p className="app-note">
        {s(`ibRichLead_${kind}`, { max })} ({s('ibRichCount', { n: items.length, max })})
      </p>
      {content && content.kind !== kind && (
        <p className="app-note">{s('ibRichReplaces', { kind: s(`ibRichKind_${content.kind}`) })}</p>
      )}
      {kind === 'articles' ? (
        <ArticleAdder addedIds={items.map(({ key }) => key)} onAdd={add} onClose={onClose} />
      ) : (
        <LabelAdder
          key={kind}
          withAddress={kind === 'links'}
          typed={typed}
          onType={setTyped}
          onAdd={addTyped}
          isFull={items.length >= max}
        />
      )}
      <SupportError
        error={problem && { message: s(`ibRichP_${problem}`, { max: RICH_LABEL_LENGTH }) }}
      />
    </section>
  );
}

interface LabelAdderProps {
  withAddress: boolean;
  typed: typeof NOTHING;
  onType(typed: typeof NOTHING): void;
  /** False when it was refused. */
  onAdd(): boolean;
  /**
   * Only disables the button. Leaving the form still calls onAdd, where the check in add decides.
   */
  isFull: boolean;
}

/** A quick reply or, with an address, a link button. Leaving it adds it, so that sending takes it along. */
function LabelAdder({ withAddress, typed, onType, onAdd, isFull }: LabelAdderProps) {
  const { s } = useSupportText();
  const first = useRef<HTMLInputElement>(null);

  function submit(event: FormEvent): void {
    event.preventDefault();
    // Back to the label, so that the next entry can be typed at once. After a refusal the focus
    // stays where it is.
    if (onAdd()) first.current?.focus();
  }

  // In React, blur bubbles, so this also runs on the way from the label to the address. The test
  // with contains keeps a half-filled link from being added then. If nothing else takes the focus,
  // relatedTarget is null, which counts as having left.
  function leave({ currentTarget, relatedTarget }: FocusEvent): void {
    // Not when somebody only looks something up in another window.
    if (document.hasFocus() && !currentTarget.contains(relatedTarget)) onAdd();
  }

  return (
    <form className="sup-adder" onSubmit={submit} onBlur={leave}>
      <Field label={s(withAddress ? 'ibRichLinkLabel' : 'ibRichQuickLabel')}>
        <TextInput
          ref={first}
          autoFocus
          maxLength={RICH_LABEL_LENGTH}
          placeholder={withAddress ? undefined : s('ibRichQuickPlaceholder')}
          value={typed.label}
          onChange={(label) => onType({ ...typed, label })}
        />
      </Field>
      {withAddress && (
        <Field label={s('ibRichLinkUrl')}>
          <TextInput
            dir="ltr"
            maxLength={RICH_URL_LENGTH}
            placeholder="https://"
            value={typed.url}
            onChange={(url) => onType({ ...typed, url })}
          />
        </Field>
      )}
      <SecondaryButton
        type="submit"
        disabled={isFull || !typed.label.trim() || (withAddress && !typed.url.trim())}
      >
        {s('ibRichAddItem')}
      </SecondaryButton>
    </form>
  );
}

interface ArticleAdderProps {
  /**
   * Left out of the list, so no article can be picked twice.
   */
  addedIds: string[];
  onAdd(added: ReplyAddition): void;
  onClose(): void;
}

/**
 * Unlike in the composer's own pickers, a pick does not close the list, so several articles can be
 * added in a row. Only published ones that have not expired are offered.
 */
function ArticleAdder({ addedIds, onAdd, onClose }: ArticleAdderProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { state, data, error } = useSupportResource(() => api.helpArticles.list(), [api]);
  if (error) return <SupportError error={error} />;
  // With at least one article added, an empty list means that no more are left, not that there are
  // none.
  const none = addedIds.length > 0 ? 'ibRichArticleNoMore' : 'ibRichArticleNone';
  return (
    <SupportListPicker
      // Anew after each pick, with an empty search that has the focus.
      key={addedIds.length}
      inline
      label={s('ibRichKind_articles')}
      searchLabel={s('ibRichArticleSearch')}
      emptyText={s(state === 'loading' ? 'ibLoading' : none)}
      items={(data ?? []).filter(
        ({ id, status, expired }) => status === 'published' && !expired && !addedIds.includes(id),
      )}
      filter={({ title }, search) => containsFolded(title, search)}
      render={({ title }) => <bdi>{title}</bdi>}
      onPick={({ id, title }) => onAdd({ kind: 'articles', items: [{ id, title }] })}
      onClose={onClose}
    />
  );
}
