/*
 * Draws the form for signing in with email and password inside the headset, and runs its
 * submission. Pressing a field opens the keyboard through the panel context, and the answer lands
 * in the email or password field. submit() passes both to onSubmit and keeps the returned text as
 * the error to draw. The busy flag ties these together: while it is set, neither another
 * submission nor typing can start.
 */
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';

type Field = 'email' | 'password';

const LONGEST = { email: 254, password: 200 };
const FIELD_TOPS = { email: 118, password: 262 };

/** For those who have no other device at hand. */
export class SignInPanel extends XrPanel {
  readonly id = 'signin';
  override readonly width = 1100;
  override readonly height = 780;
  email = '';
  password = '';
  busy = false;
  error: string | null = null;
  /** Gives what to tell the wearer, or null when they are signed in. */
  onSubmit: (email: string, password: string) => Promise<string | null> = async () => null;
  onUseCode: () => void = () => undefined;

  /** No password waits for whoever puts the headset on next. */
  override onClose(): void {
    this.password = '';
  }

  override draw(painter: PanelPainter, context: PanelContext): void {
    const { t } = context;
    const { width, busy } = this;
    const { danger, faint } = panelColours;
    const line = { align: 'center', maxWidth: width - 80 } as const;
    painter.background();
    painter.hit('__drag', { x: 0, y: 0, w: width, h: 100 }, undefined, { drag: true });
    painter.text(t('emailSignInTitle'), width / 2, 62, { ...line, size: 38, weight: 700 });
    this.#drawField(painter, context, 'email', this.email);
    // One bullet for each character. The u flag counts an emoji as one, and the s flag covers line
    // breaks, so no character of the password shows through.
    this.#drawField(painter, context, 'password', this.password.replace(/./gsu, '•'));
    if (this.error) painter.text(this.error, width / 2, 432, { ...line, size: 22, color: danger });

    // The same conditions that submit() checks, so the button looks disabled exactly when a press
    // would do nothing.
    const isReady = Boolean(this.email && this.password) && !busy;
    const button = { x: 40, y: 466, w: width - 80, h: 84 };
    painter.button('signin', button, t(busy ? 'signingIn' : 'signIn'), () => this.submit(context), {
      variant: 'primary',
      disabled: !isReady,
    });
    const other = { ...button, y: 570, h: 72 };
    painter.button('usecode', other, t('useCodeInstead'), () => this.onUseCode(), {
      variant: 'ghost',
      disabled: busy,
      size: 24,
    });
    const hint = { x: width / 2, y: 668, w: width - 80, h: 80 };
    painter.paragraph(t('noPasswordHint'), hint, { align: 'center', size: 20, color: faint });
  }

  async submit({ invalidate }: Pick<PanelContext, 'invalidate'>): Promise<void> {
    if (this.busy || !this.email || !this.password) return;
    // Set before the await, so a second press during the request returns at the check above.
    Object.assign(this, { busy: true, error: null, dirty: true });
    const error = await this.onSubmit(this.email, this.password);
    // The password goes whatever the outcome, so a failed attempt needs it typed again, while the
    // email stays.
    Object.assign(this, { busy: false, password: '', error, dirty: true });
    invalidate();
  }

  #drawField(painter: PanelPainter, context: PanelContext, field: Field, shown: string): void {
    const { t } = context;
    const { muted, surfaceRaised, line, text, faint } = panelColours;
    const top = FIELD_TOPS[field];
    const label = t(`${field}Label`);
    painter.text(label, 40, top, { size: 22, weight: 600, color: muted });
    // The label stands above its box. For email it is at 118 and the box runs from 140 to 228; for
    // the password, 262 and 284 to 372, which leaves room for the error at 432.
    const box = { x: 40, y: top + 22, w: this.width - 80, h: 88 };
    painter.hit(`field:${field}`, box, () => void this.#type(context, field, label), {
      radius: 22,
    });
    painter.box(box, surfaceRaised, 22, line);
    painter.text(shown || t('tapToType'), box.x + 28, box.y + box.h / 2, {
      size: 30,
      color: shown ? text : faint,
      maxWidth: box.w - 56,
    });
  }

  async #type({ actions, invalidate }: PanelContext, kind: Field, title: string): Promise<void> {
    if (this.busy) return;
    // The email can be corrected where it stands, but a password starts from nothing, so the
    // keyboard never receives the one already typed.
    const initial = kind === 'email' ? this.email : '';
    const typed = await actions.keyboard({ title, initial, maxLength: LONGEST[kind], kind });
    // Null leaves the field as it was, whereas an empty string goes on and clears it.
    if (typed === null) return;
    // Spaces around an email are dropped. In a password they may be meant, so it stays as typed.
    this[kind] = kind === 'email' ? typed.trim() : typed;
    this.error = null;
    this.dirty = true;
    invalidate();
  }
}
