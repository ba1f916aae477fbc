/** The body of every error answer of the service. Any member may be missing. */
export interface ErrorEnvelope {
  error?: { code?: string; message?: string; requestId?: string };
}
