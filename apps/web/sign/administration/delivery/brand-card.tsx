/*
 * Shows the company's brand as signing mail uses it and opens a preview of such a mail. The brand
 * itself cannot be edited here. A press on the button fetches the preview through the shared
 * action hook, which also provides the busy flag and the error. The fetched preview is kept in
 * state, and its presence is what opens the dialog; closing clears it, so the next press fetches a
 * new one.
 */
import { Eye, Mail } from 'lucide-react';
import { useState } from 'react';
import type { SignDeliveryPreview } from '#contracts/sign/administration.ts';
import type { SignBrand } from '#contracts/sign/sign.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { senderDisplayName } from '#rules/sign/sender-names.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { SignBrandMark } from '#sign/kit/sign-brand-mark.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignDeliveryText } from '#sign/texts/delivery-texts.ts';

/**
 * `isSaving` comes from the settings form beside this card and locks the preview button while a
 * save is under way.
 */
export function BrandCard({ brand, isSaving }: { brand: SignBrand; isSaving: boolean }) {
  const { t, language } = useSignDeliveryText();
  const api = useAdministrationApi();
  const { run, busy, error } = useSignAction();
  const [preview, setPreview] = useState<SignDeliveryPreview | null>(null);
  // The request carries the language and nothing else, so edits that have not been saved yet are
  // not part of what it asks for.
  const showPreview = () => run(() => api.preview({ locale: language }), { onDone: setPreview });
  // Without an accent this is falsy, and the facts below name the default colour instead of
  // drawing a swatch.
  const colour = brand.accent && (
    <>
      <span className="sign-swatch" style={{ background: brand.accent }} />
      <bdi dir="ltr">{brand.accent}</bdi>
    </>
  );
  const facts = [
    { label: t('brandName'), value: <bdi>{brand.name}</bdi> },
    { label: t('brandColor'), value: colour || t('brandDefaultColor') },
  ];
  return (
    <Card title={t('brandCard')}>
      <div className="sign-stack">
        {brand.logoUrl ? (
          <SignBrandMark brand={brand} />
        ) : (
          <p className="app-note">{t('brandNoLogo')}</p>
        )}
        <KeyValueList items={facts} />
        <p className="app-note">{t('brandLead')}</p>
        <InlineError error={error} />
        <div>
          <SecondaryButton icon={<Eye />} disabled={busy || isSaving} onClick={showPreview}>
            {t('preview')}
          </SecondaryButton>
        </div>
      </div>
      {preview && <PreviewDialog preview={preview} onClose={() => setPreview(null)} />}
    </Card>
  );
}

function PreviewDialog({ preview, onClose }: { preview: SignDeliveryPreview; onClose(): void }) {
  const { t, language } = useSignDeliveryText();
  const { from, replyTo, subject, html } = preview;
  // The empty `sandbox` denies the mail's HTML scripts, forms and access to this page; adding
  // tokens to it would loosen that. A sender without a name is shown under the one that
  // `senderDisplayName` gives for the language.
  return (
    <Dialog size="lg" title={t('previewTitle')} closeLabel={t('close')} onClose={onClose}>
      <div className="sign-stack">
        <div className="sign-mail-facts">
          <p>
            <Mail />
            <bdi>{from.name || senderDisplayName('', language)}</bdi>{' '}
            <bdi dir="ltr">{`<${from.address}>`}</bdi>
          </p>
          {replyTo && (
            <p className="app-note">
              {t('replyTo')}: <bdi dir="ltr">{replyTo}</bdi>
            </p>
          )}
          <p className="app-note">
            {t('subject')}: <bdi>{subject}</bdi>
          </p>
        </div>
        <iframe className="sign-mail-preview" title={t('previewTitle')} sandbox="" srcDoc={html} />
      </div>
    </Dialog>
  );
}
