import {
  type ComponentProps,
  type MouseEvent,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { useEntered } from './use-entered.ts';
import { useEscape } from './use-escape.ts';
import { useFocusRescue } from './use-focus-rescue.ts';
import { useFocusTrap } from './use-focus-trap.ts';
import './modal-layer.css';
import '#core/kit/panels/dialog.css';

const TEXTS = defineTexts({
  question: ['Discard what you entered?', 'هل تريد تجاهل ما أدخلته؟'],
  lead: ['You cannot get it back.', 'لن تتمكن من استعادته.'],
  goOn: ['Keep editing', 'متابعة التعديل'],
  discard: ['Discard', 'تجاهل'],
});

interface ModalLayerProps extends Omit<ComponentProps<'section'>, 'ref'> {
  onClose(): void;
  backdropClassName: string;
  showsRecord?: boolean;
  /** Its form holds something unsaved, which may have been entered before another page was opened. */
  isBegun?: boolean | undefined;
}

/**
 * What all dialogs and drawers share: drawn into the body over a backdrop, holding the focus, closed
 * by Escape, a press on the backdrop or the browser's "Back". These three ask first where something
 * entered would go. The other props go to the panel.
 */
export function ModalLayer(props: ModalLayerProps) {
  const { onClose, backdropClassName, showsRecord, isBegun, ...panelProps } = props;
  const panel = useRef<HTMLElement>(null);
  const [isAsking, setAsking] = useState(false);
  useFocusTrap(panel);
  useFocusRescue(panel);
  const isEntered = useEntered(panel, Boolean(showsRecord));
  // What a record's form holds may be saved already; such forms ask themselves.
  const wouldLose = () => !showsRecord && (isBegun || isEntered());
  // What is being sent goes once it has arrived. If it fails, it is still there to be sent again.
  const isBeingSent = () => panel.current?.querySelector('form[aria-busy="true"]');
  const askFirst = () => setAsking(!isBeingSent());
  const leave = () => (wouldLose() ? askFirst() : onClose());
  function discard() {
    setAsking(false);
    onClose();
  }
  useEscape(leave, 'modal');
  const onPressBeside = onBarePress(() => (showsRecord && isEntered()) || leave());

  const keep = useEffectEvent((event: Event) => {
    if (!wouldLose()) return;
    event.preventDefault();
    // Before the whole page goes, the browser asks.
    if (event.type === 'navigate') askFirst();
  });
  useEffect(() => {
    const ask = (event: Event) => keep(event);
    // The browser's own "Back" would take the dialog away with its page.
    const stay = (event: NavigateEvent) => {
      if (event.navigationType === 'traverse' && event.userInitiated) keep(event);
    };
    window.addEventListener('beforeunload', ask);
    window.navigation?.addEventListener('navigate', stay);
    return () => {
      window.removeEventListener('beforeunload', ask);
      window.navigation?.removeEventListener('navigate', stay);
    };
  }, []);

  return (
    <>
      {createPortal(
        // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard's way out is Escape
        <div className={`${backdropClassName} vk-app vk-backdrop`} onMouseDown={onPressBeside}>
          <section ref={panel} role="dialog" aria-modal="true" {...panelProps} />
        </div>,
        document.body,
      )}
      {isAsking && <DiscardQuestion onStay={() => setAsking(false)} onDiscard={discard} />}
    </>
  );
}

function DiscardQuestion({ onStay, onDiscard }: Record<'onStay' | 'onDiscard', () => void>) {
  const t = useTexts(TEXTS);
  const titleId = useId();
  return (
    <ModalLayer
      onClose={onStay}
      backdropClassName="app-dialog-backdrop"
      className="app-dialog"
      data-size="sm"
      aria-labelledby={titleId}
    >
      <div className="app-dialog-head">
        <div>
          <h2 id={titleId}>{t('question')}</h2>
          <p className="app-lead">{t('lead')}</p>
        </div>
      </div>
      <div className="app-dialog-foot">
        <SecondaryButton data-autofocus onClick={() => onStay()}>
          {t('goOn')}
        </SecondaryButton>
        <Button variant="danger" onClick={() => onDiscard()}>
          {t('discard')}
        </Button>
      </div>
    </ModalLayer>
  );
}

/** On the press, not the click: selecting text may end with the pointer over the backdrop. */
export function onBarePress(onClose: () => void) {
  return (event: MouseEvent) => {
    if (event.target !== event.currentTarget) return;
    event.preventDefault(); // or the press takes the focus from the opener again
    onClose();
  };
}
