export { HorizontalDivider } from './HorizontalDivider';
export { LOADING_TYPE, LoadingView } from './LoadingView';
export { ShimmerView } from './ShimmerView';
