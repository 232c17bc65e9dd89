type File = { base64: string; mimeType: string };

/** Sends a file's bytes to an address that needs no token, and gives the answer's status. */
export async function putFile(
  address: string,
  { base64, mimeType }: File,
  headers: Readonly<Record<string, string>>,
  timeout: number,
): Promise<number> {
  // Some phones wait for an answer for ever.
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), timeout);
  try {
    const { status } = await fetch(address, {
      method: 'PUT',
      headers: { 'Content-Type': mimeType, ...headers },
      body: Uint8Array.from(atob(base64), (character) => character.charCodeAt(0)),
      signal: stop.signal,
    });
    return status;
  } finally {
    clearTimeout(timer);
  }
}
