import { format } from 'node:util';
import { jest } from '@jest/globals';
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react-native';
import { Profiler, type ReactElement } from 'react';
import { DeviceEventEmitter, Dimensions, Platform, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { fireGestureHandler } from 'react-native-gesture-handler/jest-utils';

export type Element = typeof screen.root;
type Name = string | RegExp;

const size = { width: 390, height: 844, scale: 2, fontScale: 1 };
const errors: string[] = [];
const known = new WeakSet<Element>();
/** In the order in which they were shown. */
let modals: Element[] = [];
/** From the lowest up. Of two on one layer the later in the tree lies on top. */
let overlays: Element[] = [];

const isHost = (element: Element, name: string) => element.type === name;

export const isWithin = ({ type, parent }: Element, component: unknown): boolean =>
  type === component || (parent !== null && isWithin(parent, component));

/** A phone refuses such text, while the test renderer and a browser draw it. */
function checkTexts(element: Element, host = ''): void {
  const holder = typeof element.type === 'string' ? element.type : host;
  for (const child of element.children) {
    if (typeof child !== 'string') checkTexts(child, holder);
    else if (holder !== 'Text') errors.push(`The text "${child}" stands outside a text element.`);
  }
}

/** Drawn over the screen it stands in, as popups are on iOS. */
const isOverlay = (host: Element) =>
  Platform.OS === 'ios' && host.props.accessibilityViewIsModal === true && !isWithin(host, 'Modal');

const getLayer = ({ props, parent }: Element): number =>
  StyleSheet.flatten(props.style)?.zIndex ?? (parent ? getLayer(parent) : 0);

/** What the phone does after a change of the views: it tells new ones their size, and shows new modals. */
function drawFrame(): void {
  if (screen.isDetached) return;
  checkTexts(screen.UNSAFE_root);
  const hosts = screen.UNSAFE_root.findAll(({ type }: Element) => typeof type === 'string');
  modals = modals.filter((modal) => hosts.includes(modal));
  for (const host of hosts) {
    if (known.has(host)) continue;
    known.add(host);
    const { onLayout, onShow, style } = host.props;
    const { flex, flexGrow, height = flex || flexGrow ? size.height : 50 } = StyleSheet.flatten(style) ?? {};
    const layout = { x: 0, y: 0, width: size.width, height: Number(height) || size.height };
    onLayout?.({ nativeEvent: { layout }, persist() {} });
    if (isHost(host, 'Modal')) {
      modals.push(host);
      onShow?.({});
    }
  }
  overlays = hosts.filter(isOverlay).sort((one, other) => getLayer(one) - getLayer(other));
}

export function mount(app: ReactElement): void {
  jest.spyOn(console, 'error').mockImplementation((...parts) => void errors.push(format(...parts)));
  const { warn } = console;
  // A selector that makes a new value each time redraws its component at every change of the store.
  jest.spyOn(console, 'warn').mockImplementation((...parts) => {
    if (/^Selector .* different result/.test(String(parts[0]))) errors.push(format(...parts));
    else warn(...parts);
  });
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  Dimensions.set({ window: size, screen: size });
  jest
    .mocked(View.prototype.measure)
    .mockImplementation((answer) => answer(0, 0, size.width, size.height, 0, 0));
  render(
    <Profiler id="app" onRender={() => queueMicrotask(drawFrame)}>
      {app}
    </Profiler>,
  );
}

/** Throws what has gone wrong since the last call. */
export function expectNoErrors(): void {
  if (errors.length > 0) throw new Error([...new Set(errors.splice(0))].join('\n\n'));
}

/** Waits until the check stops throwing. */
export async function until<Result>(check: () => Result): Promise<Result> {
  try {
    return await waitFor(() => (errors.length > 0 ? (undefined as Result) : check()), {
      timeout: 15_000,
      interval: 20,
      onTimeout: (error) => error,
    });
  } finally {
    expectNoErrors();
  }
}

/** The uppermost last. Modals have a window of their own, above the app's. */
export const openModals = (): readonly Element[] => [...overlays, ...modals];

/** What a finger can reach: the uppermost modal, or else the screen. */
const front = () => within(openModals().at(-1) ?? screen.UNSAFE_root);

/** The library's own failure prints the whole tree, which is too slow for each try of a wait. */
const find = (name: Name, query: () => Element[]) =>
  until(() => {
    const found = query().at(-1);
    if (!found) throw new Error(`"${name}" is not within reach.`);
    return found;
  });

export const findText = (text: Name) => find(text, () => front().queryAllByText(text));
export const findButton = (name: Name) =>
  find(name, () => front().queryAllByRole('button', { name, disabled: false }));

const touch = { nativeEvent: {}, persist() {}, preventDefault() {}, stopPropagation() {} };
export const press = async (name: Name) => fireEvent.press(await findButton(name), touch);
export const pressText = async (text: Name) => fireEvent.press(await findText(text), touch);

const drawer = () => screen.UNSAFE_getAllByProps({ role: 'navigation' })[0];
export const isDrawerOpen = () => drawer()?.props['aria-hidden'] === false;

/** The animation unhides the drawer on the native side, where this renderer doesn't see it. */
export async function pressInDrawer(text: string): Promise<void> {
  const item = await find(text, () => {
    const content = isDrawerOpen() && drawer();
    return content ? within(content).queryAllByText(text, { includeHiddenElements: true }) : [];
  });
  fireEvent.press(item, touch);
}

/** Types into the field with that label or placeholder. */
export async function fill(name: string, text: string): Promise<void> {
  const field = await find(name, () => [
    ...front().queryAllByLabelText(name),
    ...front().queryAllByPlaceholderText(name),
  ]);
  fireEvent.changeText(field, text);
}

export const sendEvent = (name: string, value?: object) =>
  act(async () => DeviceEventEmitter.emit(name, value));

const findHandler = ({ props, parent }: Element, name: string): (() => void) | undefined =>
  props[name] ?? (parent ? findHandler(parent, name) : undefined);

/**
 * An open modal takes the button by itself, and the app's listeners hear nothing of it. An iPhone has no such
 * button, so there a popup is closed as by its own.
 */
export async function pressBack(): Promise<void> {
  const top = openModals().at(-1);
  if (top) await act(async () => findHandler(top, isOverlay(top) ? 'onClose' : 'onRequestClose')?.());
  else await sendEvent('hardwareBackPress');
}

/** Swipes the list's first row to the right, which selects it. */
export function selectFirstRow(): void {
  const list = screen.UNSAFE_getAllByType(GestureDetector).findLast(({ props }) => props.touchAction);
  const [_drag, swipe] = list?.props.gesture.toGestureArray() ?? [];
  act(() => fireGestureHandler(swipe, [{ y: 20 }, { y: 20, translationX: 140, velocityX: 0 }]));
}
