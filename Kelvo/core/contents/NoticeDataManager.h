#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}

namespace Kelvo {

class NoticeDirectMsg;

// News from the operators: notices and events to read, and messages that run across the screen.
class NoticeDataManager : public Module<NoticeDataManager>, public IReceiveFilter {
 public:
  ENUM(NoticeDataType, DirectMsg, Notice, Event);
  Live<NoticeDirectMsg> directMsgUI;  // lives below this module, across all scenes

  void reqNoticesList(Callback<> processEnd);                                    // which is told of a failure, too
  List<Ref<NoticeInfoScheme>> getAbleNoticeInfoList(NoticeDataType type) const;  // at this moment
  Ref<NoticeInfoScheme> getNoticeInfo(uint64_t infoId) const { return notices_.get(infoId); }
  bool isNewNoticeEvent(uint64_t infoId) const { return read_.has(infoId); }  // true once the player has READ it
  void setReadNoticeEvent(uint64_t infoId);

  void registerDirectMsg(const Ref<NoticeInfoScheme>& message, bool forcedStart);
  void unregisterDirectMsg(uint64_t noticeId);
  void registerDirectMsgImmediately(const Text& message);
  void showFirstNotice() { showFirstNotice_ = true; }  // the window has opened by itself once
  bool isShowFirstNotice() const { return showFirstNotice_; }

  Routine Init() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  struct Scheduled {
    Ref<NoticeInfoScheme> notice;
    int64_t nextTime = 0;  // in seconds; 0 when it doesn't come again
  };
  void sort();
  void saveRead() const;

  Dict<uint64_t, Ref<NoticeInfoScheme>> notices_ = empty;
  std::vector<Scheduled> scheduled_;  // the next one first
  Set<uint64_t> read_ = empty;
  bool showFirstNotice_ = false;
};

// When a message that repeats is shown next, from `now` on; 0 for never.
int64_t nextShowing(const NoticeInfoScheme& notice, int64_t now);

}  // namespace Kelvo
