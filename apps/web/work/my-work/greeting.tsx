/*
 * Greets the member by given name and, once the work has loaded, adds its day and the number of
 * tasks completed today.
 */
import type { MyWork } from '#contracts/work/work.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { givenName } from '#rules/texts/given-name.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

export function Greeting({ work }: { work: MyWork | null }) {
  const { w, language } = useWorkText();
  const name = givenName(useWorkspace().me.user.name);
  // The hour comes from the device, while the date below is the service's `work.day`. From 12:00
  // on, the evening text is used.
  const greeting = new Date().getHours() < 12 ? 'wkGreetingMorning' : 'wkGreetingEvening';
  const done = work?.counts.completedToday ?? 0;
  return (
    <div>
      <h1 data-page-title={w('myWork')}>{w(greeting, { name })}</h1>
      {work && (
        <p className="app-lead">
          {formatWorkDate(work.day, language, { weekday: 'long', day: 'numeric', month: 'long' })}
          {done > 0 && ` · ${w('wkCompletedToday', { n: done })}`}
        </p>
      )}
    </div>
  );
}
