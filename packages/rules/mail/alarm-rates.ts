/** Above these, mailbox providers begin to turn a sender away. Fractions of 1. */
export const HIGH_BOUNCE_RATE = 0.05;
export const HIGH_COMPLAINT_RATE = 0.003;
