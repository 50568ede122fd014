#include "engine/Classes.h"

#include "engine/assets/Archive.h"
#include "engine/play/Classes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Camera.h"

namespace engine {

void addEngineClasses() {
  addPlayClasses();
  assetLoaders().set(".scene", loadTemplateFile);
  assetLoaders().set(".template", loadTemplateFile);
  addComponentClasses({
      &componentClass<Camera>(),
      &componentClass<Canvas>(),
      &componentClass<CanvasGroup>(),
      &componentClass<Graphic>(),
      &componentClass<FitContent>(),
      &componentClass<GridLayout>(),
      &componentClass<LayoutSize>(),
      &componentClass<LineLayout>(),
      &componentClass<Mask>(),
      &componentClass<Rect>(),
      &componentClass<ScrollView>(),
  });
}

}  // namespace engine
