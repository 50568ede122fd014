#pragma once
#include "engine/assets/Asset.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TextLayout.h"

namespace engine {

// Translation of a caption, which stands in the code in English. The game sets it.
inline Text (*translateCaption)(const Text& caption) = nullptr;

// Shows a text as it stands, as it should be with names and whatever else players have typed.
class PlainLabel : public Graphic, public LayoutElement {
 public:
  TextSide side = TextSide::Left;
  TextHeight height = TextHeight::Middle;
  FIELDS(base<Graphic>(this), named("text", text_), named("font", font_), named("size", size_), named("wraps", wraps_),
         named("isCaption", isCaption_), side, height)

  const Text& text() const { return text_; }
  void setText(Text text) {
    change(isCaption_, false);
    change(text_, std::move(text));
  }
  void makeCaption() { change(isCaption_, true); }  // from now until setText, the text is shown translated
  Text shown() const { return isCaption_ && translateCaption ? translateCaption(text_) : text_; }
  void refresh();  // after a change of language
  const Ref<Font>& font() const { return font_ ? font_ : Font::builtIn(); }
  void setFont(Asset<Font> font) { change(font_, std::move(font)); }
  float size() const { return size_; }  // of the letters
  void setSize(float size) { change(size_, size); }
  bool wraps() const { return wraps_; }  // at the width of the rectangle
  void setWraps(bool wraps) { change(wraps_, wraps); }

  float preferredWidth() const;   // in lines as the text has them
  float preferredHeight() const;  // at the width that it has now
  float preferredSize(Axis axis) override { return axis == Axis::Horizontal ? preferredWidth() : preferredHeight(); }

  void draw(Pen& pen) override;

  const TextLayout& layout() const;
  // Where the lines stand, seen from the upper left corner of the rectangle.
  std::vector<TextLayout::Line> lines() const;
  // The cell under a place of the screen; -1 when there is none.
  int cellAt(const Vector2& screen) const;
  // Where a letter stands, or would, if the text went on: its upper left corner, and its height.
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
  void drawSprite(Pen& pen, int index, const Vector2& base, float width, float size);
  float width() const { return wraps_ ? rect().size().x : INFINITY; }

  Text text_ = "";
  Asset<Font> font_;
  float size_ = 24;
  bool wraps_ = true;
  bool isCaption_ = false;
  mutable std::optional<TextLayout> layout_;
};

// Shows a text with tags for colour, size, underlines, links and sprites of its sheet.
class Label : public PlainLabel {
 public:
  FIELDS(base<PlainLabel>(this), named("sheet", sheet_))

  Ptr<const TextLink> linkAt(const Vector2& screen) const;  // until the text changes

 protected:
  StyledText read() const override;
  const SpriteAtlas* sprites() const override;

 private:
  Asset<SpriteAtlas> sheet_;
};

}  // namespace engine
