#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace engine {
class Button;
class GridLayout;
}  // namespace engine
namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Shows what the player has won, for a few seconds.
class RewardPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<GridLayout> grid;
  Live<Button> Btn_Close;
  FIELDS(closeDelay, grid, Btn_Close)
  void Show(const Ref<RewardInfo>& /*reward*/) {}
};

}  // namespace Kelvo
