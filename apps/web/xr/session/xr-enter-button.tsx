/*
 * Gives the page's enter button the hook that supplies the headset mode.
 */
import { createXrEnterButton } from '#world/page/frame/enter-vr-button.tsx';
import { useXrExperience } from './use-xr-experience.ts';

export const XrEnterButton = createXrEnterButton(useXrExperience);
