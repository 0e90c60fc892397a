export interface Body {
  /** The JSON body, or the form with its bracketed names (`a[b][0]=c`) as a record. */
  record: Record<string, unknown>;
  /** The form's values under their names as they came. */
  flat: [name: string, value: string][];
  files: Map<string, File>;
}

type Branch = Record<string, unknown>;

function put(record: Branch, name: string, value: string): void {
  if (name.includes('__proto__')) return;
  const [first = '', ...rest] = name.replaceAll(']', '').split('[');
  const path = [first, ...rest];
  let branch = record;
  path.slice(0, -1).forEach((key, depth) => {
    branch = (branch[key] ??= /^\d*$/.test(path[depth + 1]!) ? [] : {}) as Branch;
  });
  const last = path.at(-1)!;
  if (Array.isArray(branch) && last === '') branch.push(value);
  else branch[last] = value;
}

function formBody(pairs: Iterable<[string, string | File]>): Body {
  const body: Body = { record: {}, flat: [], files: new Map() };
  for (const [name, value] of pairs) {
    if (typeof value === 'string') {
      put(body.record, name, value);
      body.flat.push([name, value]);
    } else {
      body.files.set(name.toLowerCase(), value);
    }
  }
  return body;
}

const asText = (value: unknown) =>
  value == null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value);

export async function readBody(request: Request): Promise<Body> {
  if (request.method === 'GET' || request.method === 'HEAD') return formBody([]);
  if (request.headers.get('content-type')?.startsWith('multipart/'))
    return formBody((await request.formData()).entries());
  const text = await request.text();
  if (/^\s*[{[]/.test(text)) {
    try {
      const record = JSON.parse(text);
      return { record, flat: Object.entries(record).map(([name, value]) => [name, asText(value)]), files: new Map() };
    } catch {
      // Not JSON after all: a form.
    }
  }
  return formBody(new URLSearchParams(text));
}

/** An amount of what was sent: a number, or a text whose thousands may have commas. */
export const amountOf = (value: unknown) => Number(String(value ?? '').replaceAll(',', '')) || 0;
