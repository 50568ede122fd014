#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// What a press on a button does: the checks first, then the actions. GUIHelper wires it.
class ButtonHandler : public Component {
 public:
  // Whether a press counts, and what the player is told when it doesn't; see ButtonChecker.h.
  struct IChecker : Object {
    virtual bool Check() = 0;
    virtual void OnFailed() = 0;
  };

  static inline Event<Node&, bool> OnButtonClick;  // every press, and whether a check refused it

  Event<> actions;
  Event<Node&> actions2;  // with the button's node

  bool interactable() const;
  void setEnable();
  void setDisable(List<Ref<IChecker>> checkers);
  void setPressed(bool pressed);
  void SetAutoRefreshGraphics(bool on);
  void RefreshGraphics();
  void onClick();
};

// Offers the shop to who lacks something. True when they took care of the refusal.
namespace GoToShop {
bool Crystal();
bool Gold();
bool Topaz();
bool Package();
}  // namespace GoToShop

}  // namespace Kelvo
