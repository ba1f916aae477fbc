/*
 * Shows an event's link with a copy button and a QR code, and offers to replace it after a
 * question. Without a link only the explanation and the button to rotate remain.
 */
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { ConfirmButton, CopyValueButton } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';

const QR_SIDE = 176;

interface EventLinkCardProps {
  /**
   * Null when there is no link to show; the note then changes from `linkOnce` to `linkHidden`.
   */
  link: string | null;
  /**
   * May return a promise: the confirm dialog stays busy until it settles.
   */
  onRotate(): unknown;
}

/**
 * The QR code is keyed by the link, so a rotated link mounts a new one and the picture of the old
 * link cannot linger.
 */
export function EventLinkCard({ link, onRotate }: EventLinkCardProps) {
  const { v } = useVisitorsText();
  const title = v('linkOnceTitle');
  return (
    <Card title={title}>
      <div className="vs-event-link">
        <div className="vs-stack">
          <p className="app-note">{v(link ? 'linkOnce' : 'linkHidden')}</p>
          {link && (
            <div className="vs-copy-row">
              <ReadOnlyInput aria-label={title} value={link} />
              <CopyValueButton value={link} label={title} />
            </div>
          )}
          <ConfirmButton
            label={v('rotateLink')}
            question={v('rotateConfirm')}
            onConfirm={onRotate}
          />
        </div>
        {link && <QrCode key={link} link={link} />}
      </div>
    </Card>
  );
}

/** Where it cannot be drawn there is no picture: the link beside it still serves. */
function QrCode({ link }: { link: string }) {
  const { v } = useVisitorsText();
  // The generator is imported only when a code is to be drawn, which keeps it out of the page's
  // first load.
  const { data: svg } = useResource(async () => {
    const generator = await import('qrcode');
    return generator.toString(link, { type: 'svg', margin: 1, width: QR_SIDE });
  }, [link]);
  // Also the case while the code is still being drawn.
  if (!svg) return null;
  // Encoded because a bare "#" in the SVG would end the data URL early.
  const source = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
  return <img src={source} alt={v('qrAlt')} width={QR_SIDE} height={QR_SIDE} />;
}
