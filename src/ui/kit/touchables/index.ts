export { CheckBox } from './CheckBox';
export { TouchableWrapper, type TouchableWrapperProps } from './TouchableWrapper';
