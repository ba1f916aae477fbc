import { useEffect, useState } from 'react';
import type { SupportWidget, WidgetSettings } from '#contracts/support/widget.ts';
import type { RunOptions } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { NewRecord, type VersionedRecord } from '#core/kit/forms/new-record.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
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
  onSaved(): void;
  onLateFailure(failure: unknown): void;
}

export type WidgetDesign = ReturnType<typeof useWidgetDesign>;

type KeyOf<Value> = {
  [Key in keyof WidgetSettings]: WidgetSettings[Key] extends Value ? Key : never;
}[keyof WidgetSettings];

interface Design {
  /** The widget as it was when the changes began, or as they were last saved. */
  saved: SupportWidget | null;
  settings: WidgetSettings;
}

/** What is typed in the designer, and its ways to the service. */
export function useWidgetDesign(widget: SupportWidget | null, outcomes: DesignOutcomes) {
  const keptAs = `settings/widget/${widget?.id ?? 'new'}`;
  const [left, leave] = useKeptState<Design>(keptAs);
  const [saved, setSaved] = useState(left ? left.saved : widget);
  const [settings, setSettings] = useState(() => left?.settings ?? startingPoint(widget));
  const [isTried, setTried] = useState(false);
  const found = validateWidgetSettings(settings);
  const body = normalizeWidgetSettings(settings);
  const isDirty =
    JSON.stringify(body) !== JSON.stringify(normalizeWidgetSettings(startingPoint(saved)));
  useQuestionBeforeClosing(isDirty, keptAs);
  useEffect(() => {
    leave(isDirty ? { saved, settings } : undefined);
  }, [leave, isDirty, saved, settings]);
  const change = (more: Partial<WidgetSettings>) => setSettings((now) => ({ ...now, ...more }));

  function keep(answer: SupportWidget, shown?: Partial<WidgetSettings>) {
    setSaved(answer);
    leave((now) => now && { ...now, saved: answer });
    if (shown) change(shown);
    outcomes.onChanged();
  }

  /** Takes over a colleague's changes, except to the fields that were edited here. */
  function rebase(latest: SupportWidget) {
    const over = (now: WidgetSettings) => ({
      ...editableWidgetSettings(latest),
      ...editsIn(now, startingPoint(saved)),
    });
    setSettings(over);
    leave((now) => now && { ...now, settings: over(now.settings) });
    keep(latest);
  }

  const latest = useSteadyCallback(() => settings);

  /** What was typed meanwhile stays, and waits for the next save. */
  function finish(answer: SupportWidget) {
    if (latest() !== settings) return keep(answer);
    leave((now) => (now?.settings === settings ? undefined : now));
    outcomes.onChanged();
    outcomes.onSaved();
  }

  return {
    ...useWidgetWrites({ saved, body, isDirty, keep, rebase, finish, ...outcomes }),
    discard: () => leave(undefined),
    saved,
    settings,
    isDirty,
    change,
    /** Null until the first attempt to save. */
    problems: isTried ? found : null,
    check() {
      setTried(true);
      return !found.any;
    },
    /** Only the images: a newer version in the answer would hide a colleague's change. */
    keepImages({ assets }: SupportWidget) {
      setSaved((now) => now && { ...now, assets });
      outcomes.onChanged();
    },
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
  body: WidgetSettings;
  isDirty: boolean;
  keep(answer: SupportWidget, shown?: Partial<WidgetSettings>): void;
  rebase(latest: SupportWidget): void;
  finish(answer: SupportWidget): void;
}

function useWidgetWrites({ saved, body, isDirty, keep, rebase, finish, onLateFailure }: Writing) {
  const { sa } = useSupportAdminText();
  const { widgets } = useSupportApi();
  const action = useSettingsAction(onLateFailure);
  const [newWidget] = useState(() => new NewRecord<WidgetSettings, SupportWidget>());
  const takeOver = (answer: SupportWidget) => keep(answer, editableWidgetSettings(answer));

  function run(write: (widget: SupportWidget) => Promise<unknown>, options?: RunOptions) {
    if (saved) void action.run(() => write(saved).catch(catchUp), options);
  }

  /** What was typed stays, and the next attempt builds on the widget as it is now. */
  async function catchUp(failure: unknown): Promise<never> {
    if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
    const latest = (await widgets.list()).find(({ id }) => id === saved?.id);
    if (latest) rebase(latest);
    action.setError({ message: sa('widgetChangedMeanwhile') });
    throw failure;
  }

  function create() {
    const send = (settings: WidgetSettings, made?: VersionedRecord) =>
      made
        ? widgets.update(made.id, { ...settings, version: made.version })
        : widgets.create(settings);
    return newWidget.save(body, send, async (answer) => answer);
  }

  async function storeDraft({ id, version }: SupportWidget) {
    const answer = await widgets.saveDraft(id, { ...body, version });
    keep(answer);
    return answer;
  }

  async function publish(widget: SupportWidget) {
    const { id, version } = isDirty ? await storeDraft(widget) : widget;
    finish(await widgets.publish(id, version));
  }

  return {
    action,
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
        keep(await widgets.setStatus(id, status, version), { status });
      }),
  };
}

function startingPoint(widget: SupportWidget | null): WidgetSettings {
  return widget ? editableWidgetSettings(widget) : defaultWidgetSettings();
}

function editsIn(settings: WidgetSettings, before: WidgetSettings): Partial<WidgetSettings> {
  const edits = Object.entries(settings).filter(
    ([key, value]) => JSON.stringify(value) !== JSON.stringify(before[key as keyof WidgetSettings]),
  );
  return Object.fromEntries(edits);
}
