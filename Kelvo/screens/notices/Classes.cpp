/*
 * Registers the notice classes in four groups: windows, screens under a common folder, one screen
 * at an exact path, and components without a path.
 */
#include "Kelvo/Classes.h"
#include "Kelvo/screens/notices/NoticeBoard.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/screens/notices/NoticeWindows.h"

namespace Kelvo {

void addNoticeClasses() {
  addWindows<NoticeEventWindow>();
  addScreens<NoticeBoard, NoticeWindow>("ui/");
  addScreenAt<NoticeDirectMsg>("Ui/Templates/NoticeDirectMsgUI");
  addComponents<AnnouncementWindow, NoticeEventBtn>();
}

}  // namespace Kelvo
