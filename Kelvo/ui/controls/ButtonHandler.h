#pragma once
#include "engine/ui/Pointer.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Handles clicks on a button: runs the checkers, then the actions. Use it through GUIHelper.
class ButtonHandler : public Component, public DownHandler, public ExitHandler {
 public:
  // Decides whether a click is allowed, and tells the player if it isn't. See ButtonChecker.h.
  struct IChecker : Object {
    virtual bool Check() = 0;
    virtual void OnFailed() = 0;
  };

  static inline Event<Node&, bool> OnButtonClick;  // raised for each click; true if a checker refused it

  Event<> actions;
  Event<Node&> actions2;  // receives the button's node

  bool interactable() const;
  void setEnable();
  void setDisable(List<Ref<IChecker>> checkers);
  void setPressed(bool pressed);
  // Sets whether the button is darkened while it is pressed or disabled. If other code changes the colours meanwhile,
  // the next refresh treats those as the original ones.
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
