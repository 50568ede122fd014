#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A placeholder that is filled with an object from the UITemplatePool.
class UIPoolingObjectHolder : public Component {
 public:
  Asset<Node> pooledTemplate;
  bool fitsize = false;  // resizes the object to the placeholder
  FIELDS(pooledTemplate, fitsize)

  Live<Node> getObject() const { return obj_; }
  template <class T>
  Live<T> getComponent() const {
    return obj_ ? obj_->get<T>() : nullptr;
  }
  // Takes an object from the pool if there is none yet, and calls back now and whenever the object is replaced. Only
  // the last owner is called.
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
