import { installLatinDigits } from './latin-digits.ts';

// Done on import, against the habit: a formatter that another module makes while it loads would
// otherwise keep the platform's digits.
installLatinDigits();
