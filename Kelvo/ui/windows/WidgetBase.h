#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Anything on the screen that draws itself anew when its state has changed, before its onFrame.
class WidgetBase : public Component {
 public:
  virtual bool isActive() const;  // the node's own switch
  virtual void DoInvalidate() {}  // redraws from the current state
  virtual void Invalidate();      // redraws in the next frame
  virtual void Show(bool show);
  virtual bool Close();                         // whether it is hidden now
  virtual void OnCloseWindowBtn() { Close(); }  // what its own close button does

  void InvalidateNow();
  void InvalidateAt(uint32_t seconds);  // of the game clock
  void InvalidateAtTick(int64_t tick);  // the earliest one asked for counts

  template <class T>
  Live<T> getParent() const {
    return node().getAbove<T>();
  }

  void runFrame() final;

 private:
  bool redrawIfAsked();  // nothing is drawn before a character is signed in
  void redraw();
  bool invalidated_ = false;
  int64_t invalidateTick_ = 0;  // 0 for none
};

}  // namespace Kelvo
