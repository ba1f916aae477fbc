/*
 * Holds the settings being edited in the widget designer and sends them to the support service.
 * useWidgetDesign joins the edits, the newest known widget and the validation, and hands out
 * bindings for the fields; useWidgetWrites adds the actions. Writes to an existing widget carry
 * the version last seen, and their answers pass through keep, so that the next write starts from
 * the new version. After a create or publish, finish clears the edits and reports the save, unless
 * more was typed meanwhile.
 */
import { useState } from 'react';
import type { SupportWidget, WidgetSettings } from '#contracts/support/widget.ts';
import type { RunOptions } from '#core/async/use-action.ts';
import { NewRecord, type VersionedRecord } from '#core/kit/forms/new-record.ts';
import { useEdits } from '#core/kit/forms/use-edits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { validateWidgetSettings } from '#support/settings/widgets/model/widget-problems.ts';
import {
  defaultWidgetSettings,
  editableWidgetSettings,
  normalizeWidgetSettings,
} from '#support/settings/widgets/model/widget-settings.ts';
import { useSupportApi } from '#support/support-api.ts';

export interface DesignOutcomes {
  /** The designer stays open. */
  onChanged(): void;
  /**
   * Called after a create or publish, and only if nothing was typed while it ran; saving a draft
   * does not call it.
   */
  onSaved(): void;
  onLateFailure(failure: unknown): void;
}

export type WidgetDesign = ReturnType<typeof useWidgetDesign>;

/**
 * Collects the settings keys whose type fits Value: other keys map to never, which disappears from
 * the union. KeyOf<boolean> thus limits toggle to on/off settings.
 */
type KeyOf<Value> = {
  [Key in keyof WidgetSettings]: WidgetSettings[Key] extends Value ? Key : never;
}[keyof WidgetSettings];

/** What is typed in the designer, and its ways to the service. */
export function useWidgetDesign(widget: SupportWidget | null, outcomes: DesignOutcomes) {
  // Built from the widget passed in, not from saved. While that stays null, a new widget keeps its
  // edits under 'new' even after the service has given it an id.
  const keptAs = `settings/widget/${widget?.id ?? 'new'}`;
  /** May be newer than the list, and of a new widget it is all that there is. */
  const [answered, setAnswered] = useKeptState<SupportWidget>(`${keptAs}/answered`);
  // The higher version wins. With version 3 in the list and 4 in the answer, the answer is used;
  // once the list has 4 too, the list's widget takes over.
  const saved = answered && answered.version > (widget?.version ?? 0) ? answered : widget;
  const edits = useEdits(keptAs, startingPoint(saved));
  const { values: settings, isDirty, change } = edits;
  const [isTried, setTried] = useState(false);
  const found = validateWidgetSettings(settings);

  function discard() {
    edits.drop();
    setAnswered(undefined);
  }

  /** What was typed meanwhile stays, and waits for the next save. */
  function finish() {
    // These settings come from the render that started the write, so the question is whether
    // anything was typed beyond what was sent.
    if (edits.hasMore(settings)) return;
    discard();
    outcomes.onSaved();
  }

  function keep(answer: SupportWidget) {
    setAnswered(answer);
    outcomes.onChanged();
  }

  return {
    ...useWidgetWrites({ saved, edits, keep, finish, ...outcomes }),
    discard,
    saved,
    settings,
    isDirty,
    aside: edits.aside,
    change,
    /** Null until the first attempt to save. */
    problems: isTried ? found : null,
    // Returns the verdict at once from this render's validation, while the problems reach the
    // fields with the next render.
    check() {
      setTried(true);
      return !found.any;
    },
    /** Not from the answer, whose newer version would hide a colleague's change. */
    showImages: outcomes.onChanged,
    field: <Key extends keyof WidgetSettings>(key: Key) => ({
      value: settings[key],
      onChange: (value: WidgetSettings[Key]) => change({ [key]: value }),
    }),
    toggle: (key: KeyOf<boolean>) => ({
      checked: settings[key],
      onChange: (checked: boolean) => change({ [key]: checked }),
    }),
  };
}

