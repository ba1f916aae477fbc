/*
 * Draws the frame around the company's pages and derives the area shown from the router's
 * location, not from the area first asked for. That area decides the rights, the title, the kept
 * place and the workspace value given to the pages. In the other direction, pages hand up their
 * section through the surface context and receive from it the header element for their actions. It
 * has to be rendered below a router, whose location and navigation its hooks use.
 */
import { ArrowLeft } from 'lucide-react';
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import type { Membership } from '#contracts/accounts/session.ts';
import { useHeadingFocus } from '#core/browser/use-heading-focus.ts';
import { usePlaceAfterPrinting } from '#core/browser/use-place-after-printing.ts';
import { areaLabel } from '#core/dashboard/area-navigation.tsx';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { type Surface, SurfaceContext } from '#core/kit/page/surface.ts';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useRightsIn } from '#core/session/current-rights.ts';
import { reachableAreas } from '#core/session/navigation-areas.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { type WorkspaceContextValue, WorkspaceProvider } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { CeremonyLayer } from './ceremony-layer.tsx';
import { useKeptPlace } from './kept-place.ts';
import { placeInSheet } from './sheet-paths.ts';
import { SheetRoutes } from './sheet-routes.tsx';
import { type Opening, useSheetHistory } from './use-sheet-history.ts';
import './workspace-sheet.css';

type SheetProps = OverlayProps['workspaceSheet'];

export function SheetFrame({ opening, ...props }: SheetProps & { opening: Opening }) {
  const { member, extra, onClose } = props;
  const { t, language } = useText();
  const navigate = useNavigate();
  const homePath = companyHomePath(member.organizationId);
  const { pathname, search } = useLocation();
  const { path, area, isBelowArea, isDetail } = placeInSheet(pathname, homePath);
  const { hasWayBack } = useSheetHistory(opening);
  // Follows the area now shown, so moving to another area inside the sheet also changes the rights
  // and with them the list of reachable areas.
  const membership = useRightsIn(area, member.membership);
  const workspace = useSheetWorkspace(props, area, membership);
  const [section, setSection] = useState<ReactNode>(null);
  // State instead of a ref: the element exists only once the header is mounted, and storing it
  // renders again, so that the surface passes it on to the pages.
  const [actionsSlot, setActionsSlot] = useState<HTMLElement | null>(null);
  // Serves as the key of the routes. A closed ceremony raises it from 0 to 1, which mounts the
  // page anew and drops the state it held before the signing.
  const [ceremoniesClosed, setCeremoniesClosed] = useState(0);
  const surface = useMemo<Surface>(
    () => ({ surface: 'world', setSection, actionsSlot, detail: isDetail, onClose }),
    [actionsSlot, isDetail, onClose],
  );
  const page = useRef<HTMLDivElement>(null);
  useHeadingFocus(page, area, pathname);
  useShownArea(area);
  useKeptPlace(member, area, path + search);
  usePlaceAfterPrinting();

  const areas = reachableAreas(membership);
  const label = areas.find((row) => row.area === area)?.label;
  // An area missing from the reachable ones has no label, and the general title stands in.
  const title = label ? areaLabel(area, language, t(label)) : t('companyOs');
  // Without an earlier entry, as when the sheet opened straight at `work/projects/7`, there is
  // nothing to step back to, and the button leads to `work`.
  const goBack = () => (hasWayBack ? navigate(-1) : workspace.go(area));

  return (
    <OverlaySheet
      size="lg"
      className="velkari-workspace-sheet"
      label={t('companyOs')}
      title={title}
      lead={section !== title && section}
      closeLabel={t('close')}
      onClose={onClose}
      actions={
        <>
          <div ref={setActionsSlot} className="velkari-sheet-actions" />
          {isBelowArea && (
            <IconButton
              label={t('back')}
              icon={<ArrowLeft className="vk-mirror" />}
              onClick={goBack}
            />
          )}
        </>
      }
    >
      <WorkspaceProvider key={area} value={workspace}>
        <SurfaceContext value={surface}>
          <div ref={page} className="velkari-sheet-page" tabIndex={-1} data-autofocus>
            {area === props.area && extra}
            <PageBoundary loading={<OverlayLoading label={t('loading')} />}>
              <SheetRoutes key={ceremoniesClosed} homePath={homePath} areas={areas} />
            </PageBoundary>
          </div>
        </SurfaceContext>
      </WorkspaceProvider>
      <CeremonyLayer onClosed={() => setCeremoniesClosed((count) => count + 1)} />
    </OverlaySheet>
  );
}

function useSheetWorkspace(
  { member, worldId, onClose, onOpenWorld }: SheetProps,
  area: string,
  membership: Membership,
): WorkspaceContextValue {
  const { me, organizationId } = member;
  const navigate = useNavigate();
  // Keeps the value's identity while its inputs are unchanged, so that a render of the frame alone
  // does not redraw every consumer of the context.
  return useMemo(
    () => ({
      me,
      membership,
      organizationId,
      surface: 'spatial',
      area,
      go: (path) => navigate(pathInCompany(organizationId, path)),
      openWorld(target) {
        // With a query it names a place in this office, which the member is then walked to.
        if (target.split('?')[0] === worldId) onClose();
        // With the office `a` open, the target `a` only closes the sheet, `a?x=1` closes it and is
        // passed on, and `b` is passed on without closing it here.
        if (target !== worldId) onOpenWorld(target);
      },
    }),
    [me, membership, organizationId, area, worldId, navigate, onClose, onOpenWorld],
  );
}

/** The launcher marks where the member is, which need not be where the sheet was opened. */
function useShownArea(shownArea: string): void {
  // The cleanup clears the mark when the sheet goes; on a change of area it runs just before the
  // new one is set.
  useEffect(() => {
    worldUiStore.setState({ shownArea });
    return () => worldUiStore.setState({ shownArea: null });
  }, [shownArea]);
}
