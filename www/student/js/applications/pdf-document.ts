import { pdfRenderer } from 'virtual:pdf-renderer'
import { GlobalWorkerOptions, getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'

GlobalWorkerOptions.workerSrc = pdfRenderer.worker

/** Begins to read a document. Many certificates name Chinese fonts without bringing them: the maps know their characters. */
export const openPdf = (data: ArrayBuffer) =>
  getDocument({
    data,
    cMapUrl: `${pdfRenderer.parts}/cmaps/`,
    cMapPacked: true,
    standardFontDataUrl: `${pdfRenderer.parts}/standard_fonts/`,
    wasmUrl: `${pdfRenderer.parts}/wasm/`,
    isEvalSupported: false,
  })
