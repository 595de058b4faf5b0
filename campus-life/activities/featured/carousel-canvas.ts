/*
 * Draws the carousel with WebGL2 in two passes. The cards are first painted into an offscreen
 * texture, the scene; then one large triangle shows that texture on the canvas through the lens
 * shader. Both passes come from `createPass` and share one context, so each drawing binds its own
 * program, shape and texture. `resize` has to run before the first `draw`, since it gives the
 * scene its size and attaches it to the framebuffer.
 */
import { cardFragment, cardVertex, lensFragment, lensVertex } from './shaders'

/** More than this is sharper than anybody sees, and slow. */
const PIXEL_BUDGET = 4_500_000

/**
 * The count of numbers picks the uniform's type in `createPass`: one for a float, two to four for
 * a vector.
 */
type Value = number | readonly number[]
type Values = Record<string, Value>

export interface CarouselCanvas {
  element: HTMLCanvasElement
  resize(width: number, height: number): void
  createTexture(): WebGLTexture
  fillTexture(texture: WebGLTexture, image: HTMLImageElement): void
  deleteTexture(texture: WebGLTexture): void
  /** Draws the cards, each upon those before, and shows them through the lens. */
  draw(cards: { texture: WebGLTexture; values: Values }[], shared: Values, lens: Values): void
  dispose(): void
}

/** The strip's picture, or nothing where the device can't draw it. */
export function createCarouselCanvas(): CarouselCanvas | undefined {
  const element = document.createElement('canvas')
  const gl = element.getContext('webgl2', {
    alpha: true,
    antialias: false,
    depth: false,
    premultipliedAlpha: true,
  })
  if (!gl) return
  element.setAttribute('aria-hidden', 'true')

  // The card is a unit square around 0, its corners in the order of a triangle strip. The lens
  // below is a single triangle reaching to 3, which covers the whole view from -1 to 1.
  const card = createPass(gl, cardVertex, cardFragment, [-0.5, -0.5, 0.5, -0.5, -0.5, 0.5, 0.5, 0.5])
  const lens = createPass(gl, lensVertex, lensFragment, [-1, -1, 3, -1, -1, 3])
  const sharper = gl.getExtension('EXT_texture_filter_anisotropic')
  gl.enable(gl.BLEND)
  // Colours are premultiplied: the new one is added in full, and what lies beneath keeps 1 - alpha
  // of itself.
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
  gl.clearColor(0, 0, 0, 0)
  // Images start with their top row, textures with the bottom one; without the flip the pictures
  // would stand on their heads.
  gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, true)

  function createTexture() {
    const texture = gl!.createTexture()
    gl!.bindTexture(gl!.TEXTURE_2D, texture)
    // A single transparent pixel makes the texture complete, so a card can be drawn before its
    // picture is there.
    gl!.texImage2D(gl!.TEXTURE_2D, 0, gl!.RGBA, 1, 1, 0, gl!.RGBA, gl!.UNSIGNED_BYTE, new Uint8Array(4))
    gl!.texParameteri(gl!.TEXTURE_2D, gl!.TEXTURE_MIN_FILTER, gl!.LINEAR_MIPMAP_LINEAR)
    gl!.texParameteri(gl!.TEXTURE_2D, gl!.TEXTURE_MAG_FILTER, gl!.LINEAR)
    gl!.texParameteri(gl!.TEXTURE_2D, gl!.TEXTURE_WRAP_S, gl!.CLAMP_TO_EDGE)
    gl!.texParameteri(gl!.TEXTURE_2D, gl!.TEXTURE_WRAP_T, gl!.CLAMP_TO_EDGE)
    if (sharper) gl!.texParameteri(gl!.TEXTURE_2D, sharper.TEXTURE_MAX_ANISOTROPY_EXT, 8)
    return texture
  }

  const scene = createTexture()
  const target = gl.createFramebuffer()
  let ratio = 1
  let size: [number, number] = [1, 1]

  return {
    element,
    createTexture,
    resize(width, height) {
      // Canvas pixels for each CSS pixel, at most 2 and within the budget: 3000 by 1500 gives
      // √(4.5m / 4.5m) = 1, even on a screen with a ratio of 2.
      ratio = Math.min(devicePixelRatio || 1, 2, Math.sqrt(PIXEL_BUDGET / (width * height)))
      size = [width, height]
      element.width = Math.floor(width * ratio)
      element.height = Math.floor(height * ratio)
      gl.bindTexture(gl.TEXTURE_2D, scene)
      const [across, down] = [width, height].map((side) => Math.max(2, Math.round(side * ratio)))
      // Null reserves the room without filling it; `draw` clears it before use.
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, across!, down!, 0, gl.RGBA, gl.UNSIGNED_BYTE, null)
      gl.bindFramebuffer(gl.FRAMEBUFFER, target)
      gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, scene, 0)
    },
    fillTexture(texture, image) {
      gl.bindTexture(gl.TEXTURE_2D, texture)
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, image)
      gl.generateMipmap(gl.TEXTURE_2D)
    },
    deleteTexture: (texture) => gl.deleteTexture(texture),
    draw(cards, shared, lensValues) {
      // A card's own values are spread after these and win where the names are equal.
      const common = { ...shared, uResolution: size, uDpr: ratio }
      gl.bindFramebuffer(gl.FRAMEBUFFER, target)
      gl.viewport(0, 0, Math.round(size[0] * ratio), Math.round(size[1] * ratio))
      gl.clear(gl.COLOR_BUFFER_BIT)
      for (const { texture, values } of cards) card.draw(texture, { ...common, ...values })
      // The scene is read with a mipmap filter, so its smaller levels must be rebuilt after the
      // cards are drawn, or the lens would mix in an older picture.
      gl.bindTexture(gl.TEXTURE_2D, scene)
      gl.generateMipmap(gl.TEXTURE_2D)
      gl.bindFramebuffer(gl.FRAMEBUFFER, null)
      gl.viewport(0, 0, element.width, element.height)
      gl.clear(gl.COLOR_BUFFER_BIT)
      lens.draw(scene, { ...common, ...lensValues })
    },
    dispose() {
      // Gives up the graphics memory at once instead of leaving it to garbage collection.
      gl.getExtension('WEBGL_lose_context')?.loseContext()
      element.remove()
    },
  }
}

