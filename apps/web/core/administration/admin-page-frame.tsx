/*
 * Gives an administration page its title, its actions and its permission check. The path finds the
 * page's entry in the section table, which supplies the label and the permissions. The frame then
 * takes one of two forms: a bare one when it is embedded or the office sheet shows the title, or
 * an article with a heading of its own.
 */
import { type ReactNode, useEffect } from 'react';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { useSurface } from '#core/kit/page/surface.ts';
import { NotPermitted } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { canSeeAdminPage, findAdminPage } from './admin-rules.ts';
import { useAdminText } from './admin-texts.ts';
import './admin-page-frame.css';

interface AdminPageFrameProps {
  /** The page's path in `ADMIN_SECTIONS`. A path that is not listed there is shown to everyone. */
  path: string;
  /** Its label in the navigation, unless given. */
  title?: string;
  lead?: string;
  actions?: ReactNode;
  /** Drawn inside another page, without a heading. */
  embedded?: boolean;
  children?: ReactNode;
}

export function AdminPageFrame(props: AdminPageFrameProps) {
  const { path, lead, embedded = false } = props;
  const { membership } = useWorkspace();
  const { ta } = useAdminText();
  const page = findAdminPage(path);
  const title = props.title ?? (page ? ta(page.label) : '');
  // Null keeps an embedded page from replacing the title of the page around it.
  const isTitledBySheet = useSheetTitle(embedded ? null : title);

  // A refused page loses its actions along with its content, while its title stays.
  const isAllowed = !page || canSeeAdminPage(membership.permissions, page);
  const content = isAllowed ? props.children : <NotPermitted />;
  const actions = isAllowed && props.actions && (
    <div className="app-admin-actions">{props.actions}</div>
  );

  if (embedded || isTitledBySheet) {
    const Frame = embedded ? 'section' : 'article';
    return (
      <Frame
        className="app-admin-page"
        data-embedded={embedded || undefined}
        aria-label={title}
        title={lead}
      >
        {actions && <div className="app-admin-toolbar">{actions}</div>}
        {content}
      </Frame>
    );
  }
  // 'people/members' gives the id 'admin-people-members', which ties the article to its heading.
  const headingId = `admin-${path.replaceAll('/', '-')}`;
  return (
    <article ref={rescueFocus} className="app-admin-page" aria-labelledby={headingId}>
      <header className="app-admin-head" title={lead}>
        <h2 id={headingId} data-page-title="">
          {title}
        </h2>
        {actions}
      </header>
      {content}
    </article>
  );
}

/** In the office the sheet shows the title. True when it does. */
function useSheetTitle(title: string | null): boolean {
  const { surface, setSection } = useSurface();
  // Null alone opts out; an empty title still counts as shown by the sheet.
  const isInSheet = surface === 'world' && title !== null;
  useEffect(() => {
    if (!isInSheet) return;
    setSection?.(title);
    // Clears the title when the page goes, and before a changed one is set, so that none outlives
    // its page.
    return () => setSection?.(null);
  }, [isInSheet, title, setSection]);
  return isInSheet;
}
