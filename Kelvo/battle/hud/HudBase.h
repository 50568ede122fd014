#pragma once
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Base of HUD elements that float above an object of the type T.
template <class T>
class HudBase : public UIFollowTargetHandlerBase, public LocalStringMgr::IInvalidate {
 public:
  Live<T> proxy;

  virtual void init(T& owner) {
    setShouldShow(true);
    proxy = owner;
    node().name = format("[{0}]{1}", typeName<T>(), owner.getName());
    LocalStringMgr::RegisterInvalidator(*this);
  }
  virtual void destroy() {
    LocalStringMgr::UnregisterInvalidator(*this);
    engine::destroy(node());
  }
  // Also true while hidden, so that a change of the language updates its texts.
  bool isActive() const override { return isAlive(); }
  void Invalidate() override {}  // updates the texts; also called when the language changes
};

}  // namespace Kelvo
