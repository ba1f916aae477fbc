import { type ComponentType, lazy, type ReactNode, Suspense } from 'react';
import { useAnswer } from '#core/async/use-answer.ts';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { CodeNotLoaded } from './failure-boundary.tsx';
import { PageBoundary } from './page-boundary.tsx';

/** The component that a module exports as `name`. Its code is fetched when it is first shown. */
export function lazyPage<Name extends string, Props extends object = object>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType<Props>>>,
  name: Name,
) {
  // React remembers a rejection for good, so each new try needs a `lazy` of its own.
  const newTry = () =>
    lazy<ComponentType<Props>>(async () => {
      const module = await load().catch((failure: unknown) => {
        throw new CodeNotLoaded(failure, () => {
          Page = newTry();
        });
      });
      return { default: module[name] };
    });
  let Page: ComponentType<Props> = newTry();
  return (props: Props) => <Page {...props} />;
}

/**
 * Code fetched on demand, undefined until it is there. For the way into the office: React keeps the
 * fallback of a `lazyPage` up for 300 ms, however soon its code arrives.
 */
export function useCode<Module>(load: () => Promise<Module>): Module | undefined {
  const answer = useAnswer(load);
  // Nothing is remembered: a new try mounts the component anew.
  if (answer && 'failure' in answer) throw new CodeNotLoaded(answer.failure, () => {});
  return answer?.value;
}

export function LazyPage({ children }: { children: ReactNode }) {
  return (
    <PageBoundary>
      <Suspense fallback={<EntryLoading />}>{children}</Suspense>
    </PageBoundary>
  );
}
