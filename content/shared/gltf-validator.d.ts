/**
 * Types the one validator call used: bytes in, issue counts and messages out, as a promise.
 */
declare module 'gltf-validator' {
  interface Message {
    code: string;
    message: string;
    /** 0 is an error, 1 a warning. */
    severity: number;
  }

  export function validateBytes(
    bytes: Uint8Array,
  ): Promise<{ issues: { numErrors: number; numWarnings: number; messages: Message[] } }>;
}
