/**
 * Code that is shared with the other clients asks these which one it runs in. It is the mobile client in the
 * browser build too.
 */

export const isInElectronEnv = (): boolean => false;
