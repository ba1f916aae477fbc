/*
 * Defines the rows on the comfort, display and sound tabs of the settings panel. Each function
 * reads the stores when it is called and returns new rows, so after a choice the caller must call
 * it again to get the new value or a different set of rows. Choices are written straight to a
 * store: language and volume go to usePreferences, the others to xrStore. The helpers at the end
 * turn values and text keys into options.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import { SNAP_ANGLES } from '#xr/session/movement/turning-rules.ts';
import { nearestValue, type Options, type SettingRow, setting } from './setting-row.ts';

const MOVE_SPEEDS = [1.2, 1.8, 2.6];
const TURN_SPEEDS = [30, 45, 60, 75, 90, 105, 120];
const VOLUMES = [0.25, 0.5, 0.75, 1];

/** What can be chosen on each tab, as it stands now. */
export const SETTING_ROWS = {
  comfort({ t }: PanelContext): SettingRow[] {
    const { preferences, setComfort } = xrStore.getState();
    const { comfort } = preferences;
    // One row in two forms: a speed in smooth mode, a step otherwise. Their labels differ, and so
    // do the ids of their regions. A stored speed between the offered ones marks the nearest: 50
    // marks 45.
    const turning =
      comfort.turnMode === 'smooth'
        ? setting(
            'turnSpeed',
            numbered(TURN_SPEEDS, '°'),
            nearestValue(TURN_SPEEDS, comfort.smoothTurnSpeed),
            (smoothTurnSpeed) => setComfort({ smoothTurnSpeed }),
          )
        : setting('turnStep', numbered(SNAP_ANGLES, '°'), comfort.snapAngle, (snapAngle) =>
            setComfort({ snapAngle }),
          );
    return [
      setting(
        'view',
        named(t, { first: 'firstPerson', third: 'thirdPerson' }),
        comfort.view,
        (view) => setComfort({ view }),
      ),
      setting(
        'movement',
        [
          [false, t('teleportOnly')],
          [true, t('smoothMove')],
        ],
        comfort.smoothLocomotion,
        (smoothLocomotion) => setComfort({ smoothLocomotion }),
      ),
      setting('speed', numbered(MOVE_SPEEDS, ' m/s'), comfort.moveSpeed, (moveSpeed) =>
        setComfort({ moveSpeed }),
      ),
      setting(
        'turning',
        named(t, { smooth: 'smoothTurn', snap: 'snapTurn' }),
        comfort.turnMode,
        (turnMode) => setComfort({ turnMode }),
      ),
      turning,
      setting('vignette', onOrOff(t), comfort.vignette, (vignette) => setComfort({ vignette })),
      setting(
        'stance',
        named(t, { standing: 'standing', seated: 'seated' }),
        comfort.stance,
        (stance) => setComfort({ stance }),
      ),
    ];
  },

  display({ t, actions }: PanelContext): SettingRow[] {
    const { preferences, setPreferences } = xrStore.getState();
    const { theme, reduceMotion, quality, diagnostics } = preferences;
    const { language, setSetting } = usePreferences.getState();
    // refreshRate gives a list that may be empty, and spreading it then adds no row.
    return [
      setting('panelTheme', named(t, { night: 'themeNight', day: 'themeDay' }), theme, (chosen) =>
        setPreferences({ theme: chosen }),
      ),
      setting('reduceMotion', onOrOff(t), reduceMotion, (isOn) =>
        setPreferences({ reduceMotion: isOn }),
      ),
      setting(
        'quality',
        named(t, {
          auto: 'qualityAuto',
          performance: 'qualityPerformance',
          balanced: 'qualityBalanced',
        }),
        quality,
        (chosen) => setPreferences({ quality: chosen }),
      ),
      ...refreshRate(),
      setting(
        'language',
        [
          ['ar', 'العربية'],
          ['en', 'English'],
        ],
        language,
        (chosen) => setSetting('language', chosen),
      ),
      setting('showDiagnostics', onOrOff(t), diagnostics, (isOn) => {
        // The choice is stored, and the same press opens or closes the panel, so it takes effect
        // without leaving the settings.
        setPreferences({ diagnostics: isOn });
        if (isOn) actions.openPanel('diagnostics');
        else actions.closePanel('diagnostics');
      }),
    ];
  },

  sound({ t }: PanelContext): SettingRow[] {
    const { preferences, setPreferences } = xrStore.getState();
    // A stored volume of 0.6 marks 50%, being 0.1 from 0.5 and 0.15 from 0.75. Just the mark is
    // rounded: the stored volume stays as it is until a choice is made.
    const { volume, setSetting } = usePreferences.getState();
    return [
      setting(
        'audio',
        named(t, { spatial: 'spatialAudio', conference: 'conferenceAudio' }),
        preferences.audio,
        (audio) => setPreferences({ audio }),
      ),
      setting(
        'volume',
        VOLUMES.map((share) => [share, `${formatNumber(share * 100)}%`]),
        nearestValue(VOLUMES, volume),
        (chosen) => setSetting('volume', chosen),
      ),
    ];
  },
};

/** Only for headsets that leave the choice. */
function refreshRate(): SettingRow[] {
  const { preferences, runtime, setPreferences } = xrStore.getState();
  // Other rates are dropped: 72, 80, 90 and 120 leave 72 and 90, whereas 72, 80 and 120 leave one
  // rate and so no row. Before a runtime is known the list is empty, with the same result.
  const rates = (runtime?.supportedRates ?? []).filter((rate) => rate === 72 || rate === 90);
  if (!rates.includes(72) || !rates.includes(90)) return [];
  return [
    setting('refreshRate', numbered(rates, ' Hz'), preferences.refreshRate ?? 72, (chosen) =>
      setPreferences({ refreshRate: chosen }),
    ),
  ];
}

function onOrOff(t: PanelContext['t']): Options<boolean> {
  return [
    [true, t('on')],
    [false, t('off')],
  ];
}

/**
 * The number itself stays the value that is stored; formatNumber and the unit shape just the
 * label.
 */
function numbered<Value extends number>(values: readonly Value[], unit: string): Options<Value> {
  return values.map((value) => [value, formatNumber(value) + unit]);
}

function named<Value extends string>(
  t: PanelContext['t'],
  labels: Readonly<Record<Value, XrTextKey>>,
): Options<Value> {
  // Object.entries types its keys as plain strings, hence the cast. The options keep the order in
  // which the labels are written, as the keys are words and not integers.
  const entries = Object.entries(labels) as [Value, XrTextKey][];
  return entries.map(([value, label]) => [value, t(label)]);
}
