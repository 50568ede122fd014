#pragma once
#include "Kelvo/ui/PopUpBase.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Names the field that the hero enters.
class EnterFieldPopUp : public PopUpBase {
 public:
  void Show(const Text& fieldId);
  void ShowDungeonAreaEnter(int area);
  void ShowDungeonAreaClear(int area);
};

// Counts down at a gate; whatever the hero does ends it.
class WarpFieldPopUp : public PopUpBase {
 public:
  void Show(const Text& fieldId, const Text& portalId, bool isLocalWarp, bool immediately);
};

class FieldBossRewardPopUp : public PopUpBase {
 public:
  void Show(Ref<RewardInfo> reward);
};

}  // namespace Kelvo
