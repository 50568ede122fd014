#pragma once
#include <initializer_list>

#include "engine/scene/Node.h"

namespace engine {

class ScrollView;

// The template of a screen that nobody has drawn yet: a column with a labelled control for each field of its class,
// lists with one sample cell. `addComponentClasses` knows which class belongs to a path.
//
// None for a path in no row. The same path always gives the same node.
Ref<Node> plainTemplate(std::string_view path);

// For `static void plain(Node&)` of a class: another control in its column, with all that belongs to it. What it sets
// of its fields stays; the others get their control after it.
Component& addPlain(Node& column, std::string name, const ComponentClass& type);
template <class T>
T& addPlain(Node& column, std::string name) {
  return static_cast<T&>(addPlain(column, std::move(name), componentClass<T>()));
}

// The same for fields that stay none.
void leaveOutPlain(Node& column, std::initializer_list<std::string_view> fields);

// A scroll view in the column. Gives its content, which wants a layout.
Rect& addPlainScroll(Node& column, std::string name);

// Puts a node into a scroll view of its own that takes its place in the column; for lists that are their own content.
ScrollView& scrollPlain(Node& content);

}  // namespace engine
