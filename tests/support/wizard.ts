import type { RecurringOptionTypes } from '@/core/vocabulary';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';
import { reduceWizard, type WizardAction } from '@/ui/recurrence/wizard/reducer';
import {
  type MonthlyType,
  type NumberField,
  openWizard,
  RECURRING_TYPE_TAB_INDEX,
} from '@/ui/recurrence/wizard/state';

export const next: WizardAction = { type: 'next' };
export const enter = (field: NumberField, text: string): WizardAction => ({ type: 'enter', field, text });
export const option = (type: RecurringOptionTypes): WizardAction => ({ type: 'option', option: type });
export const tab = (name: keyof typeof RECURRING_TYPE_TAB_INDEX): WizardAction => ({
  type: 'tab',
  tab: RECURRING_TYPE_TAB_INDEX[name],
});
export const kind = (type: MonthlyType): WizardAction => ({ type: 'kind', kind: type });

/** For tests: the recurrence wizard after these actions, on 10 June 2026. Without stored data it makes a new one. */
export const runWizard = (
  actions: readonly WizardAction[],
  stored?: RecurringComponentData,
  isNew = !stored,
) =>
  actions.reduce(
    (state, action) => reduceWizard(state, action, stored ?? {}),
    openWizard(stored ?? {}, isNew, '2026-06-10'),
  );
