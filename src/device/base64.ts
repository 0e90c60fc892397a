/** The bytes alone, without the head of a data address. */
export function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      const text = String(reader.result).replace(/^[^,]*,/, '');
      // What fits into no text comes as an empty one.
      if (text || !blob.size) resolve(text);
      else reject(new RangeError('Too large'));
    };
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0));
}
