/** Stays at this moment, whatever time it is: what she does may not go on over a midnight. Timers run as ever. */
export function stayAt(now: Date): void {
  const timers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const;
  const soon = ['nextTick', 'queueMicrotask', 'setImmediate', 'clearImmediate'] as const;
  const measures = ['hrtime', 'performance', 'requestAnimationFrame', 'cancelAnimationFrame'] as const;
  jest.useFakeTimers({ now, doNotFake: [...timers, ...soon, ...measures] });
}
