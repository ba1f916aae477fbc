/*
 * Names the forms of the messenger and translates between a form's mode and the dock's view, where
 * the `direct` form goes by the name `new`.
 */
import type { DockView, FormView } from '#core/messenger/dock-context.ts';

export const FORM_TITLES = {
  direct: 'newMessage',
  group: 'newGroup',
  members: 'addMembers',
  channel: 'newChannel',
  browse: 'browseChannels',
} as const;

export type FormMode = keyof typeof FORM_TITLES;
export type NewKind = Exclude<FormMode, 'members'>;

export function isFormView(view: DockView): view is FormView {
  return view === 'new' || view in FORM_TITLES;
}

export function formModeOf(view: FormView): FormMode {
  return view === 'new' ? 'direct' : view;
}

/**
 * Undoes `formModeOf`: `direct` becomes `new` and back.
 */
export function viewOfKind(kind: NewKind): FormView {
  return kind === 'direct' ? 'new' : kind;
}
