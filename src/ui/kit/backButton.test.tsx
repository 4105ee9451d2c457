// @vitest-environment jsdom
import { cleanup, fireEvent, render } from '@testing-library/react';
import { memo } from 'react';
import { Modal } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { useBackButton } from './backButton';

afterEach(cleanup);

function Screen({ onBack }: { readonly onBack: (() => boolean) | null }) {
  useBackButton(onBack);
  return null;
}

const MemoisedScreen = memo(Screen);

function pressEscape(keyDown: object = {}) {
  fireEvent.keyDown(document.body, { key: 'Escape', ...keyDown });
  fireEvent.keyUp(document.body, { key: 'Escape' });
}

test('Escape goes to the newest handler first, and on to older ones until one has used it', () => {
  const calls: string[] = [];
  const handler = (name: string, isUsed: boolean) => () => {
    calls.push(name);
    return isUsed;
  };
  render(<Screen onBack={handler('screen', true)} />);
  const popup = render(<Screen onBack={handler('popup', true)} />);
  const field = render(<Screen onBack={handler('field', false)} />);

  pressEscape();
  expect(calls.splice(0)).toEqual(['field', 'popup']);

  field.rerender(<Screen onBack={null} />);
  popup.unmount();
  pressEscape();
  expect(calls).toEqual(['screen']);
});

test('in a component wrapped in memo, too, the handler is the one last drawn', () => {
  const handlers = [vi.fn(() => true), vi.fn(() => true)] as const;
  const { rerender } = render(<MemoisedScreen onBack={handlers[0]} />);
  rerender(<MemoisedScreen onBack={handlers[1]} />);
  pressEscape();
  expect(handlers.map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test('a press that was used does not close the modal below as well', () => {
  const closeModal = vi.fn();
  let isUsed = true;
  render(
    <Modal onRequestClose={closeModal}>
      <Screen onBack={() => isUsed} />
    </Modal>,
  );
  pressEscape();
  expect(closeModal).not.toHaveBeenCalled();
  isUsed = false;
  // These only end a composed word, as Chrome, its form on Windows and Safari tell it.
  pressEscape({ isComposing: true });
  pressEscape({ key: 'Process', keyCode: 229 });
  pressEscape({ keyCode: 229 });
  expect(closeModal).not.toHaveBeenCalled();
  pressEscape();
  expect(closeModal).toHaveBeenCalledOnce();
});
