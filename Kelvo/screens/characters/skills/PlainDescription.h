#pragma once
#include <initializer_list>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The plain form of what is said about a skill or a mastery: icon and name above, the price and the buttons below, and
// between them the text with room for more.
struct PlainDescription {
  static constexpr float icon = 52;  // its side
  static constexpr float room = 64;  // the height of `more`

  PlainDescription(Node& node);
  Node* icons;  // where the icon stands
  Node* more;
  Live<Label> name, level, desc, gold, points;
  Live<Button> levelUp, next;

  // What the next level brings can't be bought from there; it is closed instead.
  static void makeNext(Node& description, std::initializer_list<Live<Node>> buttons);
};

}  // namespace Kelvo
