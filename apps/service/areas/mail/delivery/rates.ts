interface Outcome {
  delivered: number;
  bounced: number;
  complaints: number;
}

/** Who complains had the mail; what came back was not delivered. */
export function alarmRatesOf({ delivered, bounced, complaints }: Outcome) {
  return { bounce: share(bounced, delivered + bounced), complaint: share(complaints, delivered) };
}

export function share(part: number, whole: number): number | null {
  return whole > 0 ? part / whole : null;
}
