/** The users' files. Every path begins with the id of the user who owns the file, and only the owner gets at it. */
export interface Files {
  /** Begins at once. Reports from 0 to 100, not rounded, and the first time only after it has answered. */
  upload(path: string, file: Blob, onProgress: (percentage: number) => void): Upload;
  delete(path: string): Promise<void>;
  /** An address under which the file opens. */
  getDownloadUrl(path: string): Promise<string>;
}

export interface Upload {
  /** Rejects when the upload failed or was cancelled. */
  readonly whenStored: Promise<unknown>;
  cancel(): void;
}
