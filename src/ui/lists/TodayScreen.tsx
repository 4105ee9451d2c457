import { EmptyListPlaceholder } from './flat/EmptyListPlaceholder';
import { SectionScreen } from './SectionScreen';

export function TodayScreen() {
  return (
    <SectionScreen>
      <EmptyListPlaceholder show />
    </SectionScreen>
  );
}
