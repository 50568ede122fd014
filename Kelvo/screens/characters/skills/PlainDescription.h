#pragma once
#include <initializer_list>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plain template for the details of a skill or a mastery: icon and name at the top, the text and space for more content
// in the middle, price and buttons at the bottom.
struct PlainDescription {
  static constexpr float iconSide = 52;
  static constexpr float moreHeight = 64;  // height of `more`

  PlainDescription(Node& node);
  Node* iconParent;
  Node* more;
  Live<Label> name, level, desc, gold, points;
  Live<Button> levelUp, next;

  // Turns the description into that of the next level: replaces `buttons` by one that closes it.
  static void makeNext(Node& description, std::initializer_list<Live<Node>> buttons);
};

}  // namespace Kelvo
