type HttpFailureKind = 'network' | 'timeout' | 'aborted' | 'certificate';

/** The request brought no reply at all; a reply of any status is not a failure. */
export class HttpFailure extends Error {
  readonly kind: HttpFailureKind;

  constructor(kind: HttpFailureKind, cause?: unknown) {
    super(`No reply: ${kind}`, { cause });
    this.name = 'HttpFailure';
    this.kind = kind;
  }
}
