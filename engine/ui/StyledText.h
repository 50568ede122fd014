#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/view/Colour.h"

namespace engine {

class SpriteAtlas;

struct TextStyle {
  float size = 0;
  std::optional<Colour> colour;  // in place of the label's
  bool underlined = false;
  int link = -1;    // among the links of the text
  int sprite = -1;  // of the label's sheet, in place of a letter
};

struct TextLink {
  Text id, text;
};

// Text without its tags, and the style and links of its letters.
struct StyledText {
  struct Run {
    int end;  // in bytes; it starts where the one before ends
    TextStyle style;
  };
  std::string text;
  std::vector<Run> runs;
  std::vector<TextLink> links;
};

// Reads the tags of a text:
//   <color=#rrggbb> <color=#rrggbbaa> <color=yellow>   <size=18> <size=50%>   <u>   <link=id>   </...>
//   <sprite=2> <sprite=name>
// What is no such tag is shown as it stands; a closing tag without an opening one is left out.
StyledText readTags(std::string_view text, float size, const SpriteAtlas* sprites);

}  // namespace engine
