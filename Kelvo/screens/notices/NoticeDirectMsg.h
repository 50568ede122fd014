#pragma once
#include <deque>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}

namespace Kelvo {

// Messages that run across the top of the screen, one after the other. Those of the server go first.
class NoticeDirectMsg : public Component {
 public:
  ENUM(DirectMsgShowSeq, WaitData, ShowMsg, ShowPeriod);
  Live<Rect> scrollArea;
  Live<Label> targetMsg;
  uint32_t scrollTime = 10;  // seconds from one side to the other
  int maxCount = 100;        // of one server notice
  uint32_t repeatTerm = 10;  // seconds between two messages
  FIELDS(scrollArea, targetMsg, scrollTime, maxCount, repeatTerm)
  static void plain(Node& node);

  void setDirectMsgData(const Ref<NoticeInfoScheme>& notice);  // as often as it says, unless it still waits
  void setDirectMsgData(const Text& message);
  void removeDirectMsg(uint64_t noticeId);
  void Close();  // what waits is kept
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
