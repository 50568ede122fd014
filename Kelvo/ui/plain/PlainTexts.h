#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"

namespace Kelvo::PlainParts {

// Makes the label show a localized text, which may have placeholders.
inline LabelLocalFormat& localize(Label& label, const Text& category, const Text& key) {
  auto& text = label.node().add<LabelLocalFormat>();
  text.category = category;
  text.stringkey = key;
  return text;
}

// Adds a line with a localized text to the column. The key is also the name of its node.
inline Label& addLocalizedText(Node& column, const Text& category, const char* key, float textSize = look.normal) {
  auto& label = addPlain<Label>(column, key);
  label.setSize(textSize);
  localize(label, category, key);
  return label;
}

// The same in large letters, on a line of its own.
inline Label& addHeadline(Node& column, const Text& category, const char* key) {
  auto& label = addLocalizedText(column, category, key, look.large);
  label.node().add<LayoutSize>().setPreferred({look.column, -1});
  return label;
}

// Adds a caption to the left of a value.
inline void addCaption(Label& value, const Text& category, const Text& key) {
  value.side = TextSide::Right;
  auto& caption = addText(value.node(), "caption", {}, {}, value.size());
  caption.rect().fill();
  caption.side = TextSide::Left;
  caption.colour = look.faint;
  localize(caption, category, key);
}

}  // namespace Kelvo::PlainParts
