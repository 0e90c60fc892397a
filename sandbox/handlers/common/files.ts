import { byField, byMode, type Call, type Handler, type Handlers, type Reply } from '../../handler';
import { refusalText } from '../../replies';

export interface StoredFile {
  name: string;
  bytes: Buffer;
}

/** Everything that was ever uploaded, by code; other families put their documents in as well. */
export const storedFiles = (call: Call) => call.keep('files', () => new Map<string, StoredFile>());

export function storeFile(call: Call, file: StoredFile): string {
  const files = storedFiles(call);
  const code = `F${String(files.size + 1).padStart(8, '0')}`;
  files.set(code, file);
  return code;
}

const typeOf = (name: string) => name.split('.').at(-1)!.toUpperCase();

const detail = (code: string, { name, bytes }: StoredFile) => ({
  FileCode: code,
  FileName: name,
  FileType: typeOf(name),
  FileSize: `${Math.ceil(bytes.length / 1024)} KB`,
});

const refusal = (call: Call, text = refusalText(call)) => ({ IsSuccess: false, Message: text });

function upload(call: Call) {
  if (call.switches.refusal) return refusal(call);
  const file = { name: call.field('fileName'), bytes: Buffer.from(call.field('stringInBase64'), 'base64') };
  if (!file.bytes.length) return refusal(call, call.say('The file is empty.', 'ไฟล์ว่างเปล่า'));
  return { IsSuccess: true, Message: '', ...detail(storeFile(call, file), file) };
}

const contentTypes: Record<string, string> = {
  PDF: 'application/pdf',
  PNG: 'image/png',
  JPG: 'image/jpeg',
  JPEG: 'image/jpeg',
  GIF: 'image/gif',
  SVG: 'image/svg+xml',
  TXT: 'text/plain; charset=utf-8',
};

export function handOut(file: StoredFile | undefined, disposition: 'inline' | 'attachment'): Reply {
  if (!file) return new Response('No such file', { status: 404 });
  return new Response(new Uint8Array(file.bytes), {
    headers: {
      'Content-Type': contentTypes[typeOf(file.name)] ?? 'application/octet-stream',
      'Content-Disposition': `${disposition}; filename*=UTF-8''${encodeURIComponent(file.name)}`,
    },
  });
}

const fileAsked = (call: Call) => storedFiles(call).get(call.field('FileCode'));

/**
 * An area's documents by `SUBTYPE`, to spread into its handlers: `...renderedFiles({ Payslip: call => file })`.
 * No file is answered as missing; a Response, such as a refusal, goes out as it is.
 */
export function renderedFiles(documents: Record<string, (call: Call) => StoredFile | Response | undefined>): Handlers {
  const modes = Object.entries(documents).map(([subType, render]): [string, Handler] => [
    subType,
    call => {
      const file = render(call);
      if (file instanceof Response) return file;
      return handOut(file, call.field('MODE').toUpperCase() === 'DOWNLOAD' ? 'attachment' : 'inline');
    },
  ]);
  return { 'Handler/FileRender.ashx': byField(['SUBTYPE'], Object.fromEntries(modes)) };
}

export default {
  'K5/SysHandler/MobileUtility.ashx': byMode({
    // A record within a text, as the app has to read it.
    UploadFile: call => JSON.stringify(JSON.stringify(upload(call))),
    GetDetail: call => {
      const file = fileAsked(call);
      return file ? JSON.stringify(detail(call.field('FileCode'), file)) : '';
    },
  }),
  'Handler/FileUploadService.ashx': byMode({
    VIEW: call => handOut(fileAsked(call), 'inline'),
    DOWNLOAD: call => handOut(fileAsked(call), 'attachment'),
  }),
  ...renderedFiles({}),
  /** Whether the company lets its documents be had without a password. */
  'Handler/GetDownloadFileConfig.ashx': call => ({ isNotEncrypt: !call.switches.mustEncrypt }),
} satisfies Handlers;
