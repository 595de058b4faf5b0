/*
 * Packs nodes and their surfaces into one binary glTF file, and turns hex colours into the linear
 * ones that format wants. For each surface, glb adds corners, directions and order to streams of
 * bytes, notes an accessor for each and refers to the material by index. Materials and their
 * pictures are described once all nodes are done; then the streams are laid end to end, each as
 * one buffer view, and pack joins header, description and bytes. The inner functions share lists
 * that live for one call and refer to entries by position, so entries are only appended.
 */
import type { Faces } from './faces'
import type { Material } from './materials'

export interface Stand {
  /** Scene position, turn round the upright in degrees, and size per axis. */
  at: [number, number, number]
  turn: number
  scale: [number, number, number]
  tint: number[]
}

export interface ModelNode {
  name: string
  /** What the map reads about the thing: kind, ids, phase and states. */
  extras: Record<string, unknown>
  surfaces: Map<Material, Faces>
  /** Where copies stand; without them the thing stands once, in place. */
  stands?: Stand[]
}

/**
 * Becomes one buffer view of the file. The stride and target are those of the first content added;
 * later settings for the same sort are ignored.
 */
interface Stream {
  sort: string
  parts: Uint8Array[]
  length: number
  byteStride?: number
  target?: number
}

const [byte, unsignedByte, unsignedShort, unsignedInt, float] = [5120, 5121, 5123, 5125, 5126]
const [vertices, indices] = [34962, 34963]

/**
 * The sRGB curve undone: glTF wants colour factors and vertex colours in linear light.
 */
const linear = (channel: number) =>
  channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4

/**
 * Expects the form #rrggbb. White gives 1, 1, 1 and black 0, 0, 0; five decimals keep the
 * description short.
 */
export const linearColor = (hex: string) =>
  [1, 3, 5].map((from) => Number(linear(Number.parseInt(hex.slice(from, from + 2), 16) / 255).toFixed(5)))

