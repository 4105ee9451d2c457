import { useSelector } from 'react-redux';
import { StatusBar } from '@/ui/kit/StatusBar';
import { getStatusBarColor, getStatusBarStyle } from './frameColors';

export function AppStatusBar() {
  const backgroundColor = useSelector(getStatusBarColor);
  const barStyle = useSelector(getStatusBarStyle);
  return <StatusBar backgroundColor={backgroundColor} barStyle={barStyle} />;
}
