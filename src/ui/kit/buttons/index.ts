export { BIG_BUTTON_ROOT_STYLE, ButtonType, SMALL_BUTTON_ROOT_STYLE, ThemedButton } from './ThemedButton';