/** Writes nodes as one binary glTF file. The same nodes give the same bytes. */
export function glb(name: string, nodes: ModelNode[]): Uint8Array {
  const accessors: object[] = []
  const streams: Stream[] = []
  const meshes: object[] = []
  const materials: Material[] = []
  const images: { bytes: Uint8Array; bufferView: number }[] = []
  const extensions = new Set<string>()

  /** Adds bytes to the stream of their sort; all things share a few long streams, which keeps the file short. */
  function add(sort: string, content: ArrayBufferView, settings: Partial<Stream> = {}) {
    let stream = streams.find((known) => known.sort === sort)
    if (!stream) {
      stream = { sort, parts: [], length: 0, ...settings }
      streams.push(stream)
    }
    const byteOffset = stream.length
    // Each part is filled up to a multiple of 4 bytes, since accessors must begin at a multiple of
    // their number size. Three short indices take 6 bytes and occupy 8.
    const padded = new Uint8Array(Math.ceil(content.byteLength / 4) * 4)
    padded.set(new Uint8Array(content.buffer, content.byteOffset, content.byteLength))
    stream.parts.push(padded)
    stream.length += padded.length
    // An offset of 0 becomes undefined, which JSON.stringify leaves out; glTF reads a missing
    // offset as 0.
    return { bufferView: streams.indexOf(stream), byteOffset: byteOffset || undefined }
  }

  function accessor(place: object, componentType: number, type: string, count: number, more: object = {}) {
    accessors.push({ ...place, componentType, count, type, ...more })
    return accessors.length - 1
  }

  const sizes = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4 }

  function floats(
    sort: string,
    values: number[],
    type: keyof typeof sizes,
    more: object = {},
    target?: number,
  ) {
    const place = add(sort, Float32Array.from(values), { target })
    return accessor(place, float, type, values.length / sizes[type], more)
  }

  /** Directions need no more than a byte for each axis; a fourth byte keeps them aligned. */
  function directions(values: number[]) {
    const packed = new Int8Array((values.length / 3) * 4)
    values.forEach((value, index) => {
      // Three values in, four bytes out: value 4, the second axis of the second corner, lands in
      // byte 5. Bytes 3 and 7 stay 0.
      packed[Math.floor(index / 3) * 4 + (index % 3)] = Math.round(value * 127)
    })
    // Plain glTF allows only floats for normals, so the file has to declare this extension.
    extensions.add('KHR_mesh_quantization')
    const place = add('directions', packed, { byteStride: 4, target: vertices })
    return accessor(place, byte, 'VEC3', values.length / 3, { normalized: true })
  }

  function textureOf(bytes: Uint8Array) {
    // Pictures are compared by identity, not content: materials share a picture only if they hold
    // the same array. The number in the sort gives each picture a stream of its own, as an image
    // needs a whole buffer view.
    if (!images.some((image) => image.bytes === bytes))
      images.push({ bytes, ...add(`image ${images.length}`, bytes) })
    return { index: images.findIndex((image) => image.bytes === bytes) }
  }

  function materialIndex(material: Material) {
    // Also by identity, so a copy of a material with equal values becomes a second entry.
    if (!materials.includes(material)) materials.push(material)
    return materials.indexOf(material)
  }

  const describe = ({
    name,
    color,
    roughness,
    metalness,
    colorMap,
    normalMap,
    bothSides,
    opacity,
    emission,
    fades,
  }: Material) => ({
    name,
    pbrMetallicRoughness: {
      baseColorFactor: [...linearColor(color), opacity ?? 1],
      baseColorTexture: colorMap && textureOf(colorMap),
      roughnessFactor: roughness ?? 0.85,
      metallicFactor: metalness ?? 0,
    },
    normalTexture: normalMap && textureOf(normalMap),
    doubleSided: bothSides,
    alphaMode: opacity || fades ? 'BLEND' : undefined,
    emissiveFactor: emission && linearColor(emission),
  })

  function primitive(material: Material, { positions, normals, uvs, colors, owners, indices: order }: Faces) {
    const count = positions.length / 3
    // Lowest or highest value per axis, which glTF demands for positions. A loop is used because
    // spreading a long list into Math.min can exceed the limit on arguments. The surface must have
    // at least one corner.
    const edge = (pick: (a: number, b: number) => number) =>
      [0, 1, 2].map((axis) => {
        let result = positions[axis]!
        for (let index = axis; index < positions.length; index += 3) result = pick(result, positions[index]!)
        return Number(result.toFixed(3))
      })
    const attributes: Record<string, number> = {
      POSITION: floats(
        'positions',
        positions,
        'VEC3',
        { min: edge(Math.min), max: edge(Math.max) },
        vertices,
      ),
      NORMAL: directions(normals),
    }
    if (material.normalMap || material.colorMap)
      attributes.TEXCOORD_0 = floats('texture places', uvs, 'VEC2', {}, vertices)
    // Normalised bytes end at 1, so a single brighter value sends all shades of the surface to
    // floats. Otherwise 0.5 is stored as 128 and a shade takes 4 bytes instead of 16.
    if (colors.some((value) => value > 1)) {
      attributes.COLOR_0 = floats('bright shades', colors, 'VEC4', {}, vertices)
    } else if (colors.length) {
      const shades = Uint8Array.from(colors, (value) => Math.round(value * 255))
      const place = add('shades', shades, { target: vertices })
      attributes.COLOR_0 = accessor(place, unsignedByte, 'VEC4', count, { normalized: true })
    }
    // Attributes of an application's own must begin with an underscore in glTF.
    if (owners.length) attributes._KOLU_ID = floats('owners', owners, 'SCALAR', {}, vertices)
    // With 65535 corners the highest index is 65534, which still leaves out 65535, the value glTF
    // reserves.
    const short = count < 65536
    const packed = short ? Uint16Array.from(order) : Uint32Array.from(order)
    const type = short ? unsignedShort : unsignedInt
    return {
      attributes,
      indices: accessor(
        add(short ? 'short order' : 'long order', packed, { target: indices }),
        type,
        'SCALAR',
        order.length,
      ),
      material: materialIndex(material),
    }
  }

  function instancing(stands: Stand[]) {
    extensions.add('EXT_mesh_gpu_instancing')
    // A turn round the upright as a quaternion x, y, z, w, which holds the sine and cosine of half
    // the angle; hence 360 and not 180. A turn of 90 degrees gives 0, 90, 0, 90.
    const turns = Int8Array.from(
      stands.flatMap(({ turn }) => {
        const half = (turn * Math.PI) / 360
        return [0, Math.round(Math.sin(half) * 127), 0, Math.round(Math.cos(half) * 127)]
      }),
    )
    // Each list holds one entry per stand in the same order, which is how a copy finds its place,
    // turn, size and tint.
    const attributes = {
      TRANSLATION: floats(
        'stands',
        stands.flatMap(({ at }) => at),
        'VEC3',
      ),
      ROTATION: accessor(add('turns', turns), byte, 'VEC4', stands.length, { normalized: true }),
      SCALE: floats(
        'stands',
        stands.flatMap(({ scale }) => scale),
        'VEC3',
      ),
      _COLOR_0: floats(
        'stands',
        stands.flatMap(({ tint }) => tint),
        'VEC3',
      ),
    }
    return { EXT_mesh_gpu_instancing: { attributes } }
  }

  const described = nodes.map(({ name, extras, surfaces, stands }) => {
    const primitives = [...surfaces].map(([material, faces]) => primitive(material, faces))
    meshes.push({ name, primitives })
    return { name, extras, mesh: meshes.length - 1, extensions: stands && instancing(stands) }
  })
  // Must come after the nodes, which fill the list of materials, and before the buffer views,
  // because describing a material may add streams for its pictures.
  const describedMaterials = materials.map(describe)
  let length = 0
  // Offsets follow the order of the streams, and the parts handed to pack follow the same order;
  // if the two differed, every view would read foreign bytes.
  const bufferViews = streams.map(({ length: byteLength, byteStride, target }) => {
    const byteOffset = length
    length += byteLength
    return { buffer: 0, byteOffset, byteLength, byteStride, target }
  })
  const json = {
    asset: { version: '2.0', generator: 'campus-model' },
    extensionsUsed: [...extensions],
    extensionsRequired: [...extensions],
    scene: 0,
    scenes: [{ name, nodes: described.map((_, index) => index) }],
    nodes: described,
    meshes,
    materials: describedMaterials,
    ...(images.length && {
      images: images.map(({ bufferView }) => ({ mimeType: 'image/png', bufferView })),
      samplers: [{ magFilter: 9729, minFilter: 9987, wrapS: 10497, wrapT: 10497 }],
      textures: images.map((_, source) => ({ sampler: 0, source })),
    }),
    accessors,
    bufferViews,
    buffers: [{ byteLength: length }],
  }
  return pack(
    json,
    streams.flatMap(({ parts }) => parts),
    length,
  )
}

function pack(json: object, chunks: Uint8Array[], length: number) {
  // Lengths are taken from the encoded text, as a letter such as ü counts as two bytes.
  const text = Buffer.from(JSON.stringify(json))
  const description = Buffer.alloc(Math.ceil(text.length / 4) * 4, ' ')
  text.copy(description)
  const header = Buffer.alloc(20)
  header.write('glTF', 0)
  header.writeUInt32LE(2, 4)
  // The 28 bytes are 12 of file header and 8 before each of the two chunks. A text of 10 bytes is
  // padded with spaces to 12, so with 100 bytes of content the file has 140.
  header.writeUInt32LE(28 + description.length + length, 8)
  header.writeUInt32LE(description.length, 12)
  header.write('JSON', 16)
  const binary = Buffer.alloc(8)
  binary.writeUInt32LE(length, 0)
  binary.write('BIN\0', 4)
  return Buffer.concat([header, description, binary, ...chunks])
}