interface Writing extends Pick<DesignOutcomes, 'onLateFailure'> {
  saved: SupportWidget | null;
  edits: ReturnType<typeof useEdits<WidgetSettings>>;
  keep(answer: SupportWidget): void;
  finish(): void;
}

function useWidgetWrites({ saved, edits, keep, finish, onLateFailure }: Writing) {
  const { sa } = useSupportAdminText();
  const { widgets } = useSupportApi();
  const action = useSettingsAction(onLateFailure);
  // Created once and kept across renders, so a repeated attempt to create still knows of a record
  // made by an earlier one.
  const [newWidget] = useState(() => new NewRecord<WidgetSettings, SupportWidget>());
  const body = normalizeWidgetSettings(edits.values);

  // Does nothing without a saved widget. A failure at any point of the write goes through catchUp
  // first.
  function run(write: (widget: SupportWidget) => Promise<unknown>, options?: RunOptions) {
    if (saved) void action.run(() => write(saved).catch(catchUp), options);
  }

  /** What was typed stays, and the next attempt builds on the widget as it is now. */
  async function catchUp(failure: unknown): Promise<never> {
    if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
    // A conflict does not bring the current widget along, so it is looked up in a fresh list. If
    // it is gone from there, the edits and the known widget stay as they were.
    const latest = (await widgets.list()).find(({ id }) => id === saved?.id);
    if (latest) {
      edits.showTheirs(startingPoint(latest));
      keep(latest);
    }
    action.setError({ message: sa('widgetChangedMeanwhile') });
    throw failure;
  }

  // Keeps the answer inside the save, so the new version is known before edits.save finishes.
  function store(send: () => Promise<SupportWidget>) {
    return edits.save(startingPoint(saved), async () => {
      const answer = await send();
      keep(answer);
      return answer;
    });
  }

  // With made, the record already exists from an earlier attempt, and it is updated with its
  // version instead of creating a second widget.
  function create() {
    const send = (settings: WidgetSettings, made?: VersionedRecord) =>
      made
        ? widgets.update(made.id, { ...settings, version: made.version })
        : widgets.create(settings);
    return store(() => newWidget.save(body, send, async (answer) => answer));
  }

  const storeDraft = ({ id, version }: SupportWidget) =>
    store(() => widgets.saveDraft(id, { ...body, version }));

  // Typed changes are first stored as a draft, and that answer's version must be published: if the
  // draft turns 5 into 6, publishing with 5 would be out of date. Without edits, the widget's
  // present version is used.
  async function publish(widget: SupportWidget) {
    const { id, version } = edits.isDirty ? await storeDraft(widget) : widget;
    keep(await widgets.publish(id, version));
    finish();
  }

  // For answers that replace what is on screen, as after a discard or restore: the edits go first,
  // so they do not cover the new content.
  function takeOver(answer: SupportWidget) {
    edits.drop();
    keep(answer);
  }

  return {
    action,
    // Calls action.run directly, because run requires a saved widget. It shares the key 'publish',
    // so the same footer button shows the progress.
    create: () => action.run(() => create().then(finish), { key: 'publish' }),
    saveDraft: () => run(storeDraft, { key: 'draft', notice: sa('draftSaved') }),
    publish: () => run(publish, { key: 'publish' }),
    discardDraft: () =>
      run(
        ({ id, version }) =>
          widgets.discardDraft(id, undefined, { seen: { version } }).then(takeOver),
        { notice: sa('draftDiscarded') },
      ),
    restore: (number: number) =>
      run(
        ({ id, version }) =>
          widgets.restore(id, String(number), undefined, { seen: { version } }).then(takeOver),
        { notice: sa('versionRestored') },
      ),
    setStatus: (status: 'active' | 'disabled') =>
      run(async ({ id, version }) => {
        const answer = await widgets.setStatus(id, status, version);
        keep(answer);
        // The draft says what it did before.
        if (answer.draft) edits.change({ status });
      }),
  };
}

function startingPoint(widget: SupportWidget | null): WidgetSettings {
  return widget ? editableWidgetSettings(widget) : defaultWidgetSettings();
}
