export { CheckBox } from './CheckBox';
export { CheckBoxRow, ChoiceLabel, RadioRow } from './choices';
export { TouchableWrapper, type TouchableWrapperProps } from './TouchableWrapper';