/** A shape with its program; every uniform but the picture is set by name at each drawing. */
function createPass(gl: WebGL2RenderingContext, vertex: string, fragment: string, corners: number[]) {
  const program = gl.createProgram()
  const shaders: [number, string][] = [
    [gl.VERTEX_SHADER, vertex],
    [gl.FRAGMENT_SHADER, fragment],
  ]
  for (const [kind, source] of shaders) {
    const shader = gl.createShader(kind)!
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
  }
  gl.linkProgram(program)
  // The vertex array remembers the buffer and its layout, so `draw` needs to bind only this.
  const shape = gl.createVertexArray()
  gl.bindVertexArray(shape)
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array(corners), gl.STATIC_DRAW)
  const corner = gl.getAttribLocation(program, 'corner')
  gl.enableVertexAttribArray(corner)
  gl.vertexAttribPointer(corner, 2, gl.FLOAT, false, 0, 0)
  const places = new Map<string, WebGLUniformLocation | null>()
  // Each name is looked up once. One that the program doesn't use gives null, which WebGL ignores,
  // so both passes can take the same shared values.
  const placeOf = (name: string) => {
    if (!places.has(name)) places.set(name, gl.getUniformLocation(program, name))
    return places.get(name)!
  }

  return {
    draw(texture: WebGLTexture, values: Values) {
      // biome-ignore lint/correctness/useHookAtTopLevel: WebGL's word, no hook of React's
      gl.useProgram(program)
      gl.bindVertexArray(shape)
      gl.bindTexture(gl.TEXTURE_2D, texture)
      for (const [name, value] of Object.entries(values)) {
        const list = typeof value === 'number' ? [value] : value
        if (list.length === 1) gl.uniform1fv(placeOf(name), list)
        else if (list.length === 2) gl.uniform2fv(placeOf(name), list)
        else if (list.length === 3) gl.uniform3fv(placeOf(name), list)
        else gl.uniform4fv(placeOf(name), list)
      }
      // Two numbers make a corner: eight give the square's four, six the triangle's three.
      gl.drawArrays(gl.TRIANGLE_STRIP, 0, corners.length / 2)
    },
  }
}
