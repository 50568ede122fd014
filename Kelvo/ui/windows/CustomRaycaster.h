#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps all fingers off the screen for a while: auto lock = LockUI::Lock(5);
class LockUI {
 public:
  struct LockState : Object {
    int LockId = 0;
    float Duration = 0;  // of game time
    bool ShowWaiting = false;
    double end = 0;  // by the clock of the game
    float remain() const;
    void Dispose();  // before its time is up
  };
  static Ref<LockState> Lock(float duration, bool showWaiting = false);
};

// Finds the graphics under a finger, unless somebody holds a lock. Those of the nested canvases that have a ChildCanvas
// come before its own, whatever is drawn on top.
class CustomRaycaster : public Raycaster {
 public:
  bool ignoreReversedGraphics = true;  // what shows its back
  FIELDS(ignoreReversedGraphics)

  static void addLockState(Ref<LockUI::LockState> state);  // none locks for 5 seconds
  static void removeLockState(const Ref<LockUI::LockState>& state);
  static bool IsLocked();

  void addChildCanvas(Canvas& canvas) { childCanvases_.add(canvas); }
  void removeChildCanvas(Canvas& canvas) { childCanvases_.remove(canvas); }

  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;

  static void StaticInit() { lockedStates_.clear(); }

 private:
  static inline List<Ref<LockUI::LockState>> lockedStates_ = empty;
  List<Live<Canvas>> childCanvases_ = empty;
};

// On a nested canvas whose graphics fingers shall find.
class ChildCanvas : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  Live<CustomRaycaster> raycaster_;
};

}  // namespace Kelvo
