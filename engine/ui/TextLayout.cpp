/*
 * Turns a styled text into cells, the smallest parts that a line can hold, and arranges them in
 * lines. The constructor shapes each run into glyphs and cells, then marks the cells after which a
 * line may end, judging by the letters on both sides. The cells don't change afterwards, so
 * lines() can be called for several widths, and its result goes to sizeOf() and place().
 * shortened() returns a text instead of lines, which needs a layout of its own.
 */
#include "engine/ui/TextLayout.h"

#include <hb.h>
#include <thai/thwbrk.h>

#include <algorithm>

#include "engine/assets/Sprite.h"

namespace engine {

namespace {

constexpr float tolerance = 0.01f;  // keeps a text on one line at exactly its preferred width

bool among(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

// Wider than Cell::space, which holds only for ' ' and '\n': a line may end after an ideographic
// space, but its width still counts.
bool isSpace(char32_t letter) { return among(letter, U" \n\u200B\u2028\u3000"); }

// Returns whether a letter belongs to Chinese or Japanese, including their punctuation.
bool isChinese(char32_t letter) {
  if ((letter >= 0x3001 && letter <= 0x303F) || (letter >= 0xFF00 && letter <= 0xFFEF)) return true;
  auto script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
  return script == HB_SCRIPT_HAN || script == HB_SCRIPT_HIRAGANA || script == HB_SCRIPT_KATAKANA ||
         script == HB_SCRIPT_BOPOMOFO;
}

bool isThai(char32_t letter) { return letter >= 0x0E01 && letter <= 0x0E4E; }

// Returns for each letter whether a Thai word begins there, by a dictionary, since Thai has no spaces between words.
std::vector<bool> thaiWords(const std::wstring& letters) {
  std::vector<bool> begins(letters.size());
  if (std::none_of(letters.begin(), letters.end(), isThai)) return begins;
  static auto* dictionary = th_brk_new(nullptr);
  std::vector<int> found(letters.size());
  // Without a dictionary, no breaks are found and Thai text is divided only at spaces or where a
  // single cell overflows.
  int count = dictionary ? th_brk_wc_find_breaks(dictionary, letters.c_str(), found.data(), found.size()) : 0;
  for (int i = 0; i < count; ++i) begins.at(found[i]) = true;
  return begins;
}

// Returns whether a line may end between two letters: almost anywhere in Chinese, which has no spaces either.
bool mayEndLine(char32_t before, char32_t after) {
  constexpr std::u32string_view closing =
      U")]}%,.!?:;…’”、。々〉》」』】〕〗ーぁぃぅぇぉっゃゅょァィゥェォッャュョ！％），．：；？］｝～";
  constexpr std::u32string_view opening = U"([{$#‘“〈《「『【〔〖（［｛";

  // The order matters. A space stays on the line before it, and the punctuation rules come before
  // the Chinese one, so a line may end before "（" but not after it.
  if (isSpace(after)) return false;
  if (isSpace(before)) return true;
  if (among(after, closing) || among(before, opening)) return false;
  if (isChinese(before) || isChinese(after)) return true;
  bool digit = after >= '0' && after <= '9';
  // "Trap-door" may be divided after the hyphen, but "-50" and "--" may not.
  return before == '-' && !digit && after != '-';
}

}  // namespace

// emptyHeight_ is declared before font_, so it is computed while `font` still holds the font.
// Swapping the two members would read a moved-from reference.
TextLayout::TextLayout(StyledText text, float size, Ref<Font> font, const SpriteAtlas* sprites)
    : text_(std::move(text)), emptyHeight_(size * font->height()), font_(std::move(font)) {
  // Replaces one byte by one byte, so the ends of the runs stay valid.
  for (auto& letter : text_.text)
    if (letter == '\t' || letter == '\r') letter = ' ';

  int start = 0;
  for (int i = 0; i < int(text_.runs.size()); ++i) {
    auto& [end, style] = text_.runs[i];
    if (style.sprite < 0) {
      addCells(start, end, i);
    } else {
      auto shape = sprites ? sprites->sprites.get(style.sprite) : SpriteShape();
      // Sprites are as high as the line: one of 40 x 10 is four line heights wide. Without a
      // height it takes no space.
      float width = shape.height > 0 ? shape.width / shape.height * style.size * font_->height() : 0;
      cells_.push_back({start, i, glyphs_.size(), 0, width, false, Cell::Inside});
    }
    start = end;
  }

  auto letters = lettersOf(text_.text);
  std::wstring codes;
  // One code per letter, so that `letters`, `codes` and `begins` share their indices.
  for (auto& letter : letters) codes += wchar_t(letter.code);
  auto begins = thaiWords(codes);
  size_t next = 1;  // index of the next cell
  for (int i = 1; i < letters.size() && next < cells_.size(); ++i) {
    // This letter is inside the previous cell, such as a mark on its base letter, so no line can
    // end before it.
    if (letters[i].start < cells_[next].start) continue;
    bool isInThai = isThai(codes[i - 1]) && isThai(codes[i]);
    if (cells_[next - 1].end == Cell::Inside && (isInThai ? begins[i] : mayEndLine(codes[i - 1], codes[i])))
      cells_[next - 1].end = Cell::MayEndLine;
    ++next;
  }
}

void TextLayout::addCells(int start, int end, int run) {
  float size = text_.runs[run].style.size;
  for (auto& glyph : font_->shape(text_.text, start, end)) {
    // Glyphs that come from the same place in the text share a cell, which keeps marks with their
    // letter.
    if (cells_.empty() || cells_.back().start != glyph.start) {
      bool feed = text_.text[glyph.start] == '\n', space = feed || text_.text[glyph.start] == ' ';
      cells_.push_back({glyph.start, run, glyphs_.size(), 0, 0, space, feed ? Cell::EndsLine : Cell::Inside});
    }
    auto& cell = cells_.back();
    // A line feed has a cell, but neither glyphs nor width.
    if (cell.end == Cell::EndsLine) continue;
    glyphs_.add(glyph);
    ++cell.glyphs;
    cell.width += glyph.advance * size;
  }
}

StyledText TextLayout::shortened(float width) const {
  constexpr std::string_view ellipsis = "…";
  float ellipsisWidth = 0;  // at size 1
  for (auto& glyph : font_->shape(ellipsis, 0, int(ellipsis.size()))) ellipsisWidth += glyph.advance;
  // Keeps the first `cells` cells and appends `rest` as a run of its own, in the style of the last
  // run kept, but never as a sprite.
  auto cut = [&](int cells, std::string_view rest) {
    auto text = text_;
    int end = startOf(cells);
    text.text.resize(size_t(end));
    while (text.runs.size() > 1 && text.runs.end()[-2].end >= end) text.runs.pop_back();
    auto style = text.runs.back().style;
    style.sprite = -1;
    text.runs.back().end = end;
    if (end == 0) text.runs.clear();
    text.text += rest;
    if (!rest.empty()) text.runs.push_back({int(text.text.size()), style});
    return text;
  };

  // Spaces and line feeds at the end need no ellipsis: "one \n" becomes just "one".
  int count = int(cells_.size()), fits = 0;  // `fits` cells leave room for the ellipsis
  while (count > 0 && cells_[count - 1].space) --count;
  float x = 0;
  for (int i = 0; i < count; ++i) {
    auto& cell = cells_[i];
    x += cell.width;
    if (cell.end == Cell::EndsLine || (!cell.space && x > width + tolerance)) return cut(fits, ellipsis);
    // With cells 10 wide, an ellipsis of 8 and a width of 50, "abcdef" becomes "abcd…": four cells
    // and the ellipsis take 48. Spaces don't count, so the ellipsis follows a letter directly.
    if (!cell.space && x + ellipsisWidth * text_.runs[cell.run].style.size <= width) fits = i + 1;
  }
  return count == int(cells_.size()) ? text_ : cut(count, "");
}

std::vector<TextLayout::Line> TextLayout::lines(float width) const {
  std::vector<Line> lines;
  int count = int(cells_.size());
  auto end = [&](int first, int last) {
    Line line{first, last, {}, 0, 0};
    float x = 0;
    for (int i = first; i < last; ++i) {
      x += cells_[i].width;
      if (!cells_[i].space) line.width = x;  // trailing spaces may extend beyond the line
      line.height = std::max(line.height, heightOf(cells_[i]));
    }
    // An empty line has no cells to measure, so it is as high as the line before it.
    if (first == last) line.height = lines.empty() ? emptyHeight_ : lines.back().height;
    lines.push_back(line);
  };

  int first = 0, mayEnd = 0;
  float x = 0;
  for (int i = 0; i < count; ++i) {
    auto& cell = cells_[i];
    // Spaces never overflow, and `i > first` gives each line at least one cell, without which a
    // cell wider than the line would loop forever.
    if (!cell.space && x + cell.width > width + tolerance && i > first) {
      // Goes back to the last allowed break, if this line has one. If cell 8 overflows and a line
      // may end after cell 4, the line is cells 0 to 4, and cells 5 to 7 are measured again on the
      // next.
      i = mayEnd > first ? mayEnd : i;
      end(first, i);
      first = i--;
      x = 0;
      continue;
    }
    x += cell.width;
    if (cell.end == Cell::MayEndLine) mayEnd = i + 1;
    if (cell.end != Cell::EndsLine) continue;
    end(first, i + 1);
    first = i + 1;
    x = 0;
  }
  // An empty text still has one line, and a line feed at the end opens another, empty one.
  if (first < count || lines.empty() || cells_.back().end == Cell::EndsLine) end(first, count);
  return lines;
}

Vector2 TextLayout::sizeOf(const std::vector<Line>& lines) {
  Vector2 size;
  for (auto& line : lines) size = {std::max(size.x, line.width), size.y + line.height};
  return size;
}

void TextLayout::place(std::vector<Line>& lines, const Vector2& space, TextSide side, TextHeight height) {
  auto share = [](auto place) { return float(int(place)) / 2; };
  float y = (sizeOf(lines).y - space.y) * share(height);
  for (auto& line : lines) {
    line.pos = {(space.x - line.width) * share(side), y};
    y -= line.height;
  }
}

}  // namespace engine
