#pragma once
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Base of plates and marks that float above a T.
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
  bool isActive() const override { return isAlive(); }  // one that is hidden now is told of a new language, too
  void Invalidate() override {}                         // its texts, also in another language
};

}  // namespace Kelvo
