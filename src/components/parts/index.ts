/** Small components that most pages use. They are registered globally. */
import type { App } from 'vue'
import AuditTag from './AuditTag.vue'
import ChoiceChips from './ChoiceChips.vue'
import EmptyState from './EmptyState.vue'
import Icon from './Icon.vue'
import LazyImage from './LazyImage.vue'
import LoadError from './LoadError.vue'
import LoadingState from './LoadingState.vue'
import Money from './Money.vue'
import NavBar from './NavBar.vue'
import PageLink from './PageLink.vue'
import Skeleton from './Skeleton.vue'
import UserAvatar from './UserAvatar.vue'
import UserByline from './UserByline.vue'
import { Wording } from './wording'

/**
 * The keys are the names under which templates find the components, so renaming one breaks the
 * templates that use it.
 */
const parts = {
  AuditTag,
  NavBar,
  Skeleton,
  UserAvatar,
  LazyImage,
  LoadError,
  PageLink,
  Icon,
  Money,
  EmptyState,
  ChoiceChips,
  LoadingState,
  UserByline,
  Wording
}

/**
 * Call it before the app is mounted, because templates look up these names when they render.
 */
export const registerParts = (app: App): void => {
  for (const [name, part] of Object.entries(parts)) app.component(name, part)
}

/**
 * Tells the type checker about the global components in templates. It registers nothing, so a new
 * part belongs both here and in `parts`: without the entry there, its tag wouldn't resolve at
 * runtime.
 */
declare module 'vue' {
  interface GlobalComponents {
    AuditTag: typeof AuditTag
    NavBar: typeof NavBar
    Skeleton: typeof Skeleton
    UserAvatar: typeof UserAvatar
    LazyImage: typeof LazyImage
    LoadError: typeof LoadError
    PageLink: typeof PageLink
    Icon: typeof Icon
    Money: typeof Money
    EmptyState: typeof EmptyState
    ChoiceChips: typeof ChoiceChips
    LoadingState: typeof LoadingState
    UserByline: typeof UserByline
    Wording: typeof Wording
  }
}
