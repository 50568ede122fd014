#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"

namespace Kelvo {

// Conversations that wait until they can be shown on the main screen. Those in the box and those at the edge are played
// one after another.
class DialogQueue : public IPopupQueue {
 public:
  DialogQueue(List<Text> dlgs, Callback<> onDlgEnded, bool onlyInMain)
      : dlgs_(std::move(dlgs)), onDlgEnded_(std::move(onDlgEnded)), onlyInMain_(onlyInMain) {}
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;
  void cancel();  // plays no further conversations, and doesn't call onDlgEnded

 private:
  List<Text> dlgs_;  // not played yet
  Callback<> onDlgEnded_;
  const bool onlyInMain_;  // if true, waits until no window is open
};

}  // namespace Kelvo
