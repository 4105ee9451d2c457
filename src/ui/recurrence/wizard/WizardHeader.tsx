import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/kit/chips';
import {
  RecurringProgressEmptyCircle,
  RecurringProgressStepOneCircle,
  RecurringProgressStepThreeCircle,
  RecurringProgressStepTwoCircle,
  WizardBackArrowIcon,
} from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

const steps = [
  { title: 'Date Range', outlook: 'Next: Frequency', Arc: RecurringProgressStepOneCircle },
  { title: 'Frequency', outlook: 'Next: Best Times', Arc: RecurringProgressStepTwoCircle },
  { title: 'Best Times', outlook: 'Almost done!', Arc: RecurringProgressStepThreeCircle },
];

interface WizardHeaderProps {
  readonly activeStep: number;
  readonly onBack: () => void;
}

export function WizardHeader({ activeStep, onBack }: WizardHeaderProps) {
  const { palette, typography } = useTheme();
  const step = steps[activeStep];
  const color = { color: palette.neutralShare1.main };
  return (
    <View style={styles.header}>
      <View style={styles.back}>
        <WizardBackButton onBack={onBack} />
      </View>
      <View style={styles.titles}>
        <Text role="heading" style={[typography.semiBold14px, color]}>
          {step?.title}
        </Text>
        <Text style={[typography.normal12px, color]}>{step?.outlook}</Text>
      </View>
      <View style={styles.progress}>
        <RecurringProgressEmptyCircle />
        <View style={[styles.arc, activeStep < steps.length - 1 && styles.partArc]}>
          {step && <step.Arc />}
        </View>
        <Text style={[typography.semiBold12px, color, styles.count]}>{activeStep + 1} / 3</Text>
      </View>
    </View>
  );
}

export function WizardBackButton({ onBack }: Pick<WizardHeaderProps, 'onBack'>) {
  return <IconButton label="Close" icon={<WizardBackArrowIcon />} width={32} height={32} onPress={onBack} />;
}

const styles = StyleSheet.create({
  header: { height: 63, flexDirection: 'row', alignItems: 'center' },
  back: { width: 72, paddingLeft: 18 },
  titles: { flex: 1, alignItems: 'center' },
  progress: { width: 48, height: 48, marginRight: 24 },
  arc: { position: 'absolute', top: 0, right: 0 },
  partArc: { top: -1, right: -0.5 },
  count: { position: 'absolute', top: 16, left: 0, right: 0, textAlign: 'center' },
});
