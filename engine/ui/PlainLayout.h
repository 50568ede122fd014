#pragma once
#include <span>
#include <unordered_map>

#include "engine/ui/Layout.h"

namespace engine {

// Arranges the controls of a plain template in the room that there is. They stand in lines: icons at the left, numbers
// at the right, buttons last; lists fill what is left, beside the others where it is wide.
class PlainLayout : public LayoutControl, public LayoutElement {
 public:
  Live<Rect> title, close;  // the head of a window
  Live<Rect> main;          // the button that it is there for
  bool isPage = false;      // the part of one that scrolls
  FIELDS(title, close, main, isPage)

  void fit(Axis axis) override;  // one that no layout places takes the size that it wants
  void place(Axis axis) override;
  float preferredSize(Axis axis) override;

  // Higher than the room when it can't be less. A generous one gives lists more than the least.
  Vector2 sizeIn(const Vector2& room, bool isGenerous);
  void tighten(bool isTight);   // so that all its lists may be as low as a row of things
  void scaleBody(float scale);  // what stands between tabs and buttons
  // Puts what stands between tabs and buttons into a page that scrolls. False when there is one already.
  bool scrollBody();

 private:
  enum Kind { Icon, Tab, View, Words, Number, Mark, Control, List, Press };
  struct Item {
    Rect* rect;
    Kind kind;
    float least, most, tight = least;           // widths
    float more = 0;                             // height that a list would like to have
    float x = 0, y = 0, width = 0, height = 0;  // from the upper left corner
    float scale = 0;                            // 0 for the one that it has

    void show(Axis axis) const;
  };
  float wanted(const Rect& rect, Axis axis) const;
  bool isWindow() const { return title || close || isPage; }
  bool isCard() const;
  std::vector<Item> items() const;
  static Kind kindOf(const Rect& rect);
  bool hasList() const;
  static float breakAt(std::span<Item> items, float width);
  float flow(std::span<Item> items, float left, float top, float width) const;
  float arrange(std::vector<Item>& items, float width, float height);
  void spread(std::span<Item> footer, float left, float width) const;
  float leastHeight(const Item& list) const;
  struct Shelves;
  Shelves shelvesFor(std::span<Item> body, std::span<Item> lists, const Vector2& room) const;
  float arrangeLists(std::span<Item> body, std::span<Item> lists, const Box& room) const;
  bool isRow(std::span<const Item> items) const;
  float arrangeRow(std::vector<Item>& items, float width, float height) const;
  void fitTexts(std::span<const Item> items, float need) const;

  bool isTight_ = false;
  float body_ = 1;  // the scale of it
  // Of what says nothing about its size: the one that it was made with, since by now it has one from here.
  mutable std::unordered_map<int, Vector2> made_;  // by the id of its node
};

// Gives the text beside it smaller letters while it is too long for its place: no word breaks inside, and a text that
// doesn't wrap stays in its line.
class PlainLine : public LayoutControl {
 public:
  float letters = 0;  // where there is room; 0 for those that the text has
  FIELDS(letters)
  void place(Axis axis) override;
};

// Gives the one child of a window's node, its panel, its place on the screen, which is the same for all: title, tabs
// and buttons stand where they stand in other windows, and have the same size. What stands between them has one of two
// sizes. What only asks or tells something is a card in the middle, as large as it needs.
class PlainWindow : public LayoutControl {
 public:
  void place(Axis axis) override;
};

}  // namespace engine
