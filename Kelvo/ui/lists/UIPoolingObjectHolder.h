#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A place that a copy from the pool fills.
class UIPoolingObjectHolder : public Component {
 public:
  Asset<Node> pooledTemplate;
  bool fitsize = false;  // it takes the size of the place
  FIELDS(pooledTemplate, fitsize)

  Live<Node> getObject() const { return obj_; }
  template <class T>
  Live<T> getComponent() const {
    return obj_ ? obj_->get<T>() : nullptr;
  }
  // Makes sure that there is one, and tells the owner now and whenever there is another; the last owner counts.
  template <class X, class F>
  void manuallyPooling(X& owner, F onPoolObjectChanged) {
    onPoolObjectChanged_.clear();
    onPoolObjectChanged_.add(owner, onPoolObjectChanged);
    obj_ ? onPoolObjectChanged_.raise() : pool();
  }
  void fitSize();

  void onEnable() override { pool(); }

 private:
  void pool();
  Routine fitLater();
  Live<Node> obj_;
  Event<> onPoolObjectChanged_;
};

}  // namespace Kelvo
