/** The phone's store for a test, which outlives the app; with `full` set it takes nothing more. */
export function fakeStore() {
  const disk = new Map<string, string>();
  const store = {
    disk,
    full: false,
    read: async (key: string) => disk.get(key) ?? null,
    async write(key: string, value: string | null) {
      if (store.full) throw new Error('full');
      if (value === null) disk.delete(key);
      else disk.set(key, value);
    },
  };
  return store;
}
