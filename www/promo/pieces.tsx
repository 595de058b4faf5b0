/*
 * Supplies the small stateless parts that the sections share: icons, the brand, links and lines in
 * two languages. The larger parts are built from the smaller ones, so a change to the icon or the
 * English span also shows in links and chapter lines.
 */
import type { ReactNode } from 'react'

/**
 * Paths are drawn for a 24 by 24 box, the `viewBox` of `Glyph`. The keys also form the type of
 * `shape`, so a misspelt name fails to compile.
 */
const shapes = {
  out: 'M7 17 17 7M8.5 7H17v8.5',
  down: 'M12 5v14M6.5 13.5 12 19l5.5-5.5',
  up: 'M12 19V5M6.5 10.5 12 5l5.5 5.5',
  menu: 'M4 7h16M4 12h16M4 17h16',
  close: 'M6 6l12 12M18 6 6 18',
  plus: 'M12 5v14M5 12h14',
  minus: 'M5 12h14',
  cube: 'M12 3.5 19.5 7.7v8.6L12 20.5 4.5 16.3V7.7zM4.5 7.7 12 12l7.5-4.3M12 12v8.5',
}

/**
 * Hidden from assistive technology, so a button with nothing but an icon needs its own
 * `aria-label`.
 */
export const Glyph = ({ shape }: { shape: keyof typeof shapes }) => (
  <svg className="glyph" viewBox="0 0 24 24" aria-hidden="true">
    <path d={shapes[shape]} />
  </svg>
)

/** Eight petals; the ground is seen through the middle. */
export const BrandMark = ({ className = '' }: { className?: string }) => (
  <svg className={`brand-mark ${className}`} viewBox="0 0 40 40" aria-hidden="true">
    <path d="M20 2v36M2 20h36M7.3 7.3l25.4 25.4M7.3 32.7 32.7 7.3" />
    <circle cx="20" cy="20" r="6" />
  </svg>
)

export const SiteBrand = () => (
  <a className="site-brand" href="#top" aria-label="澜汀舍首页">
    <BrandMark />
    <span>
      <b>澜汀舍</b>
      <small>QUELMARIS</small>
    </span>
  </a>
)

export const TextLink = ({ href, children }: { href: string; children: ReactNode }) => (
  <a className="text-link" href={href}>
    {children}
    <Glyph shape="out" />
  </a>
)

export const English = ({ children }: { children: ReactNode }) => (
  <span className="small-en" lang="en">
    {children}
  </span>
)

export const ChapterLine = ({ title, motto }: { title: string; motto: string }) => (
  <p className="chapter-line">
    <span>{title}</span>
    <English>{motto}</English>
  </p>
)
