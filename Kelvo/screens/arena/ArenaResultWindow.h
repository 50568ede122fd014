#pragma once
#include "Kelvo/ui/text/UpdownText.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a duel. It stays open until the player returns to the field, where `onReturn` is called.
class ArenaResultWindow : public WidgetWindow {
 public:
  Live<Node> win, lose, draw;
  Live<Button> Btn_Return;
  Live<Label> gained;
  Live<UpdownText> tmp_rating;
  FIELDS(base<WidgetWindow>(this), win, lose, draw, Btn_Return, gained, tmp_rating)
  void plain(Node& node);

  void Set(ArenaResult arenaResult, int ratingBefore, int ratingAfter, Callback<> onReturn);
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;

 private:
  Callback<> onReturnToField_;
};

}  // namespace Kelvo
