/*
 * Builds simple looks for controls from coloured images and labels. addPlainLook() picks the first
 * matching component class, whose helper creates child nodes and stores those that the control
 * needs in its fields, such as a slider's fill or a dropdown's list. Captions come from the node's
 * name through captionOf(), which drops a type prefix and splits words.
 */
#include "engine/ui/PlainControls.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"

namespace engine {

namespace {

constexpr float margin = 12, checkBox = 26;

// The anchors are fractions of the parent's size, and the part covers exactly the area between
// them. Along an axis where both are equal it has no size until the caller sets one.
Node& part(Node& node, const char* name, const Vector2& low, const Vector2& high) {
  auto& made = create(name, &node);
  auto& rect = made.add<Rect>();
  rect.setAnchors(low, high);
  rect.setSizeDelta({});
  return made;
}

// Reuses an Image that the node already has, so painting doesn't add a second one.
Image& paint(Node& node, const Colour& bare, float round = look.round) {
  auto image = node.get<Image>();
  if (!image) image = node.add<Image>();
  image->bare = bare;
  image->round = round;
  return *image;
}

void style(PlainLabel& label, const Text& text) {
  label.setText(text);
  label.setSize(look.normal);
  label.colour = look.text;
}

PlainLabel& write(Node& node, const char* name, const Text& text, TextSide side = TextSide::Left) {
  auto& made = part(node, name, {0, 0}, {1, 1});
  made.rect()->fill({margin, 0});
  auto& label = made.add<PlainLabel>();
  style(label, text);
  label.side = side;
  // Texts let touches through to the control that they belong to.
  label.hitTarget = false;
  return label;
}

void addSlider(Node& node, Slider& slider) {
  paint(node, look.field);
  // Both horizontal anchors are 0, so the bar starts without width at the left edge.
  auto& fill = part(node, "Fill", {0, 0}, {0, 1});
  paint(fill, look.button).hitTarget = false;
  slider.fill = fill.rect();
  auto caption = captionOf(node.name);
  // A name that merely repeats the kind of control tells the player nothing, so it isn't shown.
  write(node, "Text", caption == "Slider" || caption == "Gauge" ? "" : caption);
}

void addInput(Node& node, TextInput& input) {
  paint(node, look.field);
  node.add<Mask>();
  input.label = write(node, "Text", "");
  auto& hint = write(node, "Hint", captionOf(node.name));
  hint.colour = look.faint;
  input.hint = hint.node();
  auto& caret = part(input.label->node(), "Caret", {0, 1}, {0, 1});
  caret.rect()->setSize({2, look.normal});
  paint(caret, look.text, 0).hitTarget = false;
  caret.setActive(false);
  input.caret = caret.rect();
}

void addDropdown(Node& node, Dropdown& dropdown) {
  paint(node, look.field);
  write(node, "Name", captionOf(node.name)).colour = look.faint;
  dropdown.caption = write(node, "Text", "", TextSide::Right);
  // Makes the text 60 units narrower than the control, to leave room for the arrow, which is also
  // aligned right.
  dropdown.caption->rect().setSizeDelta({-5 * margin, 0});
  write(node, "Arrow", "▼", TextSide::Right);
  auto& list = part(node, "List", {0, 0}, {1, 0});
  // Anchored to the lower edge of the control with its pivot at the top, the list hangs below it
  // and grows downwards.
  list.rect()->setPivot({0.5f, 1});
  paint(list, look.field);
  list.add<Mask>();
  auto& content = part(list, "Content", {0, 1}, {1, 1});
  content.rect()->setPivot({0.5f, 1});
  list.add<ScrollView>().content = content.rect();
  auto& item = part(content, "Item", {0, 1}, {1, 1});
  item.rect()->setPivot({0.5f, 1});
  item.rect()->setSizeDelta({0, look.line});
  paint(item, look.row, 0);
  auto& chosen = part(item, "Chosen", {0, 0}, {1, 1});
  chosen.rect()->fill();
  paint(chosen, look.button, 0).hitTarget = false;
  write(item, "Text", "");
  list.setActive(false);
  dropdown.list = list;
  dropdown.item = item;
}

void addToggle(Node& node, Toggle& toggle) {
  paint(node, look.row);
  auto& box = part(node, "Box", {1, 0.5f}, {1, 0.5f});
  box.rect()->setSize(Vector2::one * checkBox);
  // The centre lies 12 + 13 = 25 units left of the right edge, so a box of 26 leaves a margin of
  // 12.
  box.rect()->setAnchoredPos({-margin - checkBox / 2, 0});
  paint(box, look.field, 6).hitTarget = false;
  auto& mark = part(box, "Mark", {0, 0}, {1, 1});
  mark.rect()->fill({5, 5});
  paint(mark, look.button, 4).hitTarget = false;
  toggle.mark = mark;
  write(node, "Text", captionOf(node.name));
}

void addScrollView(Node& node, ScrollView& scroll) {
  paint(node, look.field);
  node.add<Mask>();
  auto& content = part(node, "Content", {0, 1}, {1, 1});
  // With the pivot at the top, the content grows downwards when its height changes.
  content.rect()->setPivot({0, 1});
  scroll.content = content.rect();
}

void addButton(Node& node) {
  paint(node, look.button);
  auto caption = captionOf(node.name);
  // True for "Close" and "Btn_Close", but not for "CloseBtn", whose caption is "Close btn".
  bool closes = caption == "Close";
  auto& label = write(node, "Text", closes ? "×" : caption, TextSide::Centre);
  label.rect().fill({look.gap / 2, 0});
  if (closes) label.setSize(look.large);
}

}  // namespace

Text captionOf(std::string_view name) {
  // Removes at most one prefix, so "btnTextSize" becomes "Text size". A name that is just a prefix
  // stays whole, since it would leave no caption.
  for (std::string_view prefix : {"btn", "img", "label", "lbl", "obj", "spr", "text", "tmp", "toggle", "txt"}) {
    // The limit matters for names shorter than the prefix, since substr() throws if it starts
    // beyond the end.
    auto rest = name.substr(std::min(prefix.size(), name.size()));
    if (rest.empty() || !equalsIgnoreCase(name.substr(0, prefix.size()), prefix)) continue;
    // The prefix must end at a word boundary: "textile" keeps its "text", while "textTile" loses
    // it.
    if (rest[0] != '_' && !isupper(uint8_t(rest[0]))) continue;
    name = rest;
    break;
  }
  std::string caption;
  for (char letter : name) {
    // Looks at the caption built so far, whose letters after the first are already lower case, so
    // "HPBar" becomes "Hp bar".
    bool starts = isupper(uint8_t(letter)) && !caption.empty() && islower(uint8_t(caption.back()));
    if ((starts || letter == '_') && !caption.empty() && caption.back() != ' ') caption += ' ';
    if (letter != '_') caption += char(caption.empty() ? toupper(uint8_t(letter)) : tolower(uint8_t(letter)));
  }
  return caption;
}

// The order decides for nodes with several components: special controls come before buttons, and
// these before bare graphics. A node that matches nothing stays unchanged.
void addPlainLook(Node& node) {
  if (auto slider = node.get<Slider>()) return addSlider(node, *slider);
  if (auto input = node.get<TextInput>()) return addInput(node, *input);
  if (auto dropdown = node.get<Dropdown>()) return addDropdown(node, *dropdown);
  if (auto toggle = node.get<Toggle>()) return addToggle(node, *toggle);
  if (auto scroll = node.get<ScrollView>()) return addScrollView(node, *scroll);
  if (auto label = node.get<PlainLabel>()) return style(*label, "");  // empty until code sets a text
  if (node.get<GridLayout>()) {                                       // its children are cells
    auto& cell = create("Cell", &node);
    cell.add<Rect>();
    paint(cell, look.field);
    cell.setActive(false);  // only a template for cells
    node.get<GridLayout>()->setCell(Vector2::one * look.icon);
  }
  // A layout arranges children that come from elsewhere, so it gets no look here.
  if (node.hasLayout()) return;
  // A name that starts with "btn" is enough for the look of a button, even without a Button
  // component.
  bool isButton = node.get<Button>() || lower(node.name).starts_with("btn");
  if (isButton) return addButton(node);
  if (node.get<Graphic>()) {  // an image that code sets later
    bool isIcon = bool(node.get<Image>());
    if (isIcon) paint(node, look.field);
    // Images become squares of 56 units, other graphics areas of 340 x 260.
    node.rect()->setSize(isIcon ? Vector2::one * look.icon : Vector2(look.column, look.view));
    return;
  }
}

}  // namespace engine
