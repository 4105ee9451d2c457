import type { User } from '@/core/documents';

type MaybeUser = User | null | undefined;

export const getUserId = (user: MaybeUser): string | undefined => user?.id;
export const getInboxNode = (user: MaybeUser): string | undefined => user?.inboxNode;
