import { noEntries, noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';

/** A field of a slice that only the web client's store has. Here its reader always gets the default. */
const absent =
  <Value>(value: Value) =>
  (_state: RootState): Value =>
    value;

export const getIgnoredZoneInFilter = absent<readonly string[] | undefined>(undefined);
export const getShowSearchResultInFlatList = absent<boolean | undefined>(undefined);
export const getColorOption = absent<unknown>(undefined);
export const getNavCollapsed = absent<boolean | undefined>(undefined);
export const getIntegrationReducerMessage = absent<string | undefined>(undefined);
export const getIsAsanaConnected = absent<boolean | undefined>(undefined);
export const getIntegrationReducerAsanaConfigs = absent<unknown>(undefined);
export const getAsanaWorkspaces = absent(noItems);
export const getAsanaSelectedWorkspace = absent(noEntries);
export const getAsanaCustomFields = absent(noItems);
export const getAsanaFilteredProjectsList = absent<readonly unknown[] | undefined>(undefined);
export const getAsanaStatus = absent<string | null>(null);
export const getAsanaShowOnlyConnectedProjects = absent<boolean | undefined>(undefined);
export const getAsanaHideArchivedProjects = absent<boolean | undefined>(undefined);
