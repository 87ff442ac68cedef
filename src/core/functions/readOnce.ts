/** `read`, worked out once for each value: thousands of orders share their state and their day. */
export function readOnce<V, R>(read: (value: V) => R): (value: V) => R {
  const results = new Map<V, R>();
  return (value) => {
    let result = results.get(value);
    if (result === undefined) {
      result = read(value);
      results.set(value, result);
    }
    return result;
  };
}
