export interface AlertButton {
  readonly text: string;
  readonly onPress?: () => void;
  readonly style?: 'cancel';
}

export interface AlertRequest {
  readonly title: string;
  readonly message?: string;
  readonly buttons: readonly AlertButton[];
  /** A touch beside the alert closes it. The back button always does. */
  readonly cancelable: boolean;
  /** The alert was closed without pressing a button. */
  readonly onDismiss?: () => void;
}

export interface ActionSheetSettings {
  readonly options: readonly string[];
  readonly cancelButtonIndex: number;
  readonly destructiveButtonIndex?: number;
  readonly title?: string;
  readonly message?: string;
}

export interface ActionSheetRequest extends ActionSheetSettings {
  /** Called once, with the cancel entry when the sheet was closed without a choice. */
  readonly onClose: (index: number) => void;
}

export type ToastPosition = 'top' | 'bottom';

export interface ToastRequest {
  readonly message: string;
}

export interface DateTimePickerProps {
  readonly isVisible: boolean;
  /** What the picker starts at; now when it is left out. */
  readonly date?: Date;
  readonly mode?: 'date' | 'time' | 'datetime';
  readonly minimumDate?: Date;
  /** False means none. */
  readonly maximumDate?: Date | false;
  readonly display?: 'default' | 'spinner' | 'inline';
  readonly minuteInterval?: number;
  readonly is24Hour?: boolean;
  readonly onConfirm: (date: Date) => void;
  readonly onCancel: () => void;
}
