/*
 * Shows one picture in a modal layer, under a bar with its name, a download link and a close
 * button. It keeps no open state of its own: the layer, a press on bare ground and the button
 * share the parent's `onClose`.
 */
import { Download, X } from 'lucide-react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ModalLayer, onBarePress } from '#core/kit/layers/modal-layer.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import './image-viewer.css';

interface ImageViewerProps {
  source: string;
  /**
   * Doubles as the file name that the download proposes, which browsers heed only for same-origin,
   * `blob:` and `data:` sources.
   */
  name: string;
  onClose(): void;
}

export function ImageViewer({ source, name, onClose }: ImageViewerProps) {
  const t = useMessengerText();
  return (
    <ModalLayer
      className="app-chat-viewer"
      backdropClassName="app-chat-viewer-backdrop"
      aria-label={name}
      onClose={onClose}
      onMouseDown={onBarePress(onClose)}
    >
      <div>
        <bdi>{name}</bdi>
        <a
          className="vk-icon-btn"
          href={source}
          download={name}
          aria-label={t('download')}
          data-tip={t('download')}
        >
          <Download />
        </a>
        <IconButton label={t('close')} icon={<X />} onClick={() => onClose()} data-autofocus />
      </div>
      <img src={source} alt={name} />
    </ModalLayer>
  );
}
