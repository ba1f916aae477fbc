/*
 * Renders the launcher's fields in the widget designer. Values come from the design's settings,
 * and an edit to the launcher goes back through design.change as a whole launcher object, so one
 * field can change without losing its neighbours. The contrast is worked out again on each render,
 * and its resolved colours serve both as fallbacks for the colour fields and as the colours of the
 * sample. Shape, size and offsets are edited per device, with the same group of fields repeated
 * for each device.
 */
import { MessageCircle } from 'lucide-react';
import { WIDGET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { LauncherAppearance, LauncherPlacement } from '#contracts/support/widget.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ChoiceField, OpenChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { NumberField, TextField } from '#support/settings/kit/fields.tsx';
import { LevelIcon } from '#support/settings/kit/level-icon.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import {
  formatContrastRatio,
  type LauncherContrast,
  launcherContrast,
} from '#support/settings/widgets/model/launcher-contrast.ts';
import {
  isLauncherOffset,
  LAUNCHER_DEVICES,
  type LauncherDevice,
  OFFSET_RANGE,
} from '#support/settings/widgets/model/widget-problems.ts';
import { defaultLauncher } from '#support/settings/widgets/model/widget-settings.ts';
import { BilingualFields, ColourField } from './designer-fields.tsx';
import { WidgetImages } from './identity-step.tsx';
import type { WidgetDesign } from './use-widget-design.ts';

/**
 * Pairs a contrast level with the icon to show and the text key of its note. ContrastCheck
 * destructures the pair, so a level without an entry here would break its render; as const keeps
 * the keys literal for sa.
 */
const LEVELS = {
  aa: ['success', 'contrastAa'],
  large: ['warning', 'contrastLarge'],
  fail: ['error', 'contrastFail'],
} as const;

export function LauncherStep({ design }: { design: WidgetDesign }) {
  const { sa } = useSupportAdminText();
  const { settings, problems, field } = design;
  const { launcher } = settings.appearance;
  const contrast = launcherContrast(settings);
  // Spreads the launcher of this render under the changed keys. Changes that belong together must
  // go in one call: a second call from the same render would start from the same old launcher and
  // put the first one's key back. The reset button also comes through here, so it replaces just
  // the keys that defaultLauncher returns.
  const change = (more: Partial<LauncherAppearance>) =>
    design.change({ appearance: { launcher: { ...launcher, ...more } } });
  // Builds the props of one colour field. The key finds the stored colour and the fallback, while
  // the label finds the texts and the problem: 'background' reads launcher.background, but its
  // message depends on problems.launcherBackground and its hint is launcherBackgroundHint.
  const colour = (
    key: 'background' | 'foreground',
    label: 'launcherBackground' | 'launcherForeground',
  ) => ({
    label: sa(label),
    hint: sa(`${label}Hint`),
    value: launcher[key] ?? '',
    fallback: contrast[key],
    problem: problems?.[label] && sa('colourInvalid'),
    // An emptied field is stored as null, which means no colour of its own. launcherContrast then
    // takes a valid accent for the background, or a readable colour for the foreground.
    onChange: (text: string) => change({ [key]: text || null }),
  });
  return (
    <>
      <div className="sups-field-row">
        <ColourField {...colour('background', 'launcherBackground')} />
        <ColourField {...colour('foreground', 'launcherForeground')} />
      </div>
      <ContrastCheck {...contrast} />
      <BilingualFields
        record={launcher}
        field="label"
        label="launcherLabel"
        maxLength={WIDGET_LENGTHS.buttonLabel}
        onChange={change}
      />
      <div className="sups-field-row">
        <TextField
          label={sa('buttonLabel')}
          hint={sa('buttonLabelHint')}
          dir="auto"
          maxLength={WIDGET_LENGTHS.buttonLabel}
          {...field('buttonLabel')}
        />
        <OpenChoiceField
          label={sa('position')}
          choices={['end', 'start']}
          prefix="position_"
          {...field('position')}
        />
      </div>
      {LAUNCHER_DEVICES.map((device) => (
        <LauncherPlacementFields
          key={device}
          device={device}
          placement={launcher[device]}
          showsProblems={problems !== null}
          onChange={(more) => change({ [device]: { ...launcher[device], ...more } })}
        />
      ))}
      <div>
        <SecondaryButton size="sm" onClick={() => change(defaultLauncher())}>
          {sa('launcherReset')}
        </SecondaryButton>
      </div>
      <WidgetImages design={design} kinds={['launcherIcon']} />
    </>
  );
}

interface PlacementProps {
  device: LauncherDevice;
  placement: LauncherPlacement;
  /**
   * False until a save has been attempted, so a half-typed offset is not marked at once.
   */
  showsProblems: boolean;
  /**
   * Receives the changed keys alone; the caller merges them into the placement of this device and
   * leaves the other device as it was.
   */
  onChange(changes: Partial<LauncherPlacement>): void;
}

/**
 * The offsets are checked here with isLauncherOffset instead of being read from the design's
 * problems, so the message stands at the very axis and device that is out of range.
 */
function LauncherPlacementFields({ device, placement, showsProblems, onChange }: PlacementProps) {
  const { sa } = useSupportAdminText();
  return (
    <FieldGroup
      title={sa('launcherOn', {
        device: sa(device === 'mobile' ? 'deviceMobile' : 'deviceDesktop'),
      })}
    >
      <div className="sups-field-row supw-placement">
        <ChoiceField
          label={sa('launcherShape')}
          value={placement.shape}
          choices={['pill', 'circle']}
          nameOf={(shape) => sa(shape === 'pill' ? 'shapePill' : 'shapeCircle')}
          onChange={(shape) => onChange({ shape })}
        />
        <ChoiceField
          label={sa('launcherSize')}
          value={placement.size}
          choices={['md', 'lg']}
          nameOf={(size) => sa(size === 'md' ? 'sizeMd' : 'sizeLg')}
          onChange={(size) => onChange({ size })}
        />
        {(['offsetX', 'offsetY'] as const).map((axis) => (
          <NumberField
            key={axis}
            label={sa(axis)}
            value={placement[axis]}
            problem={
              showsProblems &&
              !isLauncherOffset(placement[axis]) &&
              sa('rangeProblem', OFFSET_RANGE)
            }
            onChange={(offset) => onChange({ [axis]: offset })}
          />
        ))}
      </div>
    </FieldGroup>
  );
}

/**
 * The sample uses the resolved colours, not the typed ones. When the chosen foreground fails, the
 * sample therefore shows the readable replacement while the figure beside it still belongs to the
 * failed choice, and the replaced note explains the difference. A ratio of 2.37 is shown as 2.3.
 */
function ContrastCheck(contrast: LauncherContrast) {
  const { sa } = useSupportAdminText();
  const { background, foreground, ratio, level, automatic, replaced } = contrast;
  const [icon, note] = LEVELS[level];
  return (
    <div className="supw-contrast">
      <span className="supw-sample" style={{ background, color: foreground }}>
        <MessageCircle />
        {sa('launcherSample')}
      </span>
      <div className="sups-row-text">
        <span className="sups-verdict">
          <LevelIcon level={icon} />
          {sa('contrastTitle')}: {sa('contrastValue', { ratio: formatContrastRatio(ratio) })}
        </span>
        <small className="app-note">
          {sa(note)} {automatic && sa('contrastAutomatic')}
          {replaced && sa('contrastReplaced')}
        </small>
      </div>
    </div>
  );
}
