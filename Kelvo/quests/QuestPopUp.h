#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace engine {
class Button;
}  // namespace engine
namespace KelvoBattleLib {
struct QuestInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Offers a quest, or gives its reward.
class QuestPopUp : public PopUpBase {
 public:
  ENUM(PopUpType, ReceiveReward, DailyQuestAccept, DailyQuestDrop);
  Live<Button> Btn_Close, Btn_Accept, Btn_Drop, Btn_Reject, Btn_Receive;
  PopUpType popupType() const { return {}; }
  void Show(const Ref<QuestInfo>& /*quest*/, PopUpType /*popupType*/) {}
  void UpdateAll() {}  // in each frame
};

// A banner for the task that begins.
class QuestTaskStartPopUp : public PopUpBase {
 public:
  void Show(const Ref<QuestInfo>& /*quest*/) {}
};

class QuestChapterCompletePopUp : public PopUpBase {
 public:
  void Show(int /*chapter*/) {}
};

}  // namespace Kelvo
