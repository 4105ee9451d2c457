export { announce } from './announce';
export { DateRangePicker } from './DateRangePicker';
export { DateTimePickerPopUp } from './DateTimePickerPopUp';
export { DialogHost } from './DialogHost';
export { ModalLayer } from './ModalLayer';
export { showToast } from './toasts';
export type { ActionSheetSettings, DateTimePickerProps, ToastPosition } from './types';
export { useActionSheetWithCancel } from './useActionSheetWithCancel';
export { useAlert } from './useAlert';
