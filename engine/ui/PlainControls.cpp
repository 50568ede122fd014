#include "engine/ui/PlainControls.h"

#include "engine/ui/Canvas.h"

namespace engine {

namespace {

struct Look {
  const ComponentClass* type;
  void (*add)(Node&, Component&);
};
const Look looks[] = {
    {&componentClass<Rect>(), nullptr},        {&componentClass<Canvas>(), nullptr},
    {&componentClass<CanvasGroup>(), nullptr}, {&componentClass<Mask>(), nullptr},
    {&componentClass<Graphic>(), nullptr},
};

}  // namespace

bool addPlainLook(Node& node, Component* component) {
  if (!component) {
    auto& rect = Rect::of(node);
    rect.setSize({320, 44});
    return true;
  }
  for (auto& look : looks) {
    if (look.type != &component->type()) continue;
    if (look.add) look.add(node, *component);
    return true;
  }
  return false;
}

}  // namespace engine
