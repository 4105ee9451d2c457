export { Chip } from './Chip';
export { ColorCircle } from './ColorCircle';
export { IconButton } from './IconButton';
export {
  EXTRA_MARGIN_LEFT,
  getAddEditTaskChipStyle,
  MARGIN_BOTTOM,
  MARGIN_LEFT,
  MARGIN_RIGHT,
} from './styles';
