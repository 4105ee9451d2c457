/**
 * Code that is shared with the other clients asks these which one it runs in. It is the mobile client in the
 * browser build too.
 */

export const isInReactNative = (): boolean => true;
export const isInWebEnv = (): boolean => false;
export const isInElectronEnv = (): boolean => false;
