/*
 * Builds the four fields that adding and editing knowledge share, so both send the same keys;
 * without `known` the values are undefined and the form starts blank.
 */
import type { Knowledge } from '../../../contracts/assistant'

export const knowledgeFields = (keywords: string, known?: Knowledge) =>
  [
    { key: 'title', label: '标题', value: known?.title },
    { key: 'body', label: '正文', type: 'textarea', value: known?.body },
    { key: 'keywords', label: keywords, value: known?.keywords },
    { key: 'source', label: '可信来源', value: known?.source },
  ] as const
