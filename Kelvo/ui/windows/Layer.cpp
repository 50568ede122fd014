#include "Kelvo/ui/windows/Layer.h"

#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"

namespace Kelvo {

void Layer::onEnable() { shown_.add(*this); }
void Layer::onDisable() {
  shown_.removeIf([&](auto& one) { return !one || one == *this; });
}

// Returns false for a layer that is active but hidden behind another one by a CanvasGroup; see Modal.
static bool isSeen(const Layer& layer) {
  for (Live<Node> node = layer.node(); node; node = node->parent())
    if (auto group = node->get<CanvasGroup>(); group && !group->input) return false;
  return true;
}

bool Layer::closeTop() {
  for (int i = shown_.size(); i-- > 0;) {
    auto layer = shown_[i];
    if (!layer || !isSeen(*layer)) continue;
    bool isOurs = !layer->onBack_.isEmpty();
    layer->onBack_.raise();
    return isOurs;
  }
  return false;
}

}  // namespace Kelvo
