/*
 * Draws the toolbar above the editor and passes its presses on. Device, open panels and the larger
 * actions belong to the parent and come in as props, while the mode, the name and the undo history
 * are read from the mail store. A read-only design keeps the preview, assistant, export and
 * history, but its name, undo, mode and test mail are locked and the button to save and quit is
 * left out.
 */
import {
  ArrowLeft,
  Code,
  Download,
  Ellipsis,
  Eye,
  History,
  LayoutTemplate,
  Monitor,
  Redo2,
  Send,
  Smartphone,
  Sparkles,
  Undo2,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import type { MailDevice } from '#rules/mail/design/block-rules.ts';
import './top-bar.css';

interface TopBarProps {
  kind: 'campaign' | 'template';
  /**
   * Placed in the bar as it is given, so the bar knows nothing of how saving works.
   */
  status: ReactNode;
  device: MailDevice;
  onDevice(device: MailDevice): void;
  /**
   * Called only for a mode other than the present one, and not at all while the design is
   * read-only.
   */
  onMode(mode: 'builder' | 'code'): void;
  /**
   * Whether a panel is open travels with its switch, so the button that toggles it can also show
   * as active.
   */
  panels: Record<'assistant' | 'preview', { isOpen: boolean; toggle(): void }>;
  onBack(): void;
  onTest(): void;
  onExport(): void;
  onHistory(): void;
  onQuit(): void;
  /**
   * When false the button to quit stays in view but cannot be pressed; read-only takes it away
   * altogether.
   */
  canQuit: boolean;
}

export function TopBar(props: TopBarProps) {
  const { kind, panels } = props;
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // The mode comes from the store and not from the press, so the control moves only once the store
  // has changed. Undo and the choice of device are drawn for the builder alone.
  const mode = mailBuilderStore(({ meta }) => meta.mode);
  return (
    <div className="mail-editor-bar" role="toolbar" aria-label={t('bTemplateName')}>
      <IconButton
        label={t(kind === 'campaign' ? 'bBackToCampaign' : 'bBackToTemplates')}
        icon={<ArrowLeft className="vk-mirror" />}
        onClick={props.onBack}
      />
      <TemplateName />
      {kind === 'campaign' && <Chip tone="info">{t('bCampaignDesign')}</Chip>}
      <div className="mail-editor-bar-end">
        {props.status}
        {mode === 'builder' && (
          <>
            <UndoButtons />
            <span className="mail-editor-device">
              <SegmentedControl<MailDevice>
                label={t('bDevice')}
                value={props.device}
                onChange={props.onDevice}
                items={[
                  { value: 'desktop', label: <Named text={t('bDesktop')} />, icon: <Monitor /> },
                  { value: 'mobile', label: <Named text={t('bMobile')} />, icon: <Smartphone /> },
                ]}
              />
            </span>
          </>
        )}
        <SegmentedControl<'builder' | 'code'>
          label={t('bMode')}
          value={mode}
          onChange={(wanted) => wanted !== mode && !readOnly && props.onMode(wanted)}
          items={[
            {
              value: 'builder',
              label: <Named text={t('bModeBuilder')} />,
              icon: <LayoutTemplate />,
            },
            { value: 'code', label: <Named text={t('bModeCode')} />, icon: <Code /> },
          ]}
        />
        <IconButton
          label={t('bAskAi')}
          icon={<Sparkles />}
          active={panels.assistant.isOpen}
          onClick={panels.assistant.toggle}
        />
        <IconButton
          label={t('bPreview')}
          icon={<Eye />}
          active={panels.preview.isOpen}
          onClick={panels.preview.toggle}
        />
        <IconButton
          label={t('bSendTest')}
          icon={<Send />}
          disabled={readOnly}
          onClick={props.onTest}
        />
        <PopupMenu
          label={t('bMore')}
          items={[
            {
              key: 'export',
              label: t('bExportHtml'),
              icon: <Download />,
              onSelect: props.onExport,
            },
            { key: 'history', label: t('stHistory'), icon: <History />, onSelect: props.onHistory },
          ]}
          trigger={({ open: _, toggle, ...aria }) => (
            <IconButton label={t('bMore')} icon={<Ellipsis />} onClick={toggle} {...aria} />
          )}
        />
      </div>
      {!readOnly && (
        <PrimaryButton
          data-tip={t('bSaveShortcut')}
          disabled={!props.canQuit}
          onClick={props.onQuit}
        >
          {t('bSaveQuit')}
        </PrimaryButton>
      )}
    </div>
  );
}

/** Left to assistive technology where there is room for the icon only. */
function Named({ text }: { text: string }) {
  return <span className="mail-editor-bar-word">{text}</span>;
}

/**
 * Each letter goes straight to the store through setMeta and comes back as the value, so no second
 * copy of the name can fall out of step. On the dashboard surface the name is also the hidden page
 * heading, with the general label in its place while the name is empty.
 */
function TemplateName() {
  const { t } = useEditorText();
  const name = mailBuilderStore(({ meta }) => meta.name);
  const { setMeta } = mailBuilderStore.getState();
  const { surface } = useSurface();
  return (
    <>
      {surface === 'dashboard' && (
        <h1 className="vk-visually-hidden">{name || t('bTemplateName')}</h1>
      )}
      <TextInput
        className="mail-editor-name"
        aria-label={t('bTemplateName')}
        placeholder={t('bTemplateName')}
        dir="auto"
        value={name}
        onChange={(text) => setMeta({ name: text })}
        maxLength={180}
        readOnly={useReadOnly()}
      />
    </>
  );
}

/**
 * Undo and redo act on the store's past and future, and each is disabled when its own list is
 * empty.
 */
function UndoButtons() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // Reading a yes or no instead of the list spares redraws: going from three past steps to four
  // leaves this true.
  const canUndo = mailBuilderStore(({ past }) => past.length > 0);
  const canRedo = mailBuilderStore(({ future }) => future.length > 0);
  const { undo, redo } = mailBuilderStore.getState();
  return (
    <>
      <IconButton
        label={t('bUndo')}
        icon={<Undo2 />}
        disabled={readOnly || !canUndo}
        onClick={undo}
      />
      <IconButton
        label={t('bRedo')}
        icon={<Redo2 />}
        disabled={readOnly || !canRedo}
        onClick={redo}
      />
    </>
  );
}
