// Every company page loads this file, so the many limits stand in another.

/** How long one fetched draft of a visitor may stay visible without a newer one. */
export const VISITOR_DRAFT_TTL_CAP_MS = 10_000;

/** An agent who is online and was not heard from for so long is away. */
export const AWAY_AFTER_MS = 180_000;
