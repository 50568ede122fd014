#include "engine/Classes.h"

#include "engine/assets/Archive.h"
#include "engine/play/Classes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Camera.h"

namespace engine {

void addEngineClasses() {
  addPlayClasses();
  for (auto* extension : {".ttf", ".otf", ".ttc"}) assetLoaders().set(extension, loadFontFile);
  assetLoaders().set(".scene", loadTemplateFile);
  assetLoaders().set(".template", loadTemplateFile);
  addComponentClasses({
      &componentClass<Button>(),
      &componentClass<Camera>(),
      &componentClass<Canvas>(),
      &componentClass<CanvasGroup>(),
      &componentClass<CanvasRaycaster>(),
      &componentClass<Dropdown>(),
      &componentClass<EventSystem>(),
      &componentClass<FitContent>(),
      &componentClass<Graphic>(),
      &componentClass<GridLayout>(),
      &componentClass<Image>(),
      &componentClass<Joystick>(),
      &componentClass<Label>(),
      &componentClass<LayoutSize>(),
      &componentClass<LineLayout>(),
      &componentClass<Mask>(),
      &componentClass<PlainLabel>(),
      &componentClass<Rect>(),
      &componentClass<ScrollView>(),
      &componentClass<Slider>(),
      &componentClass<TextInput>(),
      &componentClass<Toggle>(),
      &componentClass<ToggleGroup>(),
  });
}

}  // namespace engine
