/** Three colour values that share one exponent: light brighter than white, in four bytes. */
function pack(colour: ArrayLike<number>, at: number, bytes: Uint8Array, to: number, step: number) {
  const largest = Math.max(colour[at]!, colour[at + 1]!, colour[at + 2]!)
  if (largest < 1e-32) return
  const exponent = Math.floor(Math.log2(largest)) + 1
  for (let channel = 0; channel < 3; channel++) {
    bytes[to + channel * step] = Math.floor((colour[at + channel]! / 2 ** exponent) * 256)
  }
  bytes[to + 3 * step] = exponent + 128
}

/** One channel of a row: runs of equal bytes are told once, everything else as it is. */
function runs(row: Uint8Array) {
  const out: number[] = []
  let at = 0
  while (at < row.length) {
    let start = at
    let run = 0
    while (start < row.length) {
      run = 1
      while (run < 127 && start + run < row.length && row[start + run] === row[start]) run++
      if (run >= 4) break
      start += run
      run = 0
    }
    while (at < start) {
      const count = Math.min(128, start - at)
      out.push(count, ...row.subarray(at, at + count))
      at += count
    }
    if (run) out.push(128 + run, row[start]!)
    at = start + run
  }
  return out
}

/** A picture of light in the RGBE form (.hdr), packed by rows. `colour` holds three linear values per pixel. */
export function rgbe(colour: Float32Array, width: number, height: number, note: string) {
  const head = `#?RADIANCE\n# ${note}\nFORMAT=32-bit_rle_rgbe\n\n-Y ${height} +X ${width}\n`
  const parts: Uint8Array[] = [Buffer.from(head)]
  for (let y = 0; y < height; y++) {
    const row = new Uint8Array(width * 4)
    for (let x = 0; x < width; x++) pack(colour, (y * width + x) * 3, row, x, width)
    parts.push(Uint8Array.of(2, 2, width >> 8, width & 255))
    for (let channel = 0; channel < 4; channel++) {
      parts.push(Uint8Array.from(runs(row.subarray(channel * width, (channel + 1) * width))))
    }
  }
  return Buffer.concat(parts)
}
