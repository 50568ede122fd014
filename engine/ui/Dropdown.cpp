/*
 * Keeps a selected option and shows the list of options on demand. open() puts an invisible cover
 * over the screen and the list just above it, fillList() copies the template once per option, and
 * moveUp() then shifts the finished list. Pressing an option, the cover or the back key leads to
 * close(), which removes the cover and copies and puts the list back. The cover also serves as the
 * sign that the list is open.
 */
#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Dropdown)

namespace {

// Draws a node in front of the rest of its layer, and lets it receive touches there.
void raise(Node& node, const Text& layer, int order) {
  auto canvas = node.get<Canvas>();
  if (!canvas) canvas = node.add<Canvas>();
  canvas->sortingLayer = layer;
  canvas->order = order;
  if (!node.get<Raycaster>()) node.add<CanvasRaycaster>();
}

// Makes the back key close only the list while it is open.
struct DropdownCover : Component, KeyHandler {
  Live<Dropdown> dropdown;
  void onKey(Key key) override {
    if (key == Key::Back && dropdown) dropdown->close();
  }
  void onText(const Text&) override {}
};

// Moves the list up until its lower end is on the screen, but not beyond the upper edge.
void moveUp(Rect& list, const Rect& screen) {
  auto corners = list.worldCorners();
  auto& units = screen.node();
  // The smaller of the distance needed below and the room left above. If the list is 140 too low
  // but has only 60 above it, it moves by 60.
  float up =
      std::min(screen.box().min().y - units.toLocal(corners[0]).y, screen.box().max().y - units.toLocal(corners[1]).y);
  // Subtracting the converted origin leaves a pure offset in world space.
  if (up > 0) list.node().setWorldPos(list.node().worldPos() + units.toWorld({0, up, 0}) - units.toWorld({}));
}

}  // namespace

void Dropdown::setOptions(List<Text> options) {
  value_ = 0;
  rename(std::move(options));
}

void Dropdown::rename(List<Text> options) {
  options_ = std::move(options);
  show();
}

void Dropdown::setValue(int option) {
  // With 3 options, 7 becomes 2 and -5 becomes -1. Without options the upper limit is still 0, so
  // the initial value stays valid.
  option = std::clamp(option, -1, std::max(options_.size(), 1) - 1);
  if (option == value_) return;
  value_ = option;
  show();
  // Raised last, so that handlers already see the new value and caption.
  onChanged.raise(option);
}

void Dropdown::show() {
  if (caption) caption->setText(options_.get(value_, ""));
}

void Dropdown::open() {
  constexpr int onTop = 30'000;
  auto canvas = node().getAbove<Canvas>();
  if (!canvas || !list || !item || isOpen()) return;

  auto layer = canvas->sortingCanvas().sortingLayer;
  auto& cover = create("Cover", &canvas->root().node());
  Rect::of(cover).fill();
  // Invisible, but gives the cover a graphic that touches can hit.
  cover.add<Graphic>().colour.a = 0;
  cover.add<Button>().onClick.add(*this, &Dropdown::close);
  // One below the list, so that presses on the list don't land on the cover.
  raise(cover, layer, onTop - 1);
  cover.add<DropdownCover>().dropdown = *this;
  cover_ = cover;
  if (auto events = EventSystem::current()) events->select(&cover);

  list->setActive(true);
  raise(*list, layer, onTop);
  item->setActive(false);
  closedPos_ = list->pos();
  // Must run before moveUp(), which depends on the final height of the list.
  fillList();
  moveUp(Rect::of(*list), Rect::of(canvas->root().node()));
}

void Dropdown::fillList() {
  auto& sample = Rect::of(*item);
  auto& content = Rect::of(*item->parent());
  float height = sample.size().y;
  content.setSize(Axis::Vertical, height * options_.size());
  for (int i = 0; i < options_.size(); ++i) {
    auto& made = copy(*item, &content.node());
    items_.push_back(made);
    // With a height of 80, option 2 is placed 160 below the template.
    Rect::of(made).setAnchoredPos(sample.anchoredPos() - Vector2(0, height * i));
    if (auto labels = made.getBelow<PlainLabel>(true); !labels.empty()) labels.front()->setText(options_[i]);
    auto button = made.get<Button>();
    if (!button) button = made.add<Button>();
    button->onClick.add(*this, [i](Dropdown& self) {
      // Closes first, so that handlers of onChanged find the list closed.
      self.close();
      self.setValue(i);
    });
    if (auto mark = made.findBelow("Chosen")) mark->setActive(i == value_);
    made.setActive(true);
  }
  auto scroll = list->get<ScrollView>();
  auto canvas = node().getAbove<Canvas>();
  if (!scroll || !canvas) return;
  auto& root = canvas->root().node();
  float scale = list->worldScale().y / root.worldScale().y;
  // Half the root's height, converted to the list's units: 1920 high at a relative scale of 0.5
  // gives 1920 units. The lower limit avoids dividing by zero.
  float maxHeight = Rect::of(root).size().y / 2 / std::max(scale, 0.01f);  // a longer list scrolls
  Rect::of(*list).setSize(Axis::Vertical, std::min(content.size().y, maxHeight));
  scroll->setNormalized({0, 1});
}

void Dropdown::close() {
  if (!isOpen()) return;
  destroy(*cover_);
  for (auto& made : items_)
    if (made) destroy(*made);
  items_.clear();
  if (!list) return;
  list->setActive(false);
  list->setPos(closedPos_);
}

void Dropdown::onDisable() {
  // The cover hangs below the root canvas and not below this node, so it wouldn't disappear with
  // the dropdown.
  close();
  Control::onDisable();
}

void Dropdown::onPointerClick(PointerEvent&) {
  if (interactable) open();
}

}  // namespace engine
