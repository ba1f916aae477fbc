/** The body of every error answer of the service. Any member may be missing. */
export interface ErrorEnvelope {
  error?: {
    code?: string;
    message?: string;
    requestId?: string;
    /** @ours What would break if the record went that somebody wants to archive or delete. */
    reliedOnBy?: RelyingRecord[];
  };
}

export interface RelyingRecord {
  name: string;
  /** Its page below the company's own, as in notifications: "mail/campaigns/…". */
  link: string;
}
