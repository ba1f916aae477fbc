import type { PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { MailPreviewFrame } from '#mail/kit/preview/mail-preview-frame.tsx';

interface DesignPreviewFrameProps {
  html: string;
  device: PreviewDevice;
  title: string;
  dark?: boolean;
}

/** Phones turn the colours of a mail around, and leave its pictures as they are. */
const AS_IN_THE_DARK = `<style>
  html { background: #fff; filter: invert(0.92) hue-rotate(180deg); }
  img, [background], [style*="url("] { filter: invert(1) hue-rotate(180deg); }
</style>`;

export function DesignPreviewFrame({ html, dark, ...frame }: DesignPreviewFrameProps) {
  const shown = dark ? html.replace(/<\/head>|$/i, (end) => AS_IN_THE_DARK + end) : html;
  return <MailPreviewFrame {...frame} html={shown} />;
}
