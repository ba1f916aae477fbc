/**
 * Sets the longest texts that the work calls accept.
 */
export const MAX_WORK_NAME_LENGTH = 180;
export const MAX_DESCRIPTION_LENGTH = 20_000;
export const MAX_COMMENT_LENGTH = 10_000;
export const MAX_UPDATE_LENGTH = 5_000;
export const MAX_LABEL_LENGTH = 40;
export const MAX_UNIT_LENGTH = 20;
