/*
 * Turns one typed line into a task, showing as chips what was understood before it is sent. The
 * line is parsed on each change with the people and projects loaded so far; on submit the field is
 * emptied at once, and the line is parsed again with whatever had to be fetched. Only if nothing
 * is unclear then is the task created; otherwise, or when a call fails, the line is given back.
 * Answers to unclear words are held beside the text and must be dropped once they no longer belong
 * to it.
 */
import { Plus } from 'lucide-react';
import { type FormEvent, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { isDay } from '#contracts/calendar-days.ts';
import { type AssigneeScope, USUAL_TASK_PRIORITY, type WorkTask } from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { MAX_DESCRIPTION_LENGTH, MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { usePageKeys } from '#core/browser/use-page-keys.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { useCreateTask } from '#work/actions/use-create-task.ts';
import { showFailureToast, showUndoToast } from '#work/actions/work-toast.tsx';
import { PRIORITY_LABELS, PRIORITY_TONES } from '#work/model/status-looks.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { dueLabel } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { type Answer, parseQuickAdd, type QuickAdd, type Unclear } from './parse-quick-add.ts';
import { useNamedProjects } from './use-named-projects.ts';
import '#core/kit/overlay/badge.css';
import '#core/kit/page/chip.css';
import './quick-add-bar.css';

/**
 * Options beyond these get no button, while the one for "none of them" is added after the cut and
 * so is there in any case.
 */
const MOST_OFFERED = 6;

interface QuickAddDefaults {
  assignSelf?: boolean;
  projectId?: string | null;
  milestoneId?: string | null;
  dueOn?: string | null;
}

interface QuickAddBarProps {
  today: string;
  /**
   * Without a value the line is parsed as if there were nobody, and submitting fetches the people
   * if the task needs them.
   */
  people: AssigneeScope | null | undefined;
  defaults?: QuickAddDefaults;
  onCreated(task: WorkTask): void;
  onOpen?(task: WorkTask): void;
  /** Whether Q leads into the field. */
  autoFocusKey?: boolean;
}

/**
 * The form is a component of its own so that its hooks, the page key among them, run only for
 * those who may create tasks.
 */
export function QuickAddBar(props: QuickAddBarProps) {
  return useWorkPermissions().createTask && <QuickAddForm {...props} />;
}

function QuickAddForm({
  today,
  people,
  defaults = {},
  onCreated,
  onOpen,
  autoFocusKey = true,
}: QuickAddBarProps) {
  const { w } = useWorkText();
  const { me } = useWorkspace();
  const api = useWorkApi();
  const createTask = useCreateTask();
  const input = useRef<HTMLInputElement>(null);
  const { text, unsent, setText, ...lines } = useLines();
  const { projects, find } = useNamedProjects(text);
  const [answers, setAnswers] = useState<readonly Answer[]>([]);
  const parsed = useMemo(
    () => parseQuickAdd(text, today, people?.items ?? [], projects, answers),
    [text, today, people, projects, answers],
  );
  /** Since the line was sent. Some of it may have been found only then. */
  const [asked, setAsked] = useState<{ line: string; unclear: Unclear[] }>();
  // Tied to the exact line, so any edit ends the waiting state without a reset.
  const isSent = asked?.line === text;
  // What the current parse finds comes first. The questions found on submit fill in only while the
  // field still holds the line they were asked about.
  const unclear = parsed.unclear ?? (isSent ? asked.unclear : []);
  const isUnclear = unclear.some(({ answer }) => !answer);

  function write(line: string, pasted = '') {
    setText(line);
    // The next line may mean another by the same words, also when it is pasted over this one.
    setAnswers(answers.filter(({ typed }) => line.includes(typed) && !pasted.includes(typed)));
  }

  // The new answer goes in front because the parser uses the first that fits, so a changed mind
  // needs no removal of the old one.
  function choose(typed: string, answer: string) {
    setAnswers([{ typed, answer }, ...answers]);
    setAsked(undefined);
    input.current?.focus();
  }

  // `code` names the key's place and not its letter, so the shortcut also works on an Arabic
  // layout. Preventing the default keeps that letter out of the field once it has focus.
  usePageKeys((event) => {
    if (!autoFocusKey || event.code !== 'KeyQ' || event.ctrlKey || event.metaKey || event.altKey)
      return;
    event.preventDefault();
    input.current?.focus();
  }, input);

  // Reads the live input, since `text` and `answers` here are still those of the sent line.
  // Emptying the field has dropped all answers, so they are restored if the line returns there. If
  // another line has been started, its own answers stand.
  function giveBack() {
    if (!input.current?.value) setAnswers(answers);
    lines.giveBack(text);
  }

  // The answers belonged to the line that now leaves the field.
  function takeUp(line: string) {
    lines.takeUp(line);
    setAnswers([]);
    input.current?.focus();
  }

  // Works throughout with the text, answers and people of the render it was called from, so what
  // is typed during the waits cannot change the task being sent.
  async function submit(event: FormEvent) {
    event.preventDefault();
    // A line such as "tomorrow" leaves no name once its day is taken out, and Enter does nothing.
    if (!parsed.name) return;
    if (isUnclear) return setAsked({ unclear, line: text });
    // The next task is often typed at once, and the button has gone with the text.
    flushSync(() => write(''));
    // `flushSync` has already removed the button, so focus that was on it shows up as the body.
    // Focus elsewhere is left alone.
    if (document.activeElement === document.body) input.current?.focus();
    try {
      // Without the people, the task would be nobody's and missing from the list below.
      const needsPeople = defaults.assignSelf || text.includes('@');
      const scope = people ?? (needsPeople ? await api.assignees() : null);
      // Needed only as the assignee for `assignSelf`; it stays undefined where the people were
      // neither loaded nor needed.
      const own = scope?.items.find(({ userId }) => userId === me.user.id);
      // Whoever types fast has not waited for the projects that the line names.
      const sent = parseQuickAdd(text, today, scope?.items ?? [], await find(text), answers);
      // People or projects that arrived only now can make a name unclear that looked settled, or
      // unknown, while typing. Nothing has been created at this point.
      if (sent.unclear?.some(({ answer }) => !answer)) {
        giveBack();
        setAsked({ unclear: sent.unclear, line: text });
      } else {
        const task = await createTask(bodyOf(sent, text, defaults, own?.memberId));
        onCreated(task);
        const action = onOpen && { label: w('wkOpen'), run: () => onOpen(task) };
        showUndoToast(w('wkQuickAdded', { name: task.name }), undefined, action);
      }
    } catch (failure) {
      giveBack();
      showFailureToast(failure);
    }
  }

  return (
    <form className="wk-quick-add" aria-label={w('wkQuickAddLabel')} onSubmit={submit}>
      <Plus />
      <input
        ref={input}
        aria-label={w('wkQuickAddLabel')}
        placeholder={`${w('wkQuickAdd')}  ${w('wkQuickAddHint')}`}
        maxLength={MAX_DESCRIPTION_LENGTH}
        value={text}
        onChange={({ target, nativeEvent }) =>
          write(target.value, (nativeEvent as InputEvent).data ?? '')
        }
      />
      <span className="wk-quick-add-end">
        <span role="status">
          <ParseChips parsed={parsed} today={today} />
        </span>
        {text ? (
          <PrimaryButton type="submit" size="sm" disabled={!parsed.name}>
            {w('wkAdd')}
          </PrimaryButton>
        ) : (
          <kbd className="vk-kbd">Q</kbd>
        )}
      </span>
      {unclear.map((one) => (
        <WhichOne
          key={one.typed}
          {...one}
          isAwaited={isSent && !one.answer}
          onChoose={(answer) => choose(one.typed, answer)}
        />
      ))}
      {unsent.length > 0 && (
        <div className="wk-quick-add-choice">
          <span role="alert">{w('wkNotAdded')}</span>
          {unsent.map((line) => (
            <button
              key={line}
              type="button"
              className="app-chip app-chip-btn"
              data-tone="outline"
              onClick={() => takeUp(line)}
            >
              <bdi>{line}</bdi>
            </button>
          ))}
        </div>
      )}
    </form>
  );
}

/** The field's, and those that could not be added while the next was being typed there. */
function useLines() {
  // One kept list holds both: the first entry is the field, the others are the unsent lines.
  const [[text = '', ...unsent] = [], setLines] = useKeptState<string[]>('quick-add');
  useQuestionBeforeClosing(Boolean(text.trim()) || unsent.length > 0, 'quick-add');
  // A set keeps the first place of a repeated line. With "A" in the field and "B", "C" unsent,
  // taking up "C" gives C, B, C, A and so C, B, A.
  const inOrder = (...lines: string[]) => [...new Set(lines)].filter(Boolean);
  return {
    text,
    unsent,
    // An emptied field stays as an empty first entry, otherwise the first unsent line would slide
    // into it.
    setText: (line: string) => setLines(([, ...others] = []) => [line, ...others]),
    // An empty field gets the line back. If "B" is being typed there, "B" stays and the line goes
    // to the end of the unsent ones.
    giveBack: (line: string) =>
      setLines(([next = '', ...others] = []) => inOrder(next || line, ...others, line)),
    /** What stands in the field changes places with it. */
    takeUp: (line: string) =>
      setLines(([next = '', ...others] = []) => inOrder(line, ...others, next)),
  };
}

interface WhichOneProps extends Unclear {
  /** Nothing is added before the answer, though Enter was pressed. */
  isAwaited: boolean;
  /**
   * Gets an option's id, or the typed words themselves for "none of them".
   */
  onChoose(answer: string): void;
}

function WhichOne({ typed, options, answer: chosen, isAwaited, onChoose }: WhichOneProps) {
  const { w, language } = useWorkText();
  // One alone had a namesake, too, who may have left meanwhile.
  const offered = options.length > 1 ? options : [...options, ...options];
  const nameOf = useNamesakes(offered.map(({ name }) => name));
  const choice = (answer: string, label: string) => (
    <button
      key={answer}
      type="button"
      className="app-chip app-chip-btn"
      data-tone={answer === chosen ? 'primary' : 'outline'}
      aria-pressed={answer === chosen}
      onClick={() => onChoose(answer)}
    >
      <bdi>{label}</bdi>
    </button>
  );
  // The changed key replaces the element when an answer becomes awaited, so the alert enters the
  // page as new and is announced. A day's id is the day itself and is formatted as a date; other
  // ids show their name.
  return (
    <div className="wk-quick-add-choice">
      <span key={String(isAwaited)} role={isAwaited ? 'alert' : 'status'}>
        {w('wkWhichOne', { typed: typed.replace(/^[@#]/, '') })}
      </span>
      {options
        .slice(0, MOST_OFFERED)
        .map(({ id, name }) =>
          choice(id, isDay(id) ? formatWorkDate(id, language) : nameOf(id, name)),
        )}
      {choice(typed, w('wkNoneOfThem'))}
    </div>
  );
}

function ParseChips({ parsed, today }: { parsed: QuickAdd; today: string }) {
  const { w, language } = useWorkText();
  const { dueOn, memberName, projectName, priority } = parsed;
  const chip = (kind: string, tone: Tone, text: string) => (
    <span className="app-chip" data-kind={kind} data-tone={tone}>
      <bdi>{text}</bdi>
    </span>
  );
  return (
    <>
      {dueOn &&
        chip('date', 'teal', dueLabel({ status: 'open', due_on: dueOn }, today, language, w).text)}
      {memberName && chip('person', 'purple', `@${memberName}`)}
      {projectName && chip('project', 'muted', `#${projectName}`)}
      {priority && chip('priority', PRIORITY_TONES[priority], w(PRIORITY_LABELS[priority]))}
    </>
  );
}

/**
 * What the line names goes before the defaults of the page, and null defaults become undefined.
 */
function bodyOf(
  parsed: QuickAdd,
  line: string,
  defaults: QuickAddDefaults,
  ownMemberId?: string,
): NewTask {
  const memberId = parsed.memberId ?? (defaults.assignSelf ? ownMemberId : undefined);
  // The default milestone goes only with the default project. If the line names another one, the
  // task gets that project and no milestone.
  const isInDefaultProject = !parsed.projectId && defaults.projectId;
  // A name over the limit is cut, and the whole line as typed becomes the description, so nothing
  // is lost.
  return {
    name: parsed.name.slice(0, MAX_WORK_NAME_LENGTH),
    // What was pasted out of a mail may be longer than a name.
    description: parsed.name.length > MAX_WORK_NAME_LENGTH ? line.trim() : undefined,
    priority: parsed.priority ?? USUAL_TASK_PRIORITY,
    projectId: parsed.projectId || defaults.projectId || undefined,
    milestoneId: (isInDefaultProject && defaults.milestoneId) || undefined,
    dueOn: parsed.dueOn || defaults.dueOn || undefined,
    assignee: memberId ? { type: 'member', memberId } : undefined,
  };
}
