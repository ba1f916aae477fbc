/**
 * Holds the picture types an upload may have, as one list that feeds both the upload schema and
 * the type below.
 */
export const ACCEPTED_IMAGE_TYPES = [
  'image/png',
  'image/jpeg',
  'image/gif',
  'image/webp',
  'image/svg+xml',
] as const;
export type AcceptedImageType = (typeof ACCEPTED_IMAGE_TYPES)[number];

/** A picture of the library. */
export interface MailMedia {
  id: string;
  url: string;
  name: string;
  altText: string;
  sizeBytes: number;
  /**
   * Key and value may both be missing, so a layout must cope without a size.
   */
  width?: number | undefined;
  height?: number | undefined;
  createdAt: string;
}
