#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TestFinger.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

// Fixture with a canvas of 1280 x 720 that receives touches.
struct UiTest : KelvoTest {
  UiTest() {
    canvas.node().add<CustomRaycaster>();
    frame(fingerFrame);
  }
  // Adds a visible button at the centre of its parent.
  static Button& addButton(const char* name, Node& parent, const Vector2& size = {200, 100}) {
    auto& node = create(name, &parent);
    node.add<Graphic>().rect().setSize(size);
    return node.add<Button>();
  }
  // Adds a copy of the plain template of T.
  template <class T>
  static T& addPlainCopy(Node& parent) {
    auto top = make<Node>("");
    auto& original = addPlain<T>(*top, std::string(typeName<T>()));
    auto& made = copy(original.node(), &parent);
    made.name = original.node().name;
    return *made.template get<T>();
  }
  EventSystem& events = create("events").add<EventSystem>();
  Canvas& canvas = create("canvas").add<Canvas>();
};

}  // namespace Kelvo
