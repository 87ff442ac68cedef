/**
 * Runs the task when the browser has nothing better to do, after `longestWait` milliseconds at the latest; gives the
 * function that calls it off. Some browsers have no idle moments: they wait `waitWithoutIdle` milliseconds.
 */
export function whenIdle(task: () => void, longestWait: number, waitWithoutIdle = 0): () => void {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(task, waitWithoutIdle);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(task, { timeout: longestWait });
  return () => cancelIdleCallback(handle);
}
