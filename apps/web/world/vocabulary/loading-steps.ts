/** What the loading screen says. In Arabic, `loadingAssets` stands for all of them. */
export const LOADING_STEPS = {
  architecture: 'Preparing the architecture',
  furniture: 'Preparing the nearby workspace',
  light: 'Setting the light. Making room for you.',
  place: 'Finding your place',
  welcome: 'Welcome',
};
