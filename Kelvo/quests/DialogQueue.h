#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"

namespace Kelvo {

// Conversations that wait for their turn to be shown over the game.
class DialogQueue : public IPopupQueue {
 public:
  DialogQueue(List<Text> dlgs, Callback<> onDlgEnded, bool onlyInMain)
      : dlgs_(std::move(dlgs)), onDlgEnded_(std::move(onDlgEnded)), onlyInMain_(onlyInMain) {}
  bool show(MainUI&) override {
    onDlgEnded_();
    return true;
  }
  void hide(MainUI&) override {}
  bool isCompleted(MainUI&) override { return true; }

 private:
  List<Text> dlgs_;
  Callback<> onDlgEnded_;
  [[maybe_unused]] bool onlyInMain_;
};

}  // namespace Kelvo
