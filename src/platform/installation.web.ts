/** What a browser saves, it also deletes with the rest. */
export const isNewInstallation = () => false;

export async function endInstallation(): Promise<void> {}
