/*
 * Side panel that shows the design being edited as a finished mail. The input, the change count,
 * the sample contact and the image switch go into useRenderedDesign, and its answer is drawn in a
 * frame with a callout of findings below it. Device and dark mode are applied to HTML that has
 * already been rendered. The device belongs to the caller, while the other three choices are state
 * of this panel and are lost when it unmounts.
 */
import { X } from 'lucide-react';
import { useRef, useState } from 'react';
import type { DesignInput, PreviewResult } from '#contracts/mail/design/design-preview.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useFocusOnOpening } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { MailDeviceToggle, type PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { DesignPreviewFrame } from './design-preview-frame.tsx';
import { useDialogText } from './dialog-texts.ts';
import { removedItemTexts } from './removed-items.ts';
import { SampleContactPicker } from './sample-contact-picker.tsx';
import { useRenderedDesign } from './use-rendered-design.ts';
import './dialogs.css';

interface DesignPreviewPanelProps {
  input: DesignInput;
  /** Each new count draws the mail again. */
  changes: number;
  /**
   * Held by the caller, so the choice can outlast this panel.
   */
  device: PreviewDevice;
  onDevice(device: PreviewDevice): void;
  onClose(): void;
}

export function DesignPreviewPanel(props: DesignPreviewPanelProps) {
  const { input, changes, device, onDevice, onClose } = props;
  const { t } = useDialogText();
  const [contactId, setContactId] = useState('');
  const [withoutImages, setWithoutImages] = useState(false);
  // Kept out of the options for useRenderedDesign: dark mode adds a style block to the HTML at
  // hand, so switching it needs no new rendering.
  const [isDark, setDark] = useState(false);
  // Both values are read on their own below. With an error and a result the message stands above
  // the picture, and with neither the loading line shows.
  const { result, error } = useRenderedDesign(input, changes, { contactId, withoutImages });
  const panel = useRef<HTMLElement>(null);
  // The section has tabIndex -1, so code can focus it while the Tab key passes it by.
  useFocusOnOpening(panel);
  return (
    <section
      ref={panel}
      className="mail-editor-aside"
      tabIndex={-1}
      aria-label={t('bPreviewTitle')}
    >
      <PanelTitle
        end={
          <>
            <MailDeviceToggle value={device} onChange={onDevice} />
            <IconButton label={t('close')} icon={<X />} onClick={onClose} />
          </>
        }
      >
        {t('bPreviewTitle')}
      </PanelTitle>
      <SampleContactPicker value={contactId} onChange={setContactId} />
      <Toggle
        label={t('bPreviewWithoutImages')}
        checked={withoutImages}
        onChange={setWithoutImages}
      />
      <Toggle label={t('bPreviewDark')} checked={isDark} onChange={setDark} />
      {error && (
        <div>
          <p>{t('bPreviewFailed')}</p>
          <InlineError error={error} />
        </div>
      )}
      {!result && !error && <p role="status">{t('bPreviewLoading')}</p>}
      {result && (
        <>
          <DesignPreviewFrame
            html={result.html}
            device={device}
            title={t('bPreviewTitle')}
            dark={isDark}
          />
          <Findings result={result} />
        </>
      )}
    </section>
  );
}

function Findings({ result: { missing, warnings, removed } }: { result: PreviewResult }) {
  const { t } = useDialogText();
  // A joined string, so it is empty when nothing was removed, and the checks below can treat it as
  // a flag.
  const items = removedItemTexts(removed).join(', ');
  // Without this return a mail with no findings would still get an empty warning box.
  if (missing.length === 0 && warnings.length === 0 && !items) return null;
  return (
    <Callout tone="warning">
      {missing.length > 0 && (
        <p>
          {t('bPreviewMissing')}: <bdi>{missing.join(', ')}</bdi>
        </p>
      )}
      {warnings.map((warning) => (
        <p key={warning}>{warning}</p>
      ))}
      {items && <p>{t('bPreviewRemoved', { items })}</p>}
    </Callout>
  );
}
