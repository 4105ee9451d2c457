import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { hasNetwork } from '@/core/selectors';
import { whenIdle } from '@/ui/kit/whenIdle';
import type NoteEditor from './NoteEditor';

export type EditorComponent = typeof NoteEditor;

interface EditorCode {
  /** Neither is set while it loads. */
  readonly Editor?: EditorComponent;
  readonly hasFailed?: boolean;
}

/** The editor is too large for the first screen to wait for it. A failure is not remembered. */
const loadEditor = (): Promise<EditorCode> =>
  import('./NoteEditor').then(
    (module) => ({ Editor: module.default }),
    () => {
      Logger.consoleLog('The note editor could not be loaded.');
      return { hasFailed: true };
    },
  );

/** Fetches the editor when the app is idle, so that it is there once the network is gone. */
export function usePreloadedEditor(): void {
  const isConnected = useSelector(hasNetwork);
  useEffect(() => {
    if (isConnected) return whenIdle(loadEditor);
  }, [isConnected]);
}

export function useEditorCode(): EditorCode {
  const [code, setCode] = useState<EditorCode>({});
  useEffect(() => {
    void loadEditor().then(setCode);
  }, []);
  return code;
}
