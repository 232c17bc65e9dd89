export const randomUUID = (): string => crypto.randomUUID();

export const randomBytes = (count: number): Uint8Array => crypto.getRandomValues(new Uint8Array(count));

export async function sha256(text: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}
