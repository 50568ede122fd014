#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}

namespace Kelvo {

class NoticeDirectMsg;

// Messages from the operators: notices and events to read, and texts that scroll across the screen.
class NoticeDataManager : public Module<NoticeDataManager>, public IReceiveFilter {
 public:
  ENUM(NoticeDataType, DirectMsg, Notice, Event);
  Live<NoticeDirectMsg> directMsgUI;  // child of this module's node, kept across scenes

  void reqNoticesList(Callback<> processEnd);                                    // also calls processEnd after an error
  List<Ref<NoticeInfoScheme>> getAbleNoticeInfoList(NoticeDataType type) const;  // notices that are currently valid
  Ref<NoticeInfoScheme> getNoticeInfo(uint64_t infoId) const { return notices_.get(infoId); }
  // Despite the name, true if the player has already READ it.
  bool isNewNoticeEvent(uint64_t infoId) const { return read_.has(infoId); }
  void setReadNoticeEvent(uint64_t infoId);

  void registerDirectMsg(const Ref<NoticeInfoScheme>& message, bool forcedStart);
  void unregisterDirectMsg(uint64_t noticeId);
  void registerDirectMsgImmediately(const Text& message);
  void showFirstNotice() { showFirstNotice_ = true; }  // remembers that the window has opened automatically
  bool isShowFirstNotice() const { return showFirstNotice_; }

  Routine Init() override;
  void OnLogOut() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  struct Scheduled {
    Ref<NoticeInfoScheme> notice;
    int64_t nextTime = 0;  // in seconds; 0 if it isn't shown again
  };
  void sort();
  void saveRead() const;

  Dict<uint64_t, Ref<NoticeInfoScheme>> notices_ = empty;
  std::vector<Scheduled> scheduled_;  // next one first
  Set<uint64_t> read_ = empty;
  bool showFirstNotice_ = false;
};

// Returns when a repeated message is shown next, at or after `now`, or 0 if never.
int64_t nextShowing(const NoticeInfoScheme& notice, int64_t now);

}  // namespace Kelvo
