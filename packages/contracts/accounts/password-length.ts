/**
 * Bounds for the length of a password, shared by the schemas.
 */
export const SHORTEST_PASSWORD = 8;
/**
 * Also caps the current password in the account calls.
 */
export const MAX_PASSWORD_LENGTH = 1024;
