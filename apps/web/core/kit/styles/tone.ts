/** The words that the style sheet gives a colour, through `data-tone`. */
export type Tone =
  | 'primary'
  | 'success'
  | 'warning'
  | 'danger'
  | 'error'
  | 'info'
  | 'muted'
  | 'teal'
  | 'purple'
  | 'outline';
