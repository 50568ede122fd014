#pragma once
#include <deque>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}

namespace Kelvo {

// Messages that scroll across the top of the screen, one after another. Notices of the server take precedence.
class NoticeDirectMsg : public Component {
 public:
  ENUM(DirectMsgShowSeq, WaitData, ShowMsg, ShowPeriod);
  Live<Rect> scrollArea;
  Live<Label> targetMsg;
  uint32_t scrollTime = 10;  // seconds to cross the scroll area
  int maxCount = 100;        // maximum repetitions of a notice
  uint32_t repeatTerm = 10;  // seconds between two messages
  FIELDS(scrollArea, targetMsg, scrollTime, maxCount, repeatTerm)
  void plain(Node& node);

  // Repeated as often as the notice says; ignored while it is still queued.
  void setDirectMsgData(const Ref<NoticeInfoScheme>& notice);
  void setDirectMsgData(const Text& message);
  void removeDirectMsg(uint64_t noticeId);
  void Close();  // keeps queued messages
  void clear();
  void onFrame() override;

 private:
  struct DirectMsgUnit {
    uint64_t uid;
    Text directMsg;
    bool noticeMsg;
  };
  void begin();
  bool startDirectMsg();
  void show(bool shown);

  std::deque<DirectMsgUnit> outputList_;
  DirectMsgShowSeq curShowSeq_ = DirectMsgShowSeq::WaitData;
  uint64_t shownId_ = 0;
  float scrollSpd_ = 0, remainDistance_ = 0, repeatRemainTime_ = 0;
};

}  // namespace Kelvo
