// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit';
import { render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';

// Vitest runs this before the imports. jsdom has no `matchMedia`, so code that asks for it while
// loading would throw; hence also the later `await import`.
vi.hoisted(() => {
  window.matchMedia = () => new EventTarget() as MediaQueryList;
});
const { ShimmerView } = await import('./ShimmerView');

// By the view's formula, 292 gives (292 - 100) / 48 - 3 = 1 row, and 291 gives 0.98, cut to 0. At
// 60 the result is negative and held at 0.
test.each([
  { windowHeight: 800, rows: 11 },
  { windowHeight: 292, rows: 1 },
  { windowHeight: 291, rows: 0 },
  { windowHeight: 60, rows: 0 },
])('the skeleton has $rows rows in a window $windowHeight high', ({ windowHeight, rows }) => {
  const dimensions = { windowWidth: 390, windowHeight };
  const store = configureStore({ reducer: () => ({ mobileApplicationReducer: { dimensions } }) });
  const { container } = render(
    <Provider store={store}>
      <ShimmerView />
    </Provider>,
  );
  // The title, then a square and a bar in each row.
  expect(container.querySelectorAll('svg')).toHaveLength(1 + 2 * rows);
});
