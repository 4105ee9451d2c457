// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { AnimatedView } from './AnimatedView';

vi.hoisted(() => {
  // In tests, animations otherwise end at once.
  vi.stubEnv('NODE_ENV', 'development');
  window.matchMedia = () => new EventTarget() as MediaQueryList;
});

test('turned round halfway, the view goes back from where it is', () => {
  vi.useFakeTimers();
  const onFinished = vi.fn();
  const view = (visible: boolean) => (
    <AnimatedView visible={visible} duration={200} animationFinished={onFinished} testID="view">
      <Text>Content</Text>
    </AnimatedView>
  );
  const wait = (duration: number) => act(() => vi.advanceTimersByTime(duration));
  const getOpacity = () => Number(screen.getByTestId('view').style.opacity);

  const { rerender } = render(view(true));
  wait(300);
  expect(onFinished).not.toHaveBeenCalled();

  rerender(view(false));
  wait(100);
  rerender(view(true));
  wait(20);
  expect(getOpacity()).toBeGreaterThan(0.4);
  expect(getOpacity()).toBeLessThan(0.7);
  expect(onFinished).not.toHaveBeenCalled();
  wait(300);
  expect(getOpacity()).toBe(1);
  expect(onFinished).toHaveBeenCalledOnce();

  rerender(view(false));
  expect(screen.getByText('Content')).toBeTruthy();
  wait(300);
  expect(screen.queryByText('Content')).toBeNull();
  vi.useRealTimers();
});
