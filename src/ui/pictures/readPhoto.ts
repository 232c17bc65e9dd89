/** A stored photo as an address that holds all of it. */
export async function readPhoto(address: string, signal: AbortSignal): Promise<string> {
  const answer = await fetch(address, { signal, headers: { 'Cache-Control': 'no-store' } });
  if (!answer.ok) throw new Error(`${answer.status}`);
  const blob = await answer.blob();
  return new Promise((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(String(reader.result));
    reader.onerror = fail;
    reader.readAsDataURL(blob);
  });
}
