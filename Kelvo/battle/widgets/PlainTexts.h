#pragma once
#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"

namespace Kelvo::PlainParts {

// The label shows a text of the game, perhaps with places for values.
inline LabelLocalFormat& localize(Label& label, const Text& category, const Text& key) {
  auto& text = label.node().add<LabelLocalFormat>();
  text.category = category;
  text.stringkey = key;
  return text;
}

}  // namespace Kelvo::PlainParts
