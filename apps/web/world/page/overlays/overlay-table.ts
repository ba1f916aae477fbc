import { lazyPage } from '#core/routes/lazy-page.tsx';
import { CommandPalette } from '#world/page/palette/command-palette.tsx';
import type { OverlayProps, OverlayTable } from './overlays.tsx';

/**
 * An overlay joins with one line here. Its code is fetched when it is first shown.
 */
export const OVERLAYS: OverlayTable = {
  character: lazyPage(
    () => import('#world/character-creator/character-creator.tsx'),
    'CharacterCreator',
  ),
  // Not fetched: what is typed right after Ctrl K would be lost.
  search: CommandPalette,
  scratchpad: lazyPage(
    () => import('#world/page/scratchpad/scratchpad-dialog.tsx'),
    'ScratchpadDialog',
  ),
  settings: lazyPage(() => import('#world/settings/settings-dialog.tsx'), 'WorldSettingsDialog'),
  devices: lazyPage<'DevicePopover', OverlayProps['devices']>(
    () => import('#world/settings/devices/device-popover.tsx'),
    'DevicePopover',
  ),
  builder: lazyPage(() => import('#world/builder/builder-panel.tsx'), 'BuilderPanel'),
  createOffice: lazyPage(
    () => import('#world/builder/library/create-office-dialog.tsx'),
    'CreateOfficeDialog',
  ),
  worldLibrary: lazyPage(
    () => import('#world/builder/library/world-library-dialog.tsx'),
    'WorldLibraryDialog',
  ),
  people: lazyPage<'PeopleDialog', OverlayProps['people']>(
    () => import('#world/company/people/people-dialog.tsx'),
    'PeopleDialog',
  ),
  aiAgents: lazyPage(() => import('#world/company/agents/ai-agents-layer.tsx'), 'AiAgentsLayer'),
  aiAgentPlates: lazyPage(
    () => import('#world/company/agents/ai-agent-plates.tsx'),
    'AiAgentPlates',
  ),
  huddleVideos: lazyPage(() => import('#world/page/voice/huddle-videos.tsx'), 'HuddleVideos'),
  messengerDock: lazyPage<'WorldMessengerDock', OverlayProps['messengerDock']>(
    () => import('#world/company/chat/world-messenger-dock.tsx'),
    'WorldMessengerDock',
  ),
  notifications: lazyPage(
    () => import('#world/company/notifications/world-notifications.tsx'),
    'WorldNotifications',
  ),
  notificationForm: lazyPage<'NotificationSettings', OverlayProps['notificationForm']>(
    () => import('#admin/notification-settings.tsx'),
    'NotificationSettings',
  ),
  workTask: lazyPage<'TaskModal', OverlayProps['workTask']>(
    () => import('#work/panel/task-modal.tsx'),
    'TaskModal',
  ),
  projectRoom: lazyPage<'ProjectRoomSheet', OverlayProps['projectRoom']>(
    () => import('#work/projects/room/project-room-sheet.tsx'),
    'ProjectRoomSheet',
  ),
  projectRoomPrompt: lazyPage<'ProjectRoomPrompt', OverlayProps['projectRoomPrompt']>(
    () => import('#work/projects/room/project-room-prompt.tsx'),
    'ProjectRoomPrompt',
  ),
  projectBoard: lazyPage<'ProjectRoomBoard', OverlayProps['projectBoard']>(
    () => import('#work/projects/room/project-room-board.tsx'),
    'ProjectRoomBoard',
  ),
  visitChat: lazyPage<'VisitChat', OverlayProps['visitChat']>(
    () => import('#entry/visits/chat/visit-chat.tsx'),
    'VisitChat',
  ),
  visitChatButton: lazyPage<'VisitChatButton', OverlayProps['visitChatButton']>(
    () => import('#entry/visits/chat/visit-chat-button.tsx'),
    'VisitChatButton',
  ),
  officeVisitor: lazyPage<'OfficeVisitorOverlay', OverlayProps['officeVisitor']>(
    () => import('#entry/visits/world/visitor-overlay.tsx'),
    'OfficeVisitorOverlay',
  ),
  officeHostRequests: lazyPage<'OfficeHostRequests', OverlayProps['officeHostRequests']>(
    () => import('#entry/visits/world/host-requests.tsx'),
    'OfficeHostRequests',
  ),
  enterVr: lazyPage<'XrEnterButton', OverlayProps['enterVr']>(
    () => import('#xr/session/xr-enter-button.tsx'),
    'XrEnterButton',
  ),
  workspaceSheet: lazyPage<'CompanyWorkspaceSheet', OverlayProps['workspaceSheet']>(
    () => import('#world/company/sheet/workspace-sheet.tsx'),
    'CompanyWorkspaceSheet',
  ),
};
