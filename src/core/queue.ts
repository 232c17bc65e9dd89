/** Runs steps one at a time, each after the one before it has ended, whatever its outcome. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(step: () => Promise<T>): Promise<T> => {
    const turn = last.then(step, step);
    last = turn;
    return turn;
  };
}
