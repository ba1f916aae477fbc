/*
 * Offers the four right angles as buttons and marks the one to which `snapRightAngle` brings the
 * given value, so a slanted angle has its button too and stays as it is until one is pressed.
 */
import { snapRightAngle } from '#rules/office/geometry/plane.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import './controls.css';

/**
 * Degrees as CSS turns the upward arrow, clockwise: 90 points right.
 */
const ANGLES = [0, 90, 180, 270];

interface DirectionPickerProps {
  value: number;
  onChange(degrees: number): void;
}

export function DirectionPicker({ value, onChange }: DirectionPickerProps) {
  const { b } = useBuilderText();
  const label = b('direction');
  // Fixed from left to right, so the order of the angles is not mirrored on an Arabic page.
  return (
    <fieldset className="builder-directions" aria-label={label} dir="ltr">
      {ANGLES.map((angle) => (
        <button
          key={angle}
          type="button"
          aria-label={`${label} ${angle}°`}
          aria-pressed={snapRightAngle(value) === angle}
          onClick={() => onChange(angle)}
        >
          <span style={{ rotate: `${angle}deg` }}>↑</span>
          {angle}°
        </button>
      ))}
    </fieldset>
  );
}
