/*
 * Borrows an object from the template pool unless one is already held, and fits it to the holder's
 * size a frame later if the holder is active.
 */
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"

#include "engine/ui/Rect.h"
#include "Kelvo/assets/UITemplatePool.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(UIPoolingObjectHolder)

void UIPoolingObjectHolder::pool() {
  if (!obj_ && pooledTemplate) {
    auto pool = UITemplatePool::Instance;
    if (!pool || !pool->isPoolObject(*pooledTemplate)) {
      Logger::error(pooledTemplate->name + " is not pooled object!");
    } else if ((obj_ = pool->getPoolObject(*pooledTemplate, node()))) {
      obj_->setPos({});
      obj_->setScale(Vector3::one);
      // Forgets the object once it is collected, so the next pool() borrows again. The comparison
      // protects an object borrowed in the meantime.
      if (auto pooled = obj_->get<UITemplatePool::UIPooledObject>())
        pooled->onCollected = [self = Live(*this)](Node& collected) {
          if (self && self->obj_ == collected) self->obj_ = nullptr;
        };
      onPoolObjectChanged_.raise();
    }
  }
  if (isActiveAndEnabled()) start(fitLater());
}

Routine UIPoolingObjectHolder::fitLater() {
  co_await nextFrame();
  fitSize();
}

void UIPoolingObjectHolder::fitSize() {
  if (fitsize && obj_) Rect::of(*obj_).setSize(Rect::of(node()).size());
}

}  // namespace Kelvo
