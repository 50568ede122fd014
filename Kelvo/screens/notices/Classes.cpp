#include "Kelvo/Classes.h"
#include "Kelvo/screens/notices/NoticeBoard.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/screens/notices/NoticeWindows.h"

namespace Kelvo {

void addNoticeClasses() {
  addComponentClasses({
      window<NoticeEventWindow>(),
      {&componentClass<NoticeBoard>(), "UI/NoticeBoard.template"},
      {&componentClass<NoticeDirectMsg>(), "Ui/Templates/NoticeDirectMsgUI.template"},
      {&componentClass<NoticeWindow>(), "UI/NoticeWindow.template"},
      &componentClass<AnnouncementWindow>(),
      &componentClass<NoticeEventBtn>(),
  });
}

}  // namespace Kelvo
