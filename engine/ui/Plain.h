#pragma once
#include "engine/scene/Node.h"

namespace engine {

// A template that nobody has drawn yet: a class and the path where its file would stand. It is a column with a labelled
// control for each field of the class, lists with one sample cell.
struct PlainTemplate {
  std::string_view path;
  const ComponentClass* type;
};

// Each folder lists its own in one table, which the program adds at its start:
//   addPlainTemplates({{"ui/message.template", &componentClass<MessageWindow>()}, ...});
void addPlainTemplates(std::initializer_list<PlainTemplate> table);

// None for a path in no row. The same path always gives the same node.
Ref<Node> plainTemplate(std::string_view path);

// For `static void plain(Node&)` of a class: another control in its column, with all that belongs to it. What it sets
// of its fields stays; the others get their control after it.
Component& addPlain(Node& column, std::string name, const ComponentClass& type);
template <class T>
T& addPlain(Node& column, std::string name) {
  return static_cast<T&>(addPlain(column, std::move(name), componentClass<T>()));
}

// A scroll view in the column. Gives its content, which wants a layout.
Rect& addPlainScroll(Node& column, std::string name);

}  // namespace engine
