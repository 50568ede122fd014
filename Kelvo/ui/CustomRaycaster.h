#pragma once
#include "engine/ui/Pointer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps all fingers off the screen for a while: auto lock = LockUI::Lock(5);
class LockUI {
 public:
  struct LockState : Object {
    int LockId = 0;
    float Duration = 0;
    bool ShowWaiting = false;
    float remain = 0;
    void Dispose();  // before its time is up
  };
  static Ref<LockState> Lock(float duration, bool showWaiting = false);
};

// Finds the graphics under a finger, unless somebody holds a lock.
class CustomRaycaster : public Raycaster {
 public:
  static void addLockState(Ref<LockUI::LockState> state);
  static void removeLockState(const Ref<LockUI::LockState>& state);
  static bool IsLocked();

  void raycast(const PointerEvent& event, std::vector<Hit>& hits) override;
};

}  // namespace Kelvo
