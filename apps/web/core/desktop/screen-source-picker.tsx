/*
 * Asks which screen or window to share and reports the answer through a single callback. The
 * sources of the request are split by kind into two tabs, while one selection is held for both, so
 * changing tabs does not lose it. Cancelling and closing the dialog give the same refusal; the
 * Share button and a double click give a source together with the sound choice. Arrow keys only
 * move focus among the cards, and the selection changes on a click.
 */
import { type KeyboardEvent, useState } from 'react';
import type { ScreenShareRequest, ScreenSource } from '#contracts/desktop/desktop.ts';
import { arrowsAlong, itemAfter } from '#core/browser/item-after.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { useDesktopText } from './desktop-texts.ts';
import './screen-source-picker.css';

/**
 * Matches the whole name in any letter case: "Entire screen" and "Screen 2" fit, "Screen 2 notes"
 * does not.
 */
const GENERIC_SCREEN_NAME = /^(entire screen|screen \d+)$/i;

interface ScreenSourcePickerProps {
  request: ScreenShareRequest;
  /** A source of null declines. */
  onChoose(sourceId: string | null, audio: boolean): void;
}

export function ScreenSourcePicker({ request, onChoose }: ScreenSourcePickerProps) {
  const { t } = useDesktopText();
  const screens = request.sources.filter(({ kind }) => kind === 'screen');
  const windows = request.sources.filter(({ kind }) => kind === 'window');
  const [tab, setTab] = useState(screens.length > 0 ? 'screens' : 'windows');
  // Agrees with the first tab: the first screen, else the first window. With no sources it is
  // null, which keeps Share disabled.
  const [selectedId, setSelectedId] = useState((screens[0] ?? windows[0])?.id ?? null);
  const [withSound, setWithSound] = useState(false);
  const decline = () => onChoose(null, false);

  // Several screens with generic names get a translated number by their place in the list, so the
  // second becomes "Screen 2". A lone screen, a window or a screen with a name of its own keeps
  // the name it came with.
  function nameOf(source: ScreenSource): string {
    const isOneOfSeveral = source.kind === 'screen' && screens.length > 1;
    if (!isOneOfSeveral || !GENERIC_SCREEN_NAME.test(source.name)) return source.name;
    return t('desktopScreen', { n: screens.indexOf(source) + 1 });
  }

  const shown = tab === 'screens' ? screens : windows;
  // Exactly one shown card takes part in the Tab order. If the selection lies on the other tab,
  // the first shown card stands in; otherwise every card would have tabIndex -1 and Tab would pass
  // the list by.
  const stopId = (shown.find(({ id }) => id === selectedId) ?? shown[0])?.id;

  const footer = (
    <>
      {request.audio && (
        <Toggle label={t('desktopShareAudio')} checked={withSound} onChange={setWithSound} />
      )}
      <SecondaryButton onClick={decline}>{t('desktopCancel')}</SecondaryButton>
      <PrimaryButton disabled={!selectedId} onClick={() => onChoose(selectedId, withSound)}>
        {t('desktopShareAction')}
      </PrimaryButton>
    </>
  );
  return (
    <OverlayDialog
      size="lg"
      className="desktop-share"
      title={t('desktopShareTitle')}
      onClose={decline}
      closeLabel={t('desktopCancel')}
      footer={footer}
    >
      <OverlayTabs
        label={t('desktopShareTitle')}
        value={tab}
        onChange={setTab}
        items={[
          { value: 'screens', label: t('desktopShareScreens') },
          { value: 'windows', label: t('desktopShareWindows') },
        ]}
      />
      <div
        className="desktop-sources"
        role="listbox"
        aria-label={t('desktopShareTitle')}
        onKeyDown={moveFocus}
      >
        {shown.map((source) => (
          <button
            key={source.id}
            type="button"
            role="option"
            aria-selected={source.id === selectedId}
            tabIndex={source.id === stopId ? 0 : -1}
            onClick={() => setSelectedId(source.id)}
            onDoubleClick={() => onChoose(source.id, withSound)}
          >
            <SourceCard source={source} name={nameOf(source)} />
          </button>
        ))}
      </div>
    </OverlayDialog>
  );
}

/** The list is one stop for Tab; arrows lead through its rows of cards, and Enter or Space chooses. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  const list = event.currentTarget;
  const cards = [...list.querySelectorAll<HTMLElement>('[role="option"]')];
  // Up and Down are tried first; the pair that arrowsAlong gives for this list is tried only when
  // they yield no card.
  const card =
    itemAfter(cards, event.key, ['ArrowUp', 'ArrowDown']) ??
    itemAfter(cards, event.key, arrowsAlong(list));
  if (!card) return;
  // Reached only when there is a card to go to, so Tab, Enter and Space keep their normal effect,
  // and the last two still click the focused button.
  event.preventDefault();
  card.focus();
}

function SourceCard({
  source: { thumbnail, appIcon },
  name,
}: {
  source: ScreenSource;
  name: string;
}) {
  // The images have empty alternative texts because the name stands beside them. The bdi element
  // keeps a name in one script from disturbing the order of text in the other.
  return (
    <>
      <span className="desktop-source-picture">{thumbnail && <img src={thumbnail} alt="" />}</span>
      <span className="desktop-source-name">
        {appIcon && <img src={appIcon} alt="" />}
        <bdi>{name}</bdi>
      </span>
    </>
  );
}
