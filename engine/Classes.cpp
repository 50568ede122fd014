#include "engine/Classes.h"

#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"

namespace engine {

void addEngineClasses() {
  addComponentClasses({
      &componentClass<Camera>(),
      &componentClass<Canvas>(),
      &componentClass<CanvasGroup>(),
      &componentClass<Graphic>(),
      &componentClass<Mask>(),
      &componentClass<Rect>(),
  });
}

}  // namespace engine
