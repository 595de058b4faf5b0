/*
 * Pairs a carousel of activity covers with a text panel about the current one. The carousel
 * reports its position through `onChange`, which selects the activity whose words and link are
 * shown beside it. Selecting a picture goes to the same address as the link. The list must not be
 * empty.
 */
import { useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { type ActivityRecord, translate, useUiLanguage } from '../../core'
import { formatFeaturedStart } from '../featured-start'
import { FlexCarousel } from './flex-carousel'

const pathOf = ({ id }: ActivityRecord) => `/v2/activities/${encodeURIComponent(id)}`

/** The next activities with a picture, to leaf through. */
export function FeaturedStrip({ activities }: { activities: ActivityRecord[] }) {
  useUiLanguage()
  const navigate = useNavigate()
  const [index, setIndex] = useState(0)
  // The index can outlive a list that has since become shorter: index 4 with three activities
  // falls back to the first. With no activities at all the destructuring below would throw, so
  // DiscoverBody renders the strip only when there is something to feature.
  const current = activities[index] ?? activities[0]!
  const { title, category, subtitle, startAt, location, isDefaultCover } = current
  return (
    <section className="discover-featured">
      <FlexCarousel
        items={activities.map((activity) => ({
          src: activity.image,
          // stays Chinese: as the word below the title
          alt: `${activity.title}${activity.isDefaultCover ? '（校园通用照片，默认封面）' : ''}`,
          title: activity.title,
          subtitle: `${activity.category} · ${formatFeaturedStart(activity.startAt)}`,
        }))}
        preset="liquid"
        intro="rise"
        fit="natural"
        cardHeight={0.6}
        gap={12}
        radius={16}
        squeeze={0.2}
        focusOnClick={false}
        focusOnHover
        focusScale={1}
        captions
        onChange={setIndex}
        onSelect={(selected) => navigate(pathOf(activities[selected]!))}
      />
      <div className="discover-featured-words">
        <p className="ui-small ui-soft">
          {translate('本周精选 ·')} {category}
        </p>
        <h2 className="ui-head">{title}</h2>
        <p>
          {subtitle}
          {isDefaultCover && ' · 默认封面' /* stays Chinese: goes with the subtitle */}
        </p>
        <p className="ui-soft">
          {formatFeaturedStart(startAt)}
          <br />
          {location}
        </p>
        <Link className="ui-btn is-primary" to={pathOf(current)}>
          {translate('查看活动')}
        </Link>
      </div>
    </section>
  )
}
