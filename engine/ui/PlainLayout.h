#pragma once
#include <span>
#include <unordered_map>

#include "engine/ui/Layout.h"

namespace engine {

// Arranges the controls of a plain template in the available space. They are placed in lines, with icons at the left,
// numbers at the right and buttons last. Lists fill the remaining space, beside the other controls if it is wide.
class PlainLayout : public LayoutControl, public LayoutElement {
 public:
  Live<Rect> title, close;  // header of a window
  Live<Rect> main;          // main button of a window
  bool isPage = false;      // true for the scrolling part of a window
  FIELDS(title, close, main, isPage)

  void fit(Axis axis) override;  // uses its preferred size, unless a layout of the parent sets it
  void place(Axis axis) override;
  float preferredSize(Axis axis) override;

  // Returns the size needed in `room`, which may be higher than it if the content can't shrink. If `isGenerous` is
  // true, lists get more than their minimum height.
  Vector2 sizeIn(const Vector2& room, bool isGenerous);
  void tighten(bool isTight);   // allows all lists to shrink to the height of a single entry
  void scaleBody(float scale);  // scales the content between tabs and buttons
  // Moves the content between tabs and buttons into a scroll view. Returns false if it already scrolls.
  bool scrollBody();

 private:
  enum Kind { Icon, Tab, View, Words, Number, Mark, Control, List, Press };
  struct Item {
    Rect* rect;
    Kind kind;
    float minWidth, maxWidth, tightWidth = minWidth;  // tightWidth is used if that saves a line
    float extraHeight = 0;                            // height that a list should get above its minimum
    float x = 0, y = 0, width = 0, height = 0;        // relative to the upper left corner of the node
    float scale = 0;                                  // 0 keeps the current scale

    void show(Axis axis) const;
  };
  float preferredSizeOf(const Rect& rect, Axis axis) const;
  bool isWindow() const { return title || close || isPage; }
  bool isCard() const;
  std::vector<Item> items() const;
  static Kind kindOf(const Rect& rect);
  bool hasList() const;
  static float breakAt(std::span<Item> items, float width);
  float flow(std::span<Item> items, float left, float top, float width) const;
  float arrange(std::vector<Item>& items, float width, float height);
  void spread(std::span<Item> footer, float left, float width) const;
  float minListHeight(const Item& list) const;
  struct ListArrangement;
  ListArrangement arrangementFor(std::span<Item> body, std::span<Item> lists, const Vector2& room) const;
  float arrangeLists(std::span<Item> body, std::span<Item> lists, const Box& room) const;
  bool isRow(std::span<const Item> items) const;
  float arrangeRow(std::vector<Item>& items, float width, float height) const;
  void fitTexts(std::span<const Item> items, float need) const;

  bool isTight_ = false;
  float body_ = 1;  // scale of the content between tabs and buttons
  // Initial sizes of nodes that don't request one, since this layout changes their current size.
  mutable std::unordered_map<int, Vector2> initialSizes_;  // by instanceId() of the node
};

// Reduces the text size of the label on the same node while its text is too long, so that no word is broken and a text
// that doesn't wrap stays within its line.
class PlainLine : public LayoutControl {
 public:
  float letters = 0;  // text size if there is enough room; 0 uses that of the label
  FIELDS(letters)
  void place(Axis axis) override;
};

// Places the panel of a window, which is the only child of its node. Title, tabs and buttons have the same position and
// size in all windows, and the content between them has one of two scales. A window that only shows a message or a
// question is a card in the centre, as large as its content.
class PlainWindow : public LayoutControl {
 public:
  void place(Axis axis) override;
};

}  // namespace engine
