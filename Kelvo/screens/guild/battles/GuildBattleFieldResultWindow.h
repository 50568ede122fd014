#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a guild battlefield. It stays open until the player returns to the field.
class GuildBattleFieldResultWindow : public WidgetWindow {
 public:
  Live<Node> victory, defeat;
  Live<Button> Btn_Return;
  FIELDS(base<WidgetWindow>(this), victory, defeat, Btn_Return)
  void plain(Node& node);

  void Set(bool isVictory, Callback<> onReturnToField);  // the callback runs once the player is back in the field
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;

 private:
  Callback<> onReturnToField_;
};

}  // namespace Kelvo
