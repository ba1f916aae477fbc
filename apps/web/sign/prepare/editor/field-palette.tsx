/*
 * Shows one button for each type of field and reports which one is to be placed next. It keeps no
 * state: the armed type comes from the parent and a press goes back through onArm.
 */
import {
  AtSign,
  BriefcaseBusiness,
  Building2,
  Calendar,
  CaseUpper,
  CircleDot,
  Hash,
  ListChecks,
  type LucideIcon,
  PenLine,
  SquareCheck,
  Type,
  User,
} from 'lucide-react';
import type { SignFieldType } from '#contracts/sign/sign.ts';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

/**
 * The order here is the order of the buttons. Each type also picks its label, through the text key
 * that starts with ft_.
 */
const FIELD_PALETTE: readonly [SignFieldType, LucideIcon][] = [
  ['signature', PenLine],
  ['initials', CaseUpper],
  ['full_name', User],
  ['date_signed', Calendar],
  ['email', AtSign],
  ['text', Type],
  ['number', Hash],
  ['checkbox', SquareCheck],
  ['radio', CircleDot],
  ['dropdown', ListChecks],
  ['company', Building2],
  ['title', BriefcaseBusiness],
];

interface FieldPaletteProps {
  /** Empty while there is nobody to give a field to. */
  recipientId: string;
  armed: SignFieldType | null;
  /**
   * Gets null when the armed type is pressed again, so the same button also calls the placing off.
   */
  onArm(type: SignFieldType | null): void;
}

export function FieldPalette({ recipientId, armed, onArm }: FieldPaletteProps) {
  const { s } = useSignText();
  // Disabling the fieldset disables all the buttons in it at once. Its colour follows the
  // recipient, as that of the boxes on the page does.
  return (
    <fieldset disabled={!recipientId} style={{ '--recipient': avatarColor(recipientId) }}>
      <legend>{s('palette')}</legend>
      <div className="sign-palette">
        {FIELD_PALETTE.map(([type, Icon]) => (
          <button
            key={type}
            type="button"
            aria-pressed={type === armed}
            onClick={() => onArm(type === armed ? null : type)}
          >
            <Icon />
            {s(`ft_${type}`)}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
