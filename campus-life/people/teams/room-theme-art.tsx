/*
 * Gives a team its picture: the cover if it has one, otherwise a drawing chosen by the team's
 * type. The drawings are pieces of SVG for one common canvas of 420 by 160, which RoomThemeArt
 * wraps and tops with an icon. Their colours come from currentColor and CSS variables, so they
 * follow the styles around them. As themes is a Record over RoomType, a new type needs an entry
 * here before the code compiles.
 */
import type { RoomType } from '../../../contracts/rooms'
import { Icon, icons, ROOM_TYPE_LABELS, translate, translateTemplate } from '../../core'

/** A type's icon upon a drawing of what it is about; the tone is that of its ground. */
const themes: Record<RoomType, { icon: string; tone: number; drawing: React.ReactNode }> = {
  carpool: {
    icon: icons.car,
    tone: 2,
    drawing: (
      <>
        <path d="M0 122c60-18 120-18 180-6s150 14 240-10v54H0z" fill="var(--on)" />
        <g fill="none" stroke="currentColor" strokeWidth="2" strokeLinecap="round">
          <path d="M148 132c40 2 20-30 62-32s38-52 60-62" strokeDasharray="1 7" strokeWidth="3" />
          <path d="M30 134c40 4 80 2 112-1M276 35c40-12 80-8 118 4" opacity=".35" />
        </g>
        <circle cx="148" cy="132" r="6" fill="currentColor" />
        <circle cx="272" cy="36" r="6" fill="none" stroke="currentColor" strokeWidth="2.5" />
      </>
    ),
  },
  study: {
    icon: icons.book,
    tone: 3,
    drawing: (
      <>
        <path d="M0 108h420v52H0z" fill="var(--on)" />
        <path
          d="M0 108h420M76 108V66h14v42M94 108V58h12v50M324 108l22-40"
          fill="none"
          stroke="currentColor"
          strokeWidth="2"
          strokeLinecap="round"
          opacity=".45"
        />
        <g fill="var(--surface)" stroke="currentColor" strokeWidth="2" strokeLinejoin="round">
          <path d="m176 26 86 12-14 100-86-12z" opacity=".75" />
          <path d="m152 40 86-12 14 100-86 12z" />
        </g>
      </>
    ),
  },
  sport: {
    icon: icons.dumbbell,
    tone: 1,
    drawing: (
      <>
        <path d="M108 18h204l74 142H34z" fill="var(--on)" />
        <g fill="none" stroke="currentColor" strokeWidth="2" opacity=".6">
          <path d="M118 24h184l66 126H52zM86 82h248" />
          <ellipse cx="210" cy="82" rx="56" ry="30" />
        </g>
      </>
    ),
  },
  entertainment: {
    icon: icons.clapper,
    tone: 3,
    drawing: (
      <>
        <path d="M0 124h420v36H0z" fill="var(--on)" />
        <g fill="var(--surface)" stroke="currentColor" strokeWidth="2" strokeLinejoin="round">
          <path d="M110 44h200v22a12 12 0 0 0 0 24v22H110V90a12 12 0 0 0 0-24z" />
          <path d="M262 50v56" strokeDasharray="2 7" strokeLinecap="round" />
          <path d="m282 68 14 10-14 10z" fill="currentColor" stroke="none" />
        </g>
      </>
    ),
  },
}

/**
 * The slice setting fills the box and cuts off what juts out, keeping the middle: in a square box,
 * just x from 130 to 290 of the 420 is seen, so what matters in a drawing belongs there. The svg
 * is hidden from screen readers and the span speaks for it as one image.
 */
export function RoomThemeArt({ type }: { type: RoomType }) {
  // The tone goes out as data-tone and leaves the ground's colour to the stylesheet.
  const { icon, tone, drawing } = themes[type]
  return (
    <span
      className="room-theme ui-cover"
      data-tone={tone}
      role="img"
      aria-label={translateTemplate`${translate(ROOM_TYPE_LABELS[type])}主题插画`}
    >
      <svg viewBox="0 0 420 160" preserveAspectRatio="xMidYMid slice" aria-hidden="true">
        {drawing}
      </svg>
      <i>
        <Icon of={icon} size={20} />
      </i>
    </span>
  )
}

/** Its own picture, or the drawing of its type. */
export const RoomArt = ({ type, cover }: { type: RoomType; cover?: string }) =>
  cover ? <img src={cover} alt="" loading="lazy" /> : <RoomThemeArt type={type} />
