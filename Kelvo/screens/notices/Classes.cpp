#include "Kelvo/Classes.h"
#include "Kelvo/screens/notices/NoticeBoard.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"

namespace Kelvo {

void addNoticeClasses() {
  addComponentClasses({
      {&componentClass<NoticeBoard>(), "UI/NoticeBoard.template"},
      {&componentClass<NoticeDirectMsg>(), "Ui/Templates/NoticeDirectMsgUI.template"},
  });
}

}  // namespace Kelvo
