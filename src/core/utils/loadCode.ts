const codeIsMissing = 'A part of the app could not be loaded. Check your connection, and reload the page.';

/** For code of its own file, which a new build takes away from the pages that came before it. */
export async function loadCode<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch (cause) {
    throw new Error(codeIsMissing, { cause });
  }
}
