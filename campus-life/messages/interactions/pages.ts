/*
 * Gives each interaction group its title, icon and empty text; the Record type makes a group
 * without an entry fail to compile.
 */
import type { InteractionGroup } from '../../../contracts/messages'
import { icons } from '../../core'

export const INTERACTION_PAGES: Record<InteractionGroup, { title: string; icon: string; empty: string }> = {
  reactions: { title: '赞与收藏', icon: icons.heart, empty: '还没有收到赞或收藏' },
  followers: { title: '新增关注', icon: icons.follow, empty: '还没有新增关注' },
  comments: { title: '评论和@', icon: icons.chat, empty: '还没有收到评论或@' },
}
