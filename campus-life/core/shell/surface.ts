import { useLayoutEffect } from 'react'

/** Names the surface on the document, so that dialogs outside the app's root look like the page below them. */
export function useSurface(role: string, path: string) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the surface is read anew after each change of page
  useLayoutEffect(() => {
    const root = document.querySelector('.v2-app')
    const { body, documentElement } = document
    const before = [
      [body, 'data-campus-surface', body.getAttribute('data-campus-surface')],
      [documentElement, 'data-campus-student', documentElement.getAttribute('data-campus-student')],
    ] as const

    const kinds = ['student', 'staff', 'teacher'].filter((kind) => root?.classList.contains(`v2-app-${kind}`))
    const surfaces = root ? ['app', ...kinds, root.hasAttribute('data-campus-route') && 'route'] : []
    body.setAttribute('data-campus-surface', surfaces.filter(Boolean).join(' '))
    documentElement.toggleAttribute('data-campus-student', kinds.includes('student'))

    return () => {
      for (const [element, name, value] of before) {
        if (value === null) element.removeAttribute(name)
        else element.setAttribute(name, value)
      }
    }
  }, [role, path])
}
