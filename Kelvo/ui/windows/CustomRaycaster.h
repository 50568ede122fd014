#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Blocks all touches for some seconds: auto lock = LockUI::Lock(5);
class LockUI {
 public:
  struct LockState : Object {
    int LockId = 0;
    float Duration = 0;  // seconds of game time
    bool ShowWaiting = false;
    double end = 0;  // game time when the lock expires
    float remain() const;
    void Dispose();  // releases the lock early
  };
  static Ref<LockState> Lock(float duration, bool showWaiting = false);
};

// Finds the graphics under a touch, or none while a LockUI is active. Graphics of nested canvases with a ChildCanvas
// come first, regardless of the drawing order.
class CustomRaycaster : public Raycaster {
 public:
  bool ignoreReversedGraphics = true;  // ignores graphics that are seen from behind
  FIELDS(ignoreReversedGraphics)

  static void addLockState(Ref<LockUI::LockState> state);  // null locks for 5 seconds
  static void removeLockState(const Ref<LockUI::LockState>& state);
  static bool IsLocked();

  void addChildCanvas(Canvas& canvas) { childCanvases_.add(canvas); }
  void removeChildCanvas(Canvas& canvas) { childCanvases_.remove(canvas); }

  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;

 private:
  List<Live<Canvas>> childCanvases_ = empty;
};

// Makes the graphics of a nested canvas touchable.
class ChildCanvas : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  Live<CustomRaycaster> raycaster_;
};

}  // namespace Kelvo
