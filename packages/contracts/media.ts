/** What the service lets a participant do in a media room. */
export interface MediaPermissions {
  audio: boolean;
  video: boolean;
  screen: boolean;
  data: boolean;
  subscribe: boolean;
}
