#pragma once
#include <initializer_list>

#include "engine/scene/Node.h"

namespace engine {

class ScrollView;

// Returns the plain template of a screen that has no drawn one yet: a column with a labelled control for each field of
// its class, and one sample cell for each list. addComponentClasses() registers the class for the path.
//
// Returns null if no class is registered for the path, and the same node for each call with the same path.
Ref<Node> plainTemplate(std::string_view path);

// For use in the `static void plain(Node&)` of a class: adds a complete control to its column. Fields that plain() sets
// are kept; the other fields get their controls afterwards.
Component& addPlain(Node& column, std::string name, const ComponentClass& type);
template <class T>
T& addPlain(Node& column, std::string name) {
  return static_cast<T&>(addPlain(column, std::move(name), componentClass<T>()));
}

// For use in plain(): leaves these fields null, without controls.
void skipPlainFields(Node& column, std::initializer_list<std::string_view> fields);

// Adds a scroll view to the column and returns its content, which needs a layout.
Rect& addPlainScroll(Node& column, std::string name);

// Wraps a node in a scroll view at the same position in the column, for lists that are themselves the content.
ScrollView& wrapInScrollView(Node& content);

}  // namespace engine
