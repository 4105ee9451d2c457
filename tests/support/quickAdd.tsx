/*
 * Renders the quick-add popup on the store of a test tab, inside the providers it reads from. The
 * platform is an empty object.
 */
import { render } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import type { Platform } from '@/platform/types';
import { AddEditTaskPopUp } from '@/ui/editor/quickAdd/AddEditTaskPopUp';
import { PlatformProvider } from '@/ui/kit/platform';
import type { TestTab } from './tab';

/**
 * Given up front because SafeAreaProvider holds back its children until it knows the insets, which
 * no native view measures here.
 */
const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The popup alone, as the app mounts it on a phone. */
export const renderQuickAdd = ({ store }: TestTab) =>
  render(
    <Provider store={store}>
      <PlatformProvider platform={{} as Platform}>
        <SafeAreaProvider initialMetrics={metrics}>
          <AddEditTaskPopUp />
        </SafeAreaProvider>
      </PlatformProvider>
    </Provider>,
  );
