#pragma once
#include "engine/ui/Pointer.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Press on a button: the checks first, then the actions. GUIHelper wires it.
class ButtonHandler : public Component, public DownHandler, public ExitHandler {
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
  // Whether a pressed or refused button gets darker. Colours that others give it meanwhile are taken over at the next
  // press, check or RefreshGraphics.
  void SetAutoRefreshGraphics(bool on) { isAutoRefreshGraphics_ = on; }
  void RefreshGraphics();
  void onClick();

  void onPointerDown(PointerEvent&) override { setPressed(true); }
  void onPointerExit(PointerEvent&) override { setPressed(false); }

 private:
  struct Shade {
    Colour original, shown;
  };
  void darken(const Node& node, float factor);
  List<Ref<IChecker>> checkers_ = empty;
  Dict<Live<Graphic>, Shade> shades_ = empty;
  bool pressed_ = false, isAutoRefreshGraphics_ = true;
};

}  // namespace Kelvo
