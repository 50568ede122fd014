#pragma once
#include "engine/ui/Font.h"
#include "engine/ui/StyledText.h"
#include "engine/view/Box.h"

namespace engine {

ENUM(TextSide, Left, Centre, Right);
ENUM(TextHeight, Top, Middle, Bottom);

// A text brought into lines. Places are seen from the upper left corner of the space that it has: x right, y up.
class TextLayout {
 public:
  // A part that no line divides: a letter with its marks, letters that are drawn as one, or a sprite.
  struct Cell {
    int start;  // in the text, in bytes
    int run;    // whose style it has
    int firstGlyph, glyphs;
    float width;
    bool space;
    enum { Inside, MayEndLine, EndsLine } end;
  };
  struct Line {
    int first, end;  // cells
    Vector2 pos;     // its upper left corner
    float width, height;
  };

  TextLayout(StyledText text, float size, Ref<Font> font, const SpriteAtlas* sprites);

  const StyledText& text() const { return text_; }
  const List<Glyph>& glyphs() const { return glyphs_; }
  const std::vector<Cell>& cells() const { return cells_; }
  int startOf(int cell) const {  // the end of the text after the last one
    return cell < int(cells_.size()) ? cells_[cell].start : int(text_.text.size());
  }

  // Lines no wider than `width`. Only a single cell may be.
  std::vector<Line> lines(float width) const;
  static Vector2 sizeOf(const std::vector<Line>& lines);
  static void place(std::vector<Line>& lines, const Vector2& space, TextSide side, TextHeight height);

 private:
  void addCells(int start, int end, int run);
  float heightOf(const Cell& cell) const { return text_.runs[cell.run].style.size * font_->height(); }

  StyledText text_;
  float emptyHeight_;
  Ref<Font> font_;
  List<Glyph> glyphs_ = empty;
  std::vector<Cell> cells_;
};

}  // namespace engine
