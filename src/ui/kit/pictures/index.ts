export { CalendarPicture } from './CalendarPicture';
export { ChessPicture } from './ChessPicture';
export { HatchPicture } from './HatchPicture';
export { ListLoadingPicture } from './ListLoadingPicture';
export { LargeLogo, SmallLogo } from './Logo';
export { EmailMark, GoogleMark } from './signInMarks';
