/*
 * Finds the thumbnail of a row: the poster of its mail record, else its own image, else a cover
 * made from its title.
 */
import { useState } from 'react'
import { createActivityTextCover, pathTo, translate, translateTemplate } from '../../core'
import type { ActivityDisplayRow } from './display-rows'

export const CONTENT_LABELS = { news: '校园资讯', information: '校园信息' } as const

/** The thumbnail of a row. Without a picture, or when it can't be loaded, its title becomes one. */
export function IntakeActivityPoster({ row }: { row: ActivityDisplayRow }) {
  // Stays true for the life of the component. ActivityRow puts the mail version into the key, so a
  // new version is tried afresh.
  const [failed, setFailed] = useState(false)
  const source = (!failed && pictureOf(row)) || textCover(row)
  return (
    <img
      className="intake-poster"
      src={source}
      alt={translateTemplate`${row.title}封面`}
      loading="lazy"
      decoding="async"
      onError={() => setFailed(true)}
    />
  )
}

/**
 * A row without an index asks for candidate 0. The version in the query gives a changed mail a new
 * address, past a cached picture.
 */
function pictureOf({ mailEntityId: id, index = 0, mailVersion: v, image }: ActivityDisplayRow) {
  if (id) {
    return pathTo('GET /api/activity-mail/records/:id/poster', {
      params: { id },
      query: { candidate: String(index), v: String(v) },
    })
  }
  return image === '/activity-default-cover.svg' ? '' : image
}

const textCover = ({ title, key, contentType }: ActivityDisplayRow) =>
  createActivityTextCover(title, key, translate(contentType ? CONTENT_LABELS[contentType] : '校园活动'))
