// @vitest-environment jsdom
import { cleanup, fireEvent, render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import {
  CheckBoxCheckedIcon,
  CheckBoxParentUnCheckedIcon,
  CheckBoxUnCheckedIcon,
  HeaderMarkCompleteIcon,
} from '@/ui/kit/icons';
import { CheckBox } from './CheckBox';
import { TouchableWrapper } from './TouchableWrapper';

afterEach(cleanup);

const draw = (element: ReactElement) => render(element).container.querySelector('svg')?.outerHTML;

test.each([
  { look: 'square', inputs: {}, icon: <CheckBoxUnCheckedIcon width={16} height={16} /> },
  { look: 'square', inputs: { checked: true }, icon: <CheckBoxCheckedIcon width={16} height={16} /> },
  {
    look: 'parent',
    inputs: { isParent: true, width: 22, height: 22 },
    icon: <CheckBoxParentUnCheckedIcon width={22} height={22} />,
  },
  {
    look: 'circle',
    inputs: { isParent: true, useCircleIcon: true, checked: true },
    icon: <HeaderMarkCompleteIcon />,
  },
])('a box with $inputs has the $look look', ({ inputs, icon }) => {
  expect(draw(<CheckBox {...inputs} onPress={() => {}} />)).toBe(draw(icon));
});

test('a tap reports to the caller and leaves the box as it is', () => {
  const onPress = vi.fn();
  const { getByRole } = render(<CheckBox onPress={onPress} />);
  fireEvent.click(getByRole('checkbox'));
  expect(onPress).toHaveBeenCalledOnce();
  expect(getByRole('checkbox').getAttribute('aria-checked')).toBe('false');
});

test('Space presses the box once, and does not scroll', () => {
  const onPress = vi.fn();
  const box = render(<CheckBox onPress={onPress} />).getByRole('checkbox');
  expect(fireEvent.keyDown(box, { key: ' ' })).toBe(false);
  fireEvent.keyDown(box, { key: ' ', repeat: true });
  fireEvent.keyUp(box, { key: ' ' });
  expect(onPress).toHaveBeenCalledOnce();
});

test('in a browser a selected button is the current one', () => {
  const button = render(<TouchableWrapper role="button" aria-selected />).getByRole('button', {
    current: true,
  });
  expect(button.hasAttribute('aria-selected')).toBe(false);
});
