#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What the operators tell the players.
class NoticeDataManager : public Module<NoticeDataManager> {
 public:
  ENUM(NoticeDataType, DirectMsg, Notice, Event);
  virtual void reqNoticesList(Callback<> processEnd) = 0;
  virtual List<Ref<NoticeInfoScheme>> getAbleNoticeInfoList(NoticeDataType type) = 0;
  virtual Ref<NoticeInfoScheme> getNoticeInfo(uint64_t infoId) = 0;
  virtual bool isNewNoticeEvent(uint64_t infoId) = 0;  // whether the player has read it
  virtual void setReadNoticeEvent(uint64_t infoId) = 0;
  virtual void registerDirectMsgImmediately(const Text& message) = 0;  // runs across the screen
  virtual void unregisterDirectMsg(uint64_t noticeId) = 0;
  virtual void showFirstNotice() = 0;
  virtual bool isShowFirstNotice() = 0;
};

}  // namespace Kelvo
