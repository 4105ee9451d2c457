// The animation library asks for the user's motion settings when it is loaded; jsdom has none.
if (typeof window !== 'undefined') {
  window.matchMedia ??= (query) =>
    Object.assign(new EventTarget(), {
      matches: false,
      media: query,
      onchange: null,
      addListener() {},
      removeListener() {},
    });
}

// Newer lines of Node have a storage of their own, which hides the page's.
const page: unknown = Reflect.get(globalThis, 'jsdom');
if (page) {
  const { localStorage } = (page as { readonly window: Window }).window;
  Object.defineProperty(globalThis, 'localStorage', { value: localStorage, configurable: true });
}
