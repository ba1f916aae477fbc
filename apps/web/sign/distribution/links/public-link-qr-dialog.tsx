/*
 * Shows the address of a link as a QR code, beside the same address as text to copy. The picture
 * is made in the browser as a data URL, and that one value serves both the preview and the
 * download.
 */
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { fetchCode } from '#core/routes/fetch-code.ts';
import { SignCopyButton } from '#sign/kit/sign-copy-button.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export function PublicLinkQrDialog({
  link,
  onClose,
}: {
  link: PublicSigningLink;
  onClose(): void;
}) {
  const { t } = useSignEnterpriseText();
  const { url, name, slug } = link;
  // The generator's code is fetched when the dialog needs it, not with the page. The picture is
  // made again only if the address changes.
  const image = useResource(async () => {
    const generator = await fetchCode(() => import('qrcode'));
    // Made 320 pixels wide but shown at 240, which leaves some detail for dense screens and for
    // print. Level M still reads with about 15% of the code damaged.
    return generator.toDataURL(url, { margin: 1, width: 320, errorCorrectionLevel: 'M' });
  }, [url]);
  // The download appears once there is a picture. Its file is named after the slug: `jobs` gives
  // `velkari-sign-jobs.png`.
  const footer = (
    <>
      <SignCopyButton value={url} />
      {image.data && (
        <a
          className="vk-btn vk-btn-primary"
          href={image.data}
          download={`velkari-sign-${slug}.png`}
        >
          {t('downloadQr')}
        </a>
      )}
    </>
  );
  return (
    <Dialog
      size="sm"
      title={t('qr')}
      lead={<bdi>{name}</bdi>}
      closeLabel={t('close')}
      {...{ footer, onClose }}
    >
      <div className="sign-stack">
        <ResourceView resource={image} keep>
          {(source) => (
            <img className="sign-qr" src={source} alt={t('qr')} width={240} height={240} />
          )}
        </ResourceView>
        <p className="app-note">{t('embed')}</p>
        <code className="sign-code" dir="ltr">
          {url}
        </code>
      </div>
    </Dialog>
  );
}
