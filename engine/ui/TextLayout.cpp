#include "engine/ui/TextLayout.h"

#include <hb.h>

#include <algorithm>

#include "engine/assets/Sprite.h"

namespace engine {

namespace {

bool among(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

bool isSpace(char32_t letter) { return among(letter, U" \n\u200B\u2028\u3000"); }

// Letters that stand by themselves, with the signs that go with them.
bool isChinese(char32_t letter) {
  if ((letter >= 0x3001 && letter <= 0x303F) || (letter >= 0xFF00 && letter <= 0xFFEF)) return true;
  auto script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
  return script == HB_SCRIPT_HAN || script == HB_SCRIPT_HIRAGANA || script == HB_SCRIPT_KATAKANA ||
         script == HB_SCRIPT_BOPOMOFO;
}

bool isThai(char32_t letter) { return letter >= 0x0E01 && letter <= 0x0E4E; }

// Words in which the rule for syllables would see two.
constexpr std::u32string_view thaiWords[] = {
    U"อะไร",     U"เลเวล",     U"กำลัง",     U"กระเป๋า",  U"สำหรับ",    U"ทองแดง",  U"กระดูก",    U"สำเร็จ",   U"ตัวละคร",
    U"ตะวัน",     U"ประสบการณ์", U"เซิร์ฟเวอร์", U"ระฆัง",    U"ประลอง",   U"โทแพซ",   U"ฮีโร่",      U"ระบบ",    U"สะสม",
    U"ประจำ",    U"ภายใน",     U"ระยะ",     U"ประมูล",   U"ปฏิเสธ",    U"อีเวนต์",   U"สมุนไพร",   U"ระหว่าง",  U"ตำแหน่ง",
    U"พรีเมียม",   U"แชนแนล",    U"อัตโนมัติ",   U"ซ่อมแซม",  U"สันเขา",    U"ตะลุมบอน", U"ชำนาญ",    U"รองเท้า",  U"ประดับ",
    U"ภูเขา",     U"จำนวน",     U"หัวใจ",     U"โรงเตี๊ยม", U"สอดแนม",   U"ประกาศ",  U"กระดาษ",   U"กระดิ่ง",   U"ว่องไว",
    U"ตั้งแต่",     U"ประกาย",    U"แนะนำ",    U"ดูแล",     U"ดาวน์โหลด", U"ตำรา",    U"ธรรมเนียม", U"โปรไฟล์",  U"อาวุโส",
    U"อำพัน",     U"กระแทก",    U"เติบโต",    U"คะแนน",   U"ยกเลิก",    U"แอเมทิสต์", U"บำรุง",     U"กระซิบ",   U"ความเร็ว",
    U"สะท้อน",    U"ระดับ",      U"ทะเบียน",   U"ระวัง",    U"ตัวเลข",    U"ทำงาน",   U"ประโยค",   U"ตะขอ",    U"ชั่วโมง",
    U"พิเศษ",     U"ทะเลสาบ",   U"ละเอียด",   U"ประทับ",   U"กระจาย",   U"ทะลุ",     U"จำกัด",     U"หมายเลข", U"กำหนด",
    U"ระลอก",    U"ถูกใจ",      U"ทั่วไป",     U"ประตู",    U"ผู้ใหญ่",     U"ชายแดน",  U"ประเมิน",   U"ตะเกียง",  U"กางเกง",
    U"ละลาย",    U"กระทิง",     U"ประมง",    U"ระลึก",    U"น้ำลาย",    U"เจียระไน", U"มาสเตอร์",  U"ลำธาร",   U"ต้นไม้",
    U"คล่องแคล่ว", U"ยกเว้น",     U"แก้ไข",     U"ตำนาน",   U"โปร่งใส",   U"วิดีโอ",    U"รีเฟรช",    U"รีเซ็ต",    U"เอฟเฟกต์",
};

bool isInThaiWord(std::u32string_view text, size_t at) {
  return std::any_of(std::begin(thaiWords), std::end(thaiWords), [&](auto& word) {
    for (size_t before = 1; before < word.size() && before <= at; ++before)
      if (text.substr(at - before, word.size()) == word) return true;
    return false;
  });
}

}  // namespace

bool mayEndLine(char32_t before, char32_t after) {
  constexpr std::u32string_view closing =
      U")]}%,.!?:;…’”、。々〉》」』】〕〗ーぁぃぅぇぉっゃゅょァィゥェォッャュョ！％），．：；？］｝～";
  constexpr std::u32string_view opening = U"([{$#‘“〈《「『【〔〖（［｛";
  constexpr std::u32string_view thaiStart = U"เแโใไ", thaiEnd = U"ะำๆ";

  if (isSpace(after)) return false;
  if (isSpace(before)) return true;
  if (among(after, closing) || among(before, opening)) return false;
  if (isChinese(before) || isChinese(after)) return true;
  if (isThai(before) && isThai(after)) {
    bool vowelBefore = among(before, thaiStart);
    return !vowelBefore && (among(after, thaiStart) || (among(before, thaiEnd) && after <= U'ฮ'));
  }
  bool digit = after >= '0' && after <= '9';
  return before == '-' && !digit && after != '-';
}

TextLayout::TextLayout(StyledText text, float size, Ref<Font> font, const SpriteAtlas* sprites)
    : text_(std::move(text)), emptyHeight_(size * font->height()), font_(std::move(font)) {
  for (auto& letter : text_.text)
    if (letter == '\t' || letter == '\r') letter = ' ';

  int start = 0;
  for (int i = 0; i < int(text_.runs.size()); ++i) {
    auto& [end, style] = text_.runs[i];
    if (style.sprite < 0) {
      addCells(start, end, i);
    } else {
      auto shape = sprites ? sprites->sprites.get(style.sprite) : SpriteShape();
      float width = shape.height > 0 ? shape.width / shape.height * style.size * font_->height() : 0;
      cells_.push_back({start, i, glyphs_.size(), 0, width, false, Cell::Inside});
    }
    start = end;
  }

  auto letters = lettersOf(text_.text);
  std::u32string codes;
  for (auto& letter : letters) codes += letter.code;
  size_t next = 1;  // cell
  for (int i = 1; i < letters.size() && next < cells_.size(); ++i) {
    if (letters[i].start < cells_[next].start) continue;
    if (cells_[next - 1].end == Cell::Inside && mayEndLine(codes[i - 1], codes[i]) &&
        !(isThai(codes[i]) && isInThaiWord(codes, i)))
      cells_[next - 1].end = Cell::MayEndLine;
    ++next;
  }
}

void TextLayout::addCells(int start, int end, int run) {
  float size = text_.runs[run].style.size;
  for (auto& glyph : font_->shape(text_.text, start, end)) {
    if (cells_.empty() || cells_.back().start != glyph.start) {
      bool feed = text_.text[glyph.start] == '\n', space = feed || text_.text[glyph.start] == ' ';
      cells_.push_back({glyph.start, run, glyphs_.size(), 0, 0, space, feed ? Cell::EndsLine : Cell::Inside});
    }
    auto& cell = cells_.back();
    if (cell.end == Cell::EndsLine) continue;
    glyphs_.add(glyph);
    ++cell.glyphs;
    cell.width += glyph.advance * size;
  }
}

std::vector<TextLayout::Line> TextLayout::lines(float width) const {
  constexpr float tolerance = 0.01f;  // a text that got the width it prefers stays in its line
  std::vector<Line> lines;
  int count = int(cells_.size());
  auto end = [&](int first, int last) {
    Line line{first, last, {}, 0, 0};
    float x = 0;
    for (int i = first; i < last; ++i) {
      x += cells_[i].width;
      if (!cells_[i].space) line.width = x;  // spaces may stand over the end
      line.height = std::max(line.height, heightOf(cells_[i]));
    }
    if (first == last) line.height = lines.empty() ? emptyHeight_ : lines.back().height;
    lines.push_back(line);
  };

  int first = 0, mayEnd = 0;
  float x = 0;
  for (int i = 0; i < count; ++i) {
    auto& cell = cells_[i];
    if (!cell.space && x + cell.width > width + tolerance && i > first) {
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
