/** A note of the community, as the workspace brings it. */
export type Note = {
  title: string
  body: string
  picture?: string
  status: string
}

export interface NoteEntities {
  post: Note
}
