export { canDropInNewPositionOfAgenda, type DropRow } from '@/priorities/agenda/rows';
export * from './adding';
export { dragAndDropInAgenda } from './drop';
