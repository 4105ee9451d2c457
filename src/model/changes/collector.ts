import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { withChanges } from '@/queries/index/workingState';
import { addSetInto, type ChangeSet, type OpenChangeSet, sumOf } from './changes';

/** For a rule that works through many items, each of which has to see what the ones before it changed. */
export class Collector {
  private readonly sum: OpenChangeSet = {};
  private working: RootState;
  /** What `working` doesn't hold yet. */
  private unseen: ChangeSet[] = [];
  private readonly unseenTaskIds = new Set<string>();

  /** The collections named in `first` are part of the result even where nothing is added to them. */
  constructor(state: RootState, first: ChangeSet = {}) {
    this.working = state;
    addSetInto(this.sum, first);
  }

  /** The state with all that was added. It stays as it is when more is added. */
  get state(): RootState {
    const [first, second] = this.unseen;
    if (first) {
      const steps = second ? sumOf(this.unseen) : first;
      this.working = withChanges(this.working, steps);
      this.unseen = [];
      this.unseenTaskIds.clear();
    }
    return this.working;
  }

  /**
   * For a rule that goes down the tree and looks neither left nor right: a state that is up to date for the task
   * and those above it. A whole level then shares one state.
   */
  stateFor({ id, ancestors }: Task): RootState {
    const isUnseen = (taskId: string) => this.unseenTaskIds.has(taskId);
    return isUnseen(id) || ancestors?.some(isUnseen) ? this.state : this.working;
  }

  /** To be read at the end: further steps are added to the very same maps. */
  get changes(): ChangeSet {
    return this.sum;
  }

  add(step: ChangeSet): void {
    addSetInto(this.sum, step);
    this.unseen.push(step);
    for (const id in step.tasks) this.unseenTaskIds.add(id);
  }
}
