import { type ComponentType, type ReactNode, use, useMemo } from 'react';
import { useAnswer } from '#core/async/use-answer.ts';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { fetchCode } from './fetch-code.ts';
import { CodeLoading, PageBoundary } from './page-boundary.tsx';

/**
 * The component that a module exports as `name`. Its code is fetched when it is first shown. React's
 * own `lazy` would keep what stands in its place up for 300 ms, however soon the code arrives, or
 * the page that one has left; and it remembers a failure for good.
 */
export function lazyPage<Name extends string, Props extends object = object>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType<Props>>>,
  name: Name,
) {
  let Page: ComponentType<Props> | undefined;
  const fetchPage = async () => {
    Page = (await load())[name];
  };
  return (props: Props) => {
    const loading = use(CodeLoading);
    useCode(Page ? undefined : fetchPage);
    if (!Page) return loading;
    return (
      <CodeLoading value={null}>
        <Page {...props} />
      </CodeLoading>
    );
  };
}

/** Code fetched on demand, undefined until it is there. */
export function useCode<Module>(load?: () => Promise<Module>): Module | undefined {
  const answer = useAnswer(useMemo(() => load && (() => fetchCode(load)), [load]));
  // Nothing is remembered: a new try mounts the component anew.
  if (answer && 'failure' in answer) throw answer.failure;
  return answer?.value;
}

export function LazyPage({ children }: { children: ReactNode }) {
  return <PageBoundary loading={<EntryLoading />}>{children}</PageBoundary>;
}
