#pragma once
#include "engine/assets/Asset.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TextLayout.h"

namespace engine {

// Translates a caption, which is written in English in the code. Set by the game.
inline Text (*translateCaption)(const Text& caption) = nullptr;

// Shows a text literally, without reading tags. Use it for names and other text typed by players.
class PlainLabel : public Graphic, public LayoutElement {
 public:
  TextSide side = TextSide::Left;
  TextHeight height = TextHeight::Middle;
  FIELDS(base<Graphic>(this), named("text", text_), named("font", font_), named("size", size_), named("wraps", wraps_),
         named("shortens", shortens_), named("isCaption", isCaption_), side, height)

  const Text& text() const { return text_; }
  void setText(Text text) {
    change(isCaption_, false);
    change(text_, std::move(text));
  }
  void makeCaption() { change(isCaption_, true); }  // shows the text translated until the next setText()
  Text shown() const { return isCaption_ && translateCaption ? translateCaption(text_) : text_; }
  void refresh();  // call this after a language change
  const Ref<Font>& font() const { return font_ ? font_ : Font::builtIn(); }
  void setFont(Asset<Font> font) { change(font_, std::move(font)); }
  float size() const { return size_; }  // font size
  void setSize(float size) { change(size_, size); }
  bool wraps() const { return wraps_; }  // breaks lines at the width of the node
  void setWraps(bool wraps) { change(wraps_, wraps); }
  // If it doesn't wrap lines: shows one line, and an ellipsis if the text is longer than the node is wide.
  void setShortens(bool shortens) { change(shortens_, shortens); }

  float preferredWidth() const;   // without wrapping lines
  float preferredHeight() const;  // at the current width
  float preferredSize(Axis axis) override { return axis == Axis::Horizontal ? preferredWidth() : preferredHeight(); }

  void draw(Pen& pen) override;

  const TextLayout& layout() const;  // of the visible text
  // Returns the lines with their positions relative to the upper left corner of the node.
  std::vector<TextLayout::Line> lines() const;
  // Returns the index of the cell at a screen position, or -1 if there is none.
  int cellAt(const Vector2& screen) const;
  // Returns the upper left corner and the height of the letter at a byte offset. At the end of the text, this is where
  // the next letter would be.
  Box placeOf(int start) const;

 protected:
  virtual StyledText read() const;
  virtual const SpriteAtlas* sprites() const { return nullptr; }
  template <class T>
  void change(T& member, T value) {
    if (member == value) return;
    member = std::move(value);
    layout_.reset();
    markDirty(rect());
  }

 private:
  const TextLayout& wholeLayout() const;
  void drawSprite(Pen& pen, int index, const Vector2& base, float width, float size);
  float width() const { return wraps_ ? rect().size().x : INFINITY; }

  Text text_ = "";
  Asset<Font> font_;
  float size_ = 24;
  bool wraps_ = true;
  bool shortens_ = false;
  bool isCaption_ = false;
  mutable std::optional<TextLayout> layout_, shortLayout_;
  mutable float shortWidth_ = 0;  // width for which shortLayout_ was made
};

// Shows a text with tags for colour, size, underlines, links and sprites of its sheet.
class Label : public PlainLabel {
 public:
  FIELDS(base<PlainLabel>(this), named("sheet", sheet_))

  Ptr<const TextLink> linkAt(const Vector2& screen) const;  // null if there is none; valid until the text changes

 protected:
  StyledText read() const override;
  const SpriteAtlas* sprites() const override;

 private:
  Asset<SpriteAtlas> sheet_;
};

}  // namespace engine
