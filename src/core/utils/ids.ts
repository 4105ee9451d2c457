import { v4 } from 'uuid';

export function getRandomUUID(): string {
  return v4();
}
