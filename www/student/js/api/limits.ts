/**
 * Upper bounds for one proof: the video's length and the numbers of files.
 */
export const MAX_PROOF_VIDEO_SECONDS = 10
export const MAX_PROOF_IMAGES = 6
export const MAX_PROOF_VIDEOS = 1
