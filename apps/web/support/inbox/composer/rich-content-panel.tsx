import { type FormEvent, useRef, useState } from 'react';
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

interface AdderProps {
  /** False when it was refused. */
  onAdd(added: ReplyAddition): boolean;
  isFull: boolean;
}

export function RichContentPanel({ content, onChange, onClose }: RichContentPanelProps) {
  const { s } = useSupportText();
  const [kind, setKind] = useState<RichKind>(content?.kind ?? 'quick_replies');
  const [problem, setProblem] = useState<RichProblem | null>(null);
  const items = content?.kind === kind ? richItemsOf(content) : [];
  const max = MOST_RICH_ITEMS[kind];
  useEscape(onClose, 'menu');

  function add(added: ReplyAddition): boolean {
    const next = addRichItems(content, added);
    const found = richProblemOf(next);
    setProblem(found);
    if (!found) onChange(next);
    return !found;
  }

  function choose(next: RichKind): void {
    setKind(next);
    setProblem(null);
  }

  return (
    <section className="sup-panel" aria-label={s('ibRichAdd')}>
      <div className="sup-line sup-spread">
        <SegmentedControl
          label={s('ibRichAdd')}
          value={kind}
          items={RICH_KINDS.map((value) => ({ value, label: s(`ibRichKind_${value}`) }))}
          onChange={choose}
        />
        <Button size="sm" onClick={onClose}>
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
          onAdd={add}
          isFull={items.length >= max}
        />
      )}
      <SupportError
        error={problem && { message: s(`ibRichP_${problem}`, { max: RICH_LABEL_LENGTH }) }}
      />
    </section>
  );
}

/** A quick reply or, with an address, a link button. */
function LabelAdder({ withAddress, onAdd, isFull }: AdderProps & { withAddress: boolean }) {
  const { s } = useSupportText();
  const first = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState({ label: '', url: '' });
  const label = typed.label.trim();
  const url = typed.url.trim();

  function submit(event: FormEvent): void {
    event.preventDefault();
    const added: ReplyAddition = withAddress
      ? { kind: 'links', items: [{ label, url }] }
      : { kind: 'quick_replies', options: [{ id: crypto.randomUUID(), label }] };
    if (!onAdd(added)) return;
    setTyped({ label: '', url: '' });
    first.current?.focus();
  }

  return (
    <form className="sup-adder" onSubmit={submit}>
      <Field label={s(withAddress ? 'ibRichLinkLabel' : 'ibRichQuickLabel')}>
        <TextInput
          ref={first}
          autoFocus
          maxLength={RICH_LABEL_LENGTH}
          placeholder={withAddress ? undefined : s('ibRichQuickPlaceholder')}
          value={typed.label}
          onChange={(text) => setTyped({ ...typed, label: text })}
        />
      </Field>
      {withAddress && (
        <Field label={s('ibRichLinkUrl')}>
          <TextInput
            dir="ltr"
            maxLength={RICH_URL_LENGTH}
            placeholder="https://"
            value={typed.url}
            onChange={(text) => setTyped({ ...typed, url: text })}
          />
        </Field>
      )}
      <SecondaryButton type="submit" disabled={isFull || !label || (withAddress && !url)}>
        {s('ibRichAddItem')}
      </SecondaryButton>
    </form>
  );
}

function ArticleAdder({
  addedIds,
  onAdd,
  onClose,
}: Pick<AdderProps, 'onAdd'> & { addedIds: string[]; onClose(): void }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { state, data, error } = useSupportResource(() => api.helpArticles.list(), [api]);
  if (error) return <SupportError error={error} />;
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
