/*
 * Offers the composer two searchable lists, canned replies and colleagues to mention. Each reads
 * its entries from a support lookup, hands them to SupportListPicker with its own filter and row,
 * and reports a pick before it closes. Until data arrives the list is empty, and the empty text
 * tells loading from having none.
 */
import type { CannedReply } from '#contracts/support/desk-setup.ts';
import { humanAgents } from '#rules/support/agent-rules.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { useSupportLookup } from '#support/live/support-lookups.ts';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { SupportListPicker } from '#support/parts/support-list-picker.tsx';
import { useSupportText } from '#support/support-texts.ts';

interface PickerProps<Item> {
  onPick(item: Item): void;
  /** Also after a pick. */
  onClose(): void;
}

/**
 * The shortcut is searched with its slash, so typing the slash and the first letters finds it as
 * it is shown.
 */
export function CannedPicker({ onPick, onClose }: PickerProps<CannedReply>) {
  const { s, language } = useSupportText();
  const { state, data } = useSupportLookup('canned');
  // Entries in the agent's language come first, then names decide. If only one matches the
  // language, the result is 0 - 1 = -1, which puts it ahead. toSorted copies, so the data of the
  // lookup keeps its order.
  const items = (data ?? []).toSorted(
    (one, other) =>
      Number(other.language === language) - Number(one.language === language) ||
      one.name.localeCompare(other.name),
  );
  return (
    <SupportListPicker
      label={s('ibCanned')}
      searchLabel={s('ibCannedSearch')}
      emptyText={s(state === 'loading' ? 'ibLoading' : 'ibCannedNone')}
      items={items}
      filter={({ name, shortcut, body }, search) =>
        [name, `/${shortcut ?? ''}`, body].some((text) => containsFolded(text, search))
      }
      render={({ name, shortcut, body }) => (
        <span className="sup-canned">
          <bdi>{name}</bdi> {shortcut && <small dir="ltr">/{shortcut}</small>}
          <small className="app-note" dir="auto">
            {body}
          </small>
        </span>
      )}
      onPick={(canned) => {
        // The pick comes first, as closing unmounts this list and returns the focus to the text.
        onPick(canned);
        onClose();
      }}
      onClose={onClose}
    />
  );
}

export function MentionPicker({ onPick, onClose }: PickerProps<{ userId: string; name: string }>) {
  const { s } = useSupportText();
  const { state, data } = useSupportLookup('agents');
  return (
    <SupportListPicker
      label={s('ibMention')}
      searchLabel={s('ibMentionSearch')}
      emptyText={s(state === 'loading' ? 'ibLoading' : 'ibMentionNone')}
      items={humanAgents(data ?? [])}
      filter={({ name }, search) => containsFolded(name, search)}
      render={({ name, userId, photoUrl }) => (
        <>
          <SupportAvatar size="sm" name={name} seed={userId} photoUrl={photoUrl} />
          <bdi>{name}</bdi>
        </>
      )}
      onPick={(colleague) => {
        onPick(colleague);
        onClose();
      }}
      onClose={onClose}
    />
  );
}
