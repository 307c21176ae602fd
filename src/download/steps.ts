import { sideBySide } from '@/base/sideBySide';

/** Tells how far a step has come, from 0 to 1. */
type ShowProgress = (share: number) => void;

/**
 * One thing that a download fetches: a reference list, the places, the workers, a kind of record. `run` ends
 * when it is stored, and fails with an `Error` whose message can be shown.
 */
export interface DownloadStep {
  /** As the user reads it: an English wording, marked with `text()`. */
  name: string;
  /** Steps of earlier groups whose result it works with: when one of them runs again, so does this one. */
  after?: readonly DownloadStep[];
  run(report: ShowProgress): Promise<unknown>;
}

export interface StepState {
  readonly name: string;
  readonly state: 'waiting' | 'running' | 'done' | 'failed';
  readonly share: number;
  /** Why it failed. */
  readonly problem?: string;
}

/** Thrown by a step after which no other can succeed, as without a network. */
export class StopDownload extends Error {}

/**
 * Thrown where the server was reached, and does not give what was requested. The next list may still come. It has none,
 * or will not give it, or has failed.
 */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly why: 'none' | 'no' | 'failure' = 'no',
    /** The name of what did not come, where the rest of the step has. */
    readonly what?: string,
  ) {
    super(message);
  }
}

/** Thrown where the server does not know the session. */
export class SessionEnded extends Error {}

/** Whether the server has none of what was requested. What the phone holds stays all the same. */
export const isNone = (error: unknown): error is Refusal => error instanceof Refusal && error.why === 'none';

/** Whether it has none, or will not give it. */
export const isNo = (error: unknown): error is Refusal => error instanceof Refusal && error.why !== 'failure';

/** Steps of one group may run side by side; a group starts when the one before it has ended. */
type StepGroups = readonly (readonly DownloadStep[])[];

export interface Download {
  /** Every step in its order, for a screen to draw. The list is a new one after each change. */
  steps(): readonly StepState[];
  subscribe(listener: () => void): () => void;
  /**
   * Runs what is not done yet: everything the first time, later what has failed. True when all is done. While
   * it runs, a second call joins it.
   */
  run(): Promise<boolean>;
}

/**
 * Unless told to stop, one failing step does not keep the others from running. What stops starts nothing
 * after a failure: with the network gone, a long list of steps would only fail one by one. Where she can go on
 * without a refused list, `finishGroup` still brings those beside it, and stops then.
 */
export function prepareDownload(
  groups: StepGroups,
  atOnce = 4,
  afterFailure: 'goOn' | 'stop' | 'finishGroup' = 'goOn',
): Download {
  let shown: readonly StepState[] = groups.flat().map(({ name }) => ({ name, state: 'waiting', share: 0 }));
  let running: Promise<boolean> | undefined;
  let stopped = false;
  const listeners = new Set<() => void>();
  const places = new Map(groups.flat().map((step, place) => [step, place]));

  const change = (step: DownloadStep, changes: Partial<StepState>) => {
    shown = shown.map((one, place) => (place === places.get(step) ? { ...one, ...changes } : one));
    for (const listener of listeners) listener();
  };

  const runStep = async (step: DownloadStep) => {
    if (stopped) return;
    change(step, { state: 'running', share: 0, problem: undefined });
    try {
      await step.run((share) => change(step, { share }));
      change(step, { state: 'done', share: 1 });
    } catch (error) {
      stopped ||=
        error instanceof StopDownload ||
        afterFailure === 'stop' ||
        (afterFailure === 'finishGroup' && !(error instanceof Refusal));
      change(step, { state: 'failed', problem: error instanceof Error ? error.message : undefined });
    }
  };

  const isDone = ({ state }: StepState) => state === 'done';
  const runAll = async () => {
    stopped = false;
    const due = new Set<DownloadStep>();
    shown = groups.flat().map((step, place) => {
      const before = shown[place] as StepState;
      if (isDone(before) && !step.after?.some((other) => due.has(other))) return before;
      due.add(step);
      return { name: step.name, state: 'waiting', share: 0 };
    });
    for (const group of groups) {
      const left = group.filter((step) => due.has(step));
      await sideBySide(atOnce, left, runStep);
      stopped ||= afterFailure !== 'goOn' && shown.some(({ state }) => state === 'failed');
    }
    return shown.every(isDone);
  };

  return {
    steps: () => shown,
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    run: () => (running ??= runAll().finally(() => (running = undefined))),
  };
}
