#pragma once
#include "engine/ui/Font.h"
#include "engine/ui/StyledText.h"
#include "engine/view/Box.h"

namespace engine {

ENUM(TextSide, Left, Centre, Right);
ENUM(TextHeight, Top, Middle, Bottom);

// Text broken into lines. Positions are relative to the upper left corner of the available space; y points up.
class TextLayout {
 public:
  // A part that can't be divided by a line break: a letter with its marks, several letters drawn as one, or a sprite.
  struct Cell {
    int start;  // byte offset in the text
    int run;    // index of the run that has its style
    int firstGlyph, glyphs;
    float width;
    bool space;
    enum { Inside, MayEndLine, EndsLine } end;
  };
  struct Line {
    int first, end;  // range of cells
    Vector2 pos;     // upper left corner
    float width, height;
  };

  TextLayout(StyledText text, float size, Ref<Font> font, const SpriteAtlas* sprites);

  const StyledText& text() const { return text_; }
  const List<Glyph>& glyphs() const { return glyphs_; }
  const std::vector<Cell>& cells() const { return cells_; }
  int startOf(int cell) const {  // byte offset of a cell; the length of the text after the last cell
    return cell < int(cells_.size()) ? cells_[cell].start : int(text_.text.size());
  }

  // Returns the first line of the text, in which an ellipsis replaces what doesn't fit into `width` or is on other
  // lines.
  StyledText shortened(float width) const;

  // Breaks the text into lines no wider than `width`, unless a single cell is wider.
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
