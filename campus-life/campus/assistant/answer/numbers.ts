import type { AnswerSource } from '../../../../contracts/assistant'

/** The number by which an answer cites a source. */
export const numberOf = ({ reference }: AnswerSource, place: number) => reference ?? place + 1

export const cardId = (answerId: string, number: number) => `${answerId}-source-${number}`
