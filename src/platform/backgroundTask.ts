import { BackgroundTaskResult, registerTaskAsync, unregisterTaskAsync } from 'expo-background-task';
import { defineTask } from 'expo-task-manager';

const name = 'com.foo.customtask.kill';

/**
 * Work that the phone starts by itself from time to time, also while the app is closed. `define` belongs into
 * the entry: the phone then loads the app's code for this work alone, without a screen.
 */
export const backgroundTask = {
  /** The work tells whether there was a network for it. */
  define: (work: () => Promise<boolean>): void =>
    defineTask(name, async () => {
      try {
        await work();
        return BackgroundTaskResult.Success;
      } catch {
        return BackgroundTaskResult.Failed;
      }
    }),
  schedule: (minutes: number): Promise<void> => registerTaskAsync(name, { minimumInterval: minutes }),
  cancel: (): Promise<void> => unregisterTaskAsync(name),
};
