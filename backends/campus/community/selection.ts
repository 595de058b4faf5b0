import { z } from 'zod'

/** The fields of a structured reason, which only some decisions carry. */
export const selection = {
  primaryReasonTag: z.string().max(80).optional(),
  reasonTags: z.array(z.string().max(80)).max(3).optional(),
  reasonDetail: z.string().max(1000).optional(),
  reasonTaxonomyVersion: z.string().max(80).optional(),
}
