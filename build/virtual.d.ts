declare module 'virtual:hashed-copies' {
  /** From a static file's address to the address of its hashed copy. */
  export const hashedCopies: Record<string, string>
}

declare module 'virtual:public-fonts' {
  /** Style sheets that hold only font faces. */
  export const publicFonts: string[]
}

declare module 'subset-font' {
  export default function subsetFont(
    font: Buffer,
    characters: string,
    options: { targetFormat: 'woff2' },
  ): Promise<Buffer>
}

declare module 'virtual:pdf-renderer' {
  /** The renderer's worker, and the folder of what it reads besides the document. */
  export const pdfRenderer: { worker: string; parts: string }
}
