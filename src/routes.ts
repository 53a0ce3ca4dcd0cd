import { pageTable, type PageModule, type PageWindow, type Routes } from '@/runtime/page-table'

/** The file tree is the route table: `src/pages/login/login.vue` is opened as `/pages/login/login`. */
const files = import.meta.glob<PageModule>(['./pages/**/*.vue', '!./pages/subpages/**', '!./pages/**/components/**'])

const popup: PageWindow = { overlay: 200, noSwipe: true }

/** Only the windows that differ from an ordinary page. */
const windows: Record<string, PageWindow> = {
  '/pages/login/login': { asksNothing: true },
  '/pages/common/app-update/app-update': popup,
  '/pages/common/app-update/app-update-modal': popup,
  '/pages/common/approval-flow/approval-flow': popup,
  '/pages/common/video-browse/video-browse': popup,
  '/pages/common/watermark-camera-preview/watermark-camera-preview': popup,
  '/pages/common/popup/BottomSheet': popup,
  '/pages/subpages/personwork-manager/inspection-grid-info-popup/inspection-grid-info-popup': popup,
  '/pages/subpages/personwork-manager/range-time/range-time': popup,
  '/pages/subpages/personwork-manager/killing-manager/picker-date': { overlay: 50, noSwipe: true },
  '/pages/subpages/car-manager/car-work-control-point-info/car-work-control-point-info': popup,
  '/pages/subpages/car-manager/clean-manager/bind-info-popup': popup,
  '/pages/subpages/car-manager/car-scheduling-plan/one-line-popup': popup,
  '/pages/subpages/board/engine-work-a-picture/engine-work-car-info': popup,
  '/pages/subpages/board/engine-work-a-picture/engine-work-sy-info': popup,
  '/pages/subpages/board/personal-work-a-picture/board-person-work-alarm': popup,
  '/pages/subpages/board/personal-work-a-picture/board-person-work-event': popup,
  '/pages/subpages/board/personal-work-a-picture/board-person-work-car': popup,
  '/pages/subpages/board/personal-work-a-picture/board-person-work-user': popup,
  '/pages/subpages/board/personal-work-board/personal-work-inspection-detail': popup,
  '/pages/subpages/board/asset-manager-board/board-asset-info/board-asset-info': popup,
  '/pages/subpages/sanitation-env/sanitation-env/shipping-frequency': popup,
  '/pages/subpages/sanitation-env/sanitation-env/area-tree': popup,
  '/pages/subpages/sanitation-env/sanitation-env/sanitation-env-map-callout': popup,
  '/pages/subpages/mobile-station/equiptment-map/equiptment-map-point-detail': popup,
  '/pages/common/watermark-camera/watermark-camera': { background: '#000' },
  '/pages/common/common-web-view/common-web-view': { noSwipe: true },
  '/pages/subpages/car-manager/car-control-video/car-control-video': { noSwipe: true },
  '/pages/subpages/course-manager/test/in-test': { noSwipe: true },
}

const tab = (path: string, text: string, picture: string) => ({
  path,
  text,
  icon: `/static/images/tabbar/${picture}_normal.png`,
  selectedIcon: `/static/images/tabbar/${picture}_selected.png`,
})

export const routes: Routes = {
  pages: pageTable(files),
  // Hundreds of pages, of which nobody needs one before signing in.
  more: async () => (await import('./subpages')).subpages,
  windows,
  tabs: [
    tab('/pages/home/home', '首页', 'home'),
    tab('/pages/workbench/workbench', '工作台', 'workbench'),
    tab('/pages/board/board', '看板', 'board'),
    tab('/pages/profile/profile', '我的', 'user'),
  ],
}
