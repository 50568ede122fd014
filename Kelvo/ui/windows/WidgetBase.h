#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Base class of UI parts that redraw after a change of their state, before onFrame(). A destroyed one ignores calls of
// Invalidate(), so replies needn't check for that.
class WidgetBase : public Component {
 public:
  virtual bool isActive() const;  // whether its own node is active, regardless of parents
  virtual void DoInvalidate() {}  // redraws from the current state
  virtual void Invalidate();      // redraws in the next frame
  virtual void Show(bool show);
  virtual bool Close();                         // returns whether it is hidden now
  virtual void OnCloseWindowBtn() { Close(); }  // called by its CloseWindowBtn

  void InvalidateNow();
  void InvalidateAt(uint32_t seconds);  // redraws at this time, in Unix seconds
  void InvalidateAtTick(int64_t tick);  // the earliest requested tick counts

  template <class T>
  Live<T> getParent() const {
    return node().getAbove<T>();
  }

  void runFrame() final;
  static bool isRedrawing() { return isRedrawing_; }  // whether any widget is redrawing now

 private:
  bool redrawIfAsked();  // does nothing until a character is signed in
  void redraw();
  static inline bool& isRedrawing_ = resetAtStart(false);
  bool invalidated_ = false;
  int64_t invalidateTick_ = 0;  // 0 if no redraw is scheduled
};

}  // namespace Kelvo
