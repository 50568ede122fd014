#include "engine/ui/PlainControls.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"

namespace engine {

namespace {

constexpr Colour field{0.2f, 0.22f, 0.26f, 1}, button{0.24f, 0.4f, 0.62f, 1}, light{0.85f, 0.87f, 0.9f, 1};
constexpr float margin = 6, letters = 18;

Node& part(Node& node, const char* name, const Vector2& low, const Vector2& high) {
  auto& made = create(name, &node);
  auto& rect = made.add<Rect>();
  rect.setAnchors(low, high);
  rect.setSizeDelta({});
  return made;
}

Image& paint(Node& node, const Colour& colour) {
  auto image = node.get<Image>();
  if (!image) image = node.add<Image>();
  image->colour = colour;
  return *image;
}

PlainLabel& write(Node& node, const char* name, const Text& text, TextSide side = TextSide::Left) {
  auto& made = part(node, name, {0, 0}, {1, 1});
  made.rect()->fill({margin, 0});
  auto& label = made.add<PlainLabel>();
  label.setText(text);
  label.setSize(letters);
  label.side = side;
  label.hitTarget = false;
  return label;
}

void addSlider(Node& node, Slider& slider) {
  paint(node, field);
  auto& fill = part(node, "Fill", {0, 0}, {0, 1});
  paint(fill, button).hitTarget = false;
  slider.fill = fill.rect();
  write(node, "Text", node.name);
}

void addInput(Node& node, TextInput& input) {
  paint(node, field);
  node.add<Mask>();
  input.label = write(node, "Text", "");
  auto& hint = write(node, "Hint", node.name);
  hint.colour.a = 0.5f;
  input.hint = hint.node();
  auto& caret = part(input.label->node(), "Caret", {0, 1}, {0, 1});
  caret.rect()->setSize({2, letters});
  paint(caret, light).hitTarget = false;
  caret.setActive(false);
  input.caret = caret.rect();
}

void addDropdown(Node& node, Dropdown& dropdown) {
  paint(node, field);
  write(node, "Name", node.name).colour.a = 0.5f;
  dropdown.caption = write(node, "Text", "", TextSide::Right);
  auto& list = part(node, "List", {0, 0}, {1, 0});
  list.rect()->setPivot({0.5f, 1});
  paint(list, field);
  auto& item = part(list, "Item", {0, 1}, {1, 1});
  item.rect()->setPivot({0.5f, 1});
  item.rect()->setSizeDelta({0, 36});
  paint(item, button);
  write(item, "Text", "");
  list.setActive(false);
  dropdown.list = list;
  dropdown.item = item;
}

void addToggle(Node& node, Toggle& toggle) {
  paint(node, field);
  auto& mark = part(node, "Mark", {1, 0}, {1, 1});
  mark.rect()->setPivot({1, 0.5f});
  mark.rect()->setSizeDelta({24, -2 * margin});
  paint(mark, light).hitTarget = false;
  toggle.mark = mark;
  write(node, "Text", node.name);
}

void addScrollView(Node& node, ScrollView& scroll) {
  paint(node, field);
  node.add<Mask>();
  auto& content = part(node, "Content", {0, 1}, {1, 1});
  content.rect()->setPivot({0, 1});
  scroll.content = content.rect();
}

}  // namespace

void addPlainLook(Node& node) {
  if (auto slider = node.get<Slider>()) return addSlider(node, *slider);
  if (auto input = node.get<TextInput>()) return addInput(node, *input);
  if (auto dropdown = node.get<Dropdown>()) return addDropdown(node, *dropdown);
  if (auto toggle = node.get<Toggle>()) return addToggle(node, *toggle);
  if (auto scroll = node.get<ScrollView>()) return addScrollView(node, *scroll);
  if (auto label = node.get<PlainLabel>()) {
    label->setText(node.name);
    label->setSize(letters);
    return;
  }
  if (node.hasLayout()) {  // its children are cells
    auto& cell = create("Cell", &node);
    cell.add<Rect>().setSize({100, 36});
    return addPlainLook(cell);
  }
  bool isButton = bool(node.get<Button>());
  if (!node.get<Graphic>() || node.get<Image>()) paint(node, isButton ? button : field);
  write(node, "Text", node.name, isButton ? TextSide::Centre : TextSide::Left);
}

}  // namespace engine
