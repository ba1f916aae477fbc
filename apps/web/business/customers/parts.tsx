/*
 * Small pieces shared by the customer screens: a list card, a dotted line of text, a form problem
 * and the way into a new project. They hold no state of their own; callers pass in rows, parts and
 * callbacks.
 */
import { type ComponentProps, Fragment, type ReactNode } from 'react';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Card } from '#core/kit/page/card.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import { useCustomersText } from './customer-texts.ts';
import './parts.css';

interface StartProjectProps {
  customerId: string;
  dealId?: string;
  name?: string;
  onClose(): void;
}

/**
 * The dialog's module is imported on demand, so it stays out of the code loaded with the customer
 * screens. `onCreated` is added to the type here because `StartProject` supplies it and its
 * callers do not.
 */
const NewProjectDialog = lazyPage<
  'NewProjectDialog',
  StartProjectProps & { onCreated(id: string): void }
>(() => import('#work/dialogs/new-project-dialog.tsx'), 'NewProjectDialog');

/** Why a change was not made, and after a conflict the way on. */
export function Problem({ of }: { of: ComponentProps<typeof FormProblem>['form'] }) {
  const { c } = useCustomersText();
  return <FormProblem form={of} conflict={c('err_VERSION_CONFLICT')} />;
}

interface ListCardProps {
  title: string;
  action?: ReactNode;
  /** In place of no rows. */
  empty?: string;
  /**
   * Each entry should be an `li`, since they are placed straight into a `ul`.
   */
  rows: ReactNode[];
  children?: ReactNode;
}

/**
 * Without rows and without an `empty` text the body stays blank. The children follow in either
 * case, so problems and dialogs put there do not vanish with the last row.
 */
export function ListCard({ title, action, empty, rows, children }: ListCardProps) {
  return (
    <Card flush className="cu-list-card" title={title} action={action}>
      {rows.length > 0 ? (
        <ul ref={keepFocusInList} className="app-list">
          {rows}
        </ul>
      ) : (
        empty && <p className="app-note">{empty}</p>
      )}
      {children}
    </Card>
  );
}

/** Each part keeps its own direction; empty ones are left out. */
export function Dotted({ parts }: { parts: readonly (string | null | undefined | false)[] }) {
  // Filtering comes before mapping, so the index counts only kept parts and no dot leads or
  // doubles: "Buyer", null, "Email" gives "Buyer · Email".
  return parts.filter(Boolean).map((part, index) => (
    <Fragment key={index}>
      {index > 0 && ' · '}
      <bdi>{part}</bdi>
    </Fragment>
  ));
}

/** Leads on to the new project. */
export function StartProject(props: StartProjectProps) {
  // `go` opens the project by the id the dialog reports. The boundary wraps the dialog because its
  // code arrives lazily.
  const { go } = useWorkspace();
  return (
    <PageBoundary>
      <NewProjectDialog {...props} onCreated={(id) => go(recordPath('projects', id))} />
    </PageBoundary>
  );
}
