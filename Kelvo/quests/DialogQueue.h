#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"

namespace Kelvo {

// Conversations that wait for their turn to be shown over the game. Those in the box and those at the edge take turns.
class DialogQueue : public IPopupQueue {
 public:
  DialogQueue(List<Text> dlgs, Callback<> onDlgEnded, bool onlyInMain)
      : dlgs_(std::move(dlgs)), onDlgEnded_(std::move(onDlgEnded)), onlyInMain_(onlyInMain) {}
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;

 private:
  List<Text> dlgs_;  // still to come
  Callback<> onDlgEnded_;
  const bool onlyInMain_;  // not over a window
};

}  // namespace Kelvo
