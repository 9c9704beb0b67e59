/** Apart from the reader, so that only a file with this header brings the SQLite engine. */
const header = 'SQLite format 3\0';

export const hasSqliteHeader = (bytes: Uint8Array): boolean =>
  String.fromCharCode(...bytes.subarray(0, header.length)) === header;
