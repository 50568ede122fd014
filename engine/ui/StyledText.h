#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/view/Colour.h"

namespace engine {

class SpriteAtlas;

struct TextStyle {
  float size = 0;
  std::optional<Colour> colour;  // replaces the label's colour
  bool underlined = false;
  int link = -1;    // index in StyledText::links; -1 if there is none
  int sprite = -1;  // index in the label's sheet, drawn instead of a letter; -1 if there is none
};

struct TextLink {
  Text id, text;
};

// Text without its tags, and the styles and links of its letters.
struct StyledText {
  struct Run {
    int end;  // byte offset; the run starts at the end of the previous one
    TextStyle style;
  };
  std::string text;
  std::vector<Run> runs;
  std::vector<TextLink> links;
};

// Reads the tags of a text:
//   <color=#rrggbb> <color=#rrggbbaa> <color=yellow>   <size=18> <size=50%>   <u>   <link=id>   </...>
//   <sprite=2> <sprite=name>
// Unknown tags are shown unchanged, and closing tags without an opening tag are removed.
StyledText readTags(std::string_view text, float size, const SpriteAtlas* sprites);

}  // namespace engine
