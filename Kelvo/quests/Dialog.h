#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Label;
}  // namespace engine

namespace Kelvo {

// Shows a conversation step by step. The main screen has one for the player to tap, and a small one.
class Dialog : public WidgetBase {
 public:
  bool isPlaying() const { return false; }
  void Play(const List<Text>& /*names*/, Callback<> onDlgEnded, bool /*enableClick*/) { onDlgEnded(); }
  void PlayByTimeline(const Text& /*name*/, bool /*useTextScroll*/, bool /*showBg*/, Callback<> /*onDlgEnded*/) {}
  bool OnTimelineUpdated(float /*seconds*/) { return false; }
  void Stop(bool /*sendEndEvent*/, bool /*closeNow*/) {}
  void ClearAndStop() {}
  void setTextExtra(const Text& /*text*/) {}
};

}  // namespace Kelvo
