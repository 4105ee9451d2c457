export { CheckBox } from './CheckBox';
export { FormCheckBox, RadioButton } from './choiceMarks';
export { CheckBoxRow, ChoiceLabel, RadioRow } from './choices';
export { TouchableWrapper, type TouchableWrapperProps } from './TouchableWrapper';
