#include "Kelvo/ui/mainscreen/AvoidOverlap.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/platform/Input.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Overlap.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/ExpGainWidget.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AvoidOverlap)

// --- free places

// The screen, divided into small squares that each have a cost for covering them.
struct AvoidOverlap::Room {
  static constexpr float side = 8;
  // Covering the whole fight costs less than covering a single square of a readable or clickable part. An open menu
  // and other panels cost the most, since the player is reading them.
  static constexpr int fightCost = 1, partCost = 1000, readCost = 10 * partCost;
  Box area;
  int covers = 0;               // number of windows, films and conversations in front
  bool isFightCovered = false;  // whether the fight is already covered, by a panel or an open menu
  int columns, rows;
  std::vector<int> squares;
  std::vector<int> sums;  // total cost of the squares to the left of and below each corner; empty if not up to date
  std::vector<Box> menus;
  // A name, mark or button over a head.
  struct Sign {
    Live<Node> node;
    Box box;
    bool isName;
  };
  std::vector<Sign> signs;
  // The name of a unit, which is hidden separately from its bars.
  struct Name {
    Live<CombatantHud> plate;
    Box box;
  };
  std::vector<Name> names;
  void addSign(Graphic& part, const Live<Node>& root, const Box& box);

  explicit Room(const Box& screen)
      : area(screen),
        columns(int(screen.width / side)),
        rows(int(screen.height / side)),
        squares(size_t(columns * rows)) {}

  struct Part {
    int left, low, right, high;
  };
  Part partOf(const Box& box) const {
    return {int(std::floor((box.x - area.x) / side)), int(std::floor((box.y - area.y) / side)),
            int(std::ceil((box.max().x - area.x) / side)), int(std::ceil((box.max().y - area.y) / side))};
  }
  // Like partOf(), without what lies outside the screen.
  Part visiblePartOf(const Box& box) const {
    auto part = partOf(box);
    return {std::clamp(part.left, 0, columns), std::clamp(part.low, 0, rows), std::clamp(part.right, 0, columns),
            std::clamp(part.high, 0, rows)};
  }
  void block(const Box& box, int cost = partCost) {
    auto part = visiblePartOf(box);
    for (int y = part.low; y < part.high; ++y)
      for (int x = part.left; x < part.right; ++x) {
        auto& square = squares[size_t(y * columns + x)];
        square = std::max(square, cost);
      }
    sums.clear();
  }
  // A window hides the main screen, so that only its own parts count.
  void cover() {
    ++covers;
    std::ranges::fill(squares, 0);
    sums.clear();
  }
  // A part of a window that is this large must be a background.
  bool isGround(const Box& box) const { return 10 * box.width * box.height > area.width * area.height; }
  void sumUp() {
    if (!sums.empty()) return;
    sums.resize(size_t((columns + 1) * (rows + 1)));
    for (int y = 0; y < rows; ++y)
      for (int x = 0; x < columns; ++x)
        at(x + 1, y + 1) = at(x, y + 1) + at(x + 1, y) - at(x, y) + squares[size_t(y * columns + x)];
  }
  int& at(int x, int y) { return sums[size_t(y * (columns + 1) + x)]; }
  // Returns the cost of covering this part; 0 if it is free.
  int costOf(const Part& part) {
    if (part.left < 0 || part.low < 0 || part.right > columns || part.high > rows) return INT_MAX;
    if (sums.empty()) {  // for a single part, summing up the whole screen would take longer
      int cost = 0;
      for (int y = part.low; y < part.high; ++y)
        for (int x = part.left; x < part.right; ++x) cost += squares[size_t(y * columns + x)];
      return cost;
    }
    return at(part.right, part.high) - at(part.left, part.high) - at(part.right, part.low) + at(part.left, part.low);
  }
  // Returns whether something readable or clickable lies over the middle of this part of the screen.
  bool isCovered(const Box& box) {
    constexpr float edge = side / 2;
    return costOf(visiblePartOf({box.x + edge, box.y + edge, box.width - 2 * edge, box.height - 2 * edge})) >= partCost;
  }
  struct Spot {
    Vector2 offset;
    int cost = INT_MAX;
  };
  // Returns the way to the nearest free place, or to the one with the lowest cost.
  Spot best(const Box& box) {
    sumUp();
    auto start = partOf(box);
    Spot found;
    for (int y = -start.low; y <= rows - start.high; ++y)
      for (int x = -start.left; x <= columns - start.right; ++x) {
        Vector2 offset(float(x) * side, float(y) * side);
        bool isNearer = offset.sqrMagnitude() < found.offset.sqrMagnitude();
        if (found.cost == 0 && !isNearer) continue;
        int cost = costOf({start.left + x, start.low + y, start.right + x, start.high + y});
        if (cost < found.cost || (cost == found.cost && isNearer)) found = {offset, cost};
      }
    return found;
  }
};

// --- visible areas

static bool isVisible(const Graphic& graphic) {
  if (graphic.colour.a <= 0) return false;
  if (auto* image = dynamic_cast<const Image*>(&graphic)) return image->sprite() || image->bare.a > 0;
  if (auto* label = dynamic_cast<const PlainLabel*>(&graphic)) return !label->text().isEmpty();
  return true;
}

static Box around(const Box& a, const Box& b) {
  if (a.width <= 0) return b;
  Vector2 low(std::min(a.x, b.x), std::min(a.y, b.y));
  Vector2 high(std::max(a.max().x, b.max().x), std::max(a.max().y, b.max().y));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Returns the area relative to the pivot of a parent node. Ignores scales, which may be animated.
static Box boxIn(const Node& above, const Rect& rect) {
  auto box = rect.box();
  for (auto* node = &rect.node(); node != &above; node = node->parent().get()) {
    box.x += node->pos().x;
    box.y += node->pos().y;
  }
  return box;
}
// For a text, returns only the area of its letters, since its label may be much larger.
static Box contentOf(const Graphic& graphic) {
  auto all = graphic.rect().box();
  auto* label = dynamic_cast<const PlainLabel*>(&graphic);
  if (!label) return all;
  Box text;
  for (auto& line : label->lines())
    text = around(text, {all.x + line.pos.x, all.max().y + line.pos.y - line.height, line.width, line.height});
  return text;
}
// Returns the area relative to the centre of the screen.
static Box boxOf(const Transform& transform, const Box& box) {
  auto low = transform * Vector3(box.x, box.y, 0), high = transform * Vector3(box.max().x, box.max().y, 0);
  return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

// --- placement

void AvoidOverlap::onEnable() {
  if (!templatePos_) templatePos_ = Rect::of(node()).anchoredPos();
  resetPosition();
  shownFor_ = 0;
  mayReturn();
  constexpr double nextTarget = 1;  // seconds; a hero that has just killed an enemy soon chooses the next one
  calmAt_ = appearedAt_ + nextTarget;
  setVisible(!waits || !MainUI::instance);  // a panel that waits is shown once it has a place
  shown_.add(*this);
  nextUpdate_ = 0;
}

void AvoidOverlap::onDisable() {
  resetPosition();  // restores the position, since the node may be copied
  shown_.removeIf([&](auto& one) { return !one || one == *this; });
}

// Returns whether the device was rotated, or windows were opened or closed. Then all places are outdated.
static bool isOtherScreen() {
  static std::pair<Vector2, bool> before;
  auto ui = MainUI::instance;
  if (!ui || !ui->mainCanvas) return false;
  std::pair now(Rect::of(ui->mainCanvas->node()).size(), ui->isMainWndOpened());
  return std::exchange(before, now) != now;
}

// The oldest panel places all of them, five times a second, since this takes about as long as the rest of a frame.
void AvoidOverlap::onLateFrame() {
  shown_.removeIf([](auto& one) { return !one; });  // removes panels of a previous game
  if (shown_.first() == *this && (isOtherScreen() || frameTime.sinceStart >= nextUpdate_)) {
    nextUpdate_ = frameTime.sinceStart + 0.2;
    arrange();
  }
  if (seconds <= 0 || !isSeen_ || (shownFor_ += frameTime.delta) < seconds) return;
  auto widget = node().get<WidgetBase>();
  widget ? void(widget->Close()) : node().setActive(false);
}

void AvoidOverlap::arrange() {
  auto ui = MainUI::instance;
  if (!ui || !ui->popupRoot || !ui->mainCanvas) {
    for (auto& one : shown_) one->setVisible(true);
    return;
  }
  layoutMarked();
  Room room(Rect::of(*ui->popupRoot).box());
  static Vector2 size;
  if (std::exchange(size, room.area.size()) != room.area.size())  // the device was rotated
    for (auto& one : shown_) one->resetPosition();
  measure(room);
  static int covers;  // at the last call; each window has other free places
  if (std::exchange(covers, room.covers) != room.covers)
    for (auto& one : shown_)
      if (one->isAboveWindows()) one->resetPosition();
  // A panel with a free place keeps it, even if an older panel is shown again or looks for a better place. Tickers and
  // toasts make way for the others, since nobody is about to press them. A panel under a finger can't make way.
  auto isSettled = [](const AvoidOverlap& one) {
    bool makesWay = one.isAboveWindows() && !one.isPressed_;
    return !one.waits && !makesWay && one.area_ == one.placedArea_ && one.cost_ == 0;
  };
  auto all = List(shown_);
  auto others =
      std::ranges::stable_partition(all, [&](auto& one) { return one && (isSettled(*one) || one->isTouched()); });
  // Panels whose own position is free are placed first, so that no other panel takes it.
  auto isHomeFree = [&, kept = std::vector(all.begin(), others.begin())](auto& one) {
    return one && one->costAt({}, room) == 0 && std::ranges::none_of(kept, [&](auto& other) {
             return other != one && other->area_.width > 0 && overlap(one->boxAt({}), other->boxAt(other->offset_));
           });
  };
  std::ranges::stable_partition(all, isHomeFree);
  for (bool waits : {false, true}) {
    for (auto& one : all)
      if (one && one->waits == waits) one->place(room);
    for (auto& menu : room.menus) room.block(menu);
  }
  if (!room.covers) showSigns(room);
}

static void show(Node& part, bool on) {
  auto& group = SceneHelper::GetOrAddComponent<CanvasGroup>(part);
  group.input = on;
  group.alpha = on;
}

static bool isOverAny(const Box& box, const std::vector<Box>& others) {
  constexpr float touch = 4;  // signs may touch each other
  return std::ranges::any_of(others, [&](auto& other) { return overlap(box, other, touch); });
}

// Hides names, marks and buttons over heads where a panel covers them, and names also where they would lie over another
// one. Of two names, the lower one on the screen is nearer and stays.
void AvoidOverlap::showSigns(Room& room) {
  std::ranges::sort(room.signs, {}, [](auto& sign) { return std::pair(sign.isName, sign.box.y); });
  std::vector<Box> seen;
  for (auto& sign : room.signs) {
    bool isSeen = !room.isCovered(sign.box) && !(sign.isName && isOverAny(sign.box, seen));
    if (isSeen) seen.push_back(sign.box);
    show(*sign.node, isSeen);
  }
  // Units in a fight move all the time, so visible names stay, or they would flicker.
  auto isHidden = [](const Room::Name& name) {
    auto group = name.plate->tmp_name->node().get<CanvasGroup>();
    return group && group->alpha <= 0;
  };
  std::ranges::sort(room.names, {}, [&](auto& name) { return std::pair(isHidden(name), name.box.y); });
  seen.clear();
  for (auto& [plate, box] : room.names) {
    bool isSeen = !isOverAny(box, seen);
    if (isSeen) seen.push_back(box);
    show(plate->tmp_name->node(), isSeen);
    if (plate->attrIcon) show(plate->attrIcon->node(), isSeen);
  }
}

// Returns whether the part belongs to a menu that the player has opened on the panel `owner`. Such a menu doesn't count
// as part of the panel's area.
static bool isInMenuOf(const Node& owner, const Node& part) {
  auto layer = part.getAbove<Layer>();
  return layer && &layer->node() != &owner && layer->node().isBelow(owner);
}

// Returns the area that the masks of the panel leave visible.
static Box visibleBoxIn(const Node& panel, const DrawList& list, const DrawList::Item& item) {
  auto box = boxIn(panel, item.graphic->rect());
  for (int i = item.clip; i >= 0; i = list.clips()[size_t(i)].above)
    if (auto* clip = list.clips()[size_t(i)].rect; clip->node().isBelow(panel))
      box = intersection(box, boxIn(panel, *clip));
  return box;
}

// Adds a graphic of a plate over a head. Everything below the same child of the plate is hidden together, such as a
// button with its picture.
void AvoidOverlap::Room::addSign(Graphic& part, const Live<Node>& root, const Box& box) {
  auto *sign = &part.node(), *plate = sign;
  for (; plate->parent() != root; plate = plate->parent().get()) sign = plate;
  if (signs.empty() || signs.back().node != *sign)
    signs.push_back({*sign, {}, sign == &part.node() && dynamic_cast<PlainLabel*>(&part)});
  signs.back().box = around(signs.back().box, box);
  auto unit = part.node().getAbove<CombatantHud>();
  if (unit && unit->tmp_name && &unit->tmp_name->node() == &part.node()) names.push_back({unit, box});
}

// Returns the transform from the world to the node.
static Transform inverseOf(const Node& node) {
  Transform world{};
  for (auto* at = &node; at; at = at->parent().get()) world = Transform::of(at->pos(), at->rot(), at->scale()) * world;
  return world.inverse();
}

// Measures all panels, and the areas that other parts of the screen cover.
void AvoidOverlap::measure(Room& room) {
  auto& ui = *MainUI::instance;
  auto menu = WindowManager::get<MainMenuWindow>(false);
  room.covers = (menu && !menu->isActiveAndEnabled()) || (ui.dialog && ui.dialog->isPlaying());
  Live<Node> openMenu;
  for (auto& list : {menu ? Live<WidgetWindow>(menu->mainMenu) : nullptr, menu ? menu->battleMenu : nullptr})
    if (list && list->node().activeInScene()) openMenu = list->node();
  room.isFightCovered |= bool(openMenu);
  for (auto& one : shown_) {
    one->area_ = one->isAboveWindows() ? Rect::of(one->node()).box() : Box();
    one->isPressed_ = false;
  }
  // Ignore numbers over heads, which move with the fight, and notices about friends, which only pass by.
  auto friends = menu && menu->socialWidget ? menu->socialWidget->notifier : nullptr;
  const Live<Node> moving[] = {ui.hudTextRoot, friends ? Live<Node>(friends->node()) : nullptr};
  const Live<Node> signs[] = {MainUI::hudRoot(), MainUI::chatBaloonRoot()};
  auto above = [](auto& roots, const Node& node) {
    return std::ranges::find_if(roots, [&](auto& root) { return root && node.isBelow(*root); });
  };
  // What somebody says appears letter by letter, so the whole panel is needed.
  auto isSpeech = [&](const Node& node) { return ui.dialog && node.isBelow(ui.dialog->node()); };
  auto toScreen = inverseOf(*ui.popupRoot);
  DrawList list(*ui.mainCanvas);
  for (auto& part : list.parts())
    for (auto& item : part.items) {
      auto& node = item.graphic->node();
      bool isPressed = item.graphic->hitTarget, isSeen = isVisible(*item.graphic);
      if (!isPressed && !isSeen) continue;
      auto box = boxOf(toScreen * item.transform, contentOf(*item.graphic));
      if (auto panel = shown_.getIf([&](auto& one) { return node.isBelow(one->node()); })) {
        if (isInMenuOf(panel->node(), node)) {
          room.menus.push_back(box);
          continue;
        }
        panel->isPressed_ |= isPressed;
        if (auto seen = visibleBoxIn(panel->node(), list, item); seen.width > 0)
          panel->area_ = around(panel->area_, seen);
        continue;
      }
      if (auto root = above(signs, node); root != std::end(signs)) {
        if (isSeen) room.addSign(*item.graphic, *root, box);
        continue;
      }
      isPressed &= item.input;
      isSeen &= item.alpha > 0;
      for (int i = item.clip; i >= 0; i = list.clips()[size_t(i)].above)
        box =
            intersection(box, boxOf(toScreen * list.clips()[size_t(i)].transform, list.clips()[size_t(i)].rect->box()));
      // A part as large as the screen is the background of a window. If it is invisible or receives no touches, it is
      // only a touch area or a shade.
      if (box.width >= 0.9f * room.area.width && box.height >= 0.9f * room.area.height) {
        if (isPressed && isSeen) room.cover();
      } else if ((isPressed || isSeen) && above(moving, node) == std::end(moving) &&
                 !(room.covers && room.isGround(box) && !isSpeech(node))) {
        room.block(box, openMenu && node.isBelow(*openMenu) ? Room::readCost : Room::partCost);
      }
    }
  if (!room.covers) keepGainsFree(room);
  constexpr Vector2 fight{200, 220};
  auto middle = room.area.centre();
  room.block({middle.x - fight.x / 2, middle.y - fight.y / 2, fight.x, fight.y}, Room::fightCost);
}

// Gains appear after each victory. Their place stays free, or panels would move whenever an enemy dies.
void AvoidOverlap::keepGainsFree(Room& room) {
  auto control = MainUI::heroControlWidget();
  if (!control || !control->expGain) return;
  for (auto* child : control->expGain->node().children()) {
    auto box = Rect::of(*child).box();
    auto at = MainUI::instance->popupRoot->toLocal(child->toWorld({}));
    room.block({at.x + box.x, at.y + box.y, box.width, box.height});
  }
}

Box AvoidOverlap::boxAt(const Vector2& offset) const {
  constexpr float gap = look.gap / 2;  // on each side of a panel
  auto at = MainUI::instance->popupRoot->toLocal(node().parent()->toWorld(node().pos()));
  Vector2 low = area_.min() + Vector2(at.x, at.y) + offset - offset_ - Vector2(gap, gap);
  return {low.x, low.y, area_.width + 2 * gap, area_.height + 2 * gap};
}
int AvoidOverlap::costAt(const Vector2& offset, Room& room) const { return room.costOf(room.partOf(boxAt(offset))); }

// Returns whether another panel is there. The room doesn't contain it yet if it is placed after this one.
bool AvoidOverlap::isTaken(const Vector2& offset) const {
  return shown_.any([&](auto& other) {
    return other && other.get() != this && other->placedArea_.width > 0 &&
           overlap(boxAt(offset), other->boxAt(other->offset_));
  });
}

void AvoidOverlap::place(Room& room) {
  if (area_.width <= 0) {
    placedArea_ = {};  // the place may be free again when the panel is next shown
    return;
  }
  float seenHeight = area_.height;
  area_.height = std::max(area_.height, growsTo);
  auto menu = WindowManager::get<MainMenuWindow>(false);
  bool isPart = !waits && menu && node().isBelow(menu->node());
  if (room.covers && (waits || !isAboveWindows())) {
    // If the device was rotated during a conversation, a part of the main screen has no new place yet, and would cover
    // buttons.
    bool hasPlace = placedArea_.width > 0;
    return setVisible(!waits && (hasPlace || !isPart));
  }
  if (isTouched()) return room.block(boxAt(offset_), Room::readCost);
  if (!inFight && isInFight()) {
    placedArea_ = {};
    return setVisible(false);
  }
  // A panel that the player may be about to press doesn't move. Parts of the main screen don't make way for later
  // panels, and those that can't be pressed return as close to their own position as possible.
  int cost = costAt(offset_, room);
  bool stays = cost == 0 || (isPart && cost_ == 0 && area_ == placedArea_);
  // Windows that open with the panel may be visible for a frame before they hide. While a field is being loaded, that
  // frame can take longer than a second.
  constexpr double settled = 1;
  constexpr int enoughPlacements = 3;
  bool isSettling = frameTime.sinceStart < appearedAt_ + settled || placements_ < enoughPlacements;
  bool returns = cost == 0 && isPart && (!isPressed_ || isSettling);
  ++placements_;
  auto spot = stays && !returns ? Room::Spot{offset_, 0} : room.best(boxAt({}));
  if (returns && isTaken(spot.offset)) spot = {offset_, 0};
  if (spot.cost > 0 && seenHeight < area_.height) {
    area_.height = seenHeight;  // without room for its final height, the panel has to move as it grows
    spot = room.best(boxAt({}));
  }
  // The panel doesn't move if the new place isn't free either.
  if (spot.cost > 0 && cost <= cost_ && area_ == placedArea_) spot = {offset_, cost};
  // Without a free place, a part of the main screen returns to its last one, even if a menu covers that. Elsewhere, it
  // would cover buttons.
  if (isPart && spot.cost >= Room::partCost) {
    auto last = lastFree_.screen == room.area.size() ? lastFree_.offset : Vector2();
    spot = {last, costAt(last, room)};
  }
  cost_ = spot.cost;
  if (cost_ == 0) lastFree_ = {spot.offset, room.area.size()};
  bool isSeen = cost_ == 0 || !waits || (cost_ < Room::partCost && !room.isFightCovered);
  placedArea_ = isSeen ? area_ : Box();
  setVisible(isSeen);
  if (!isSeen) return;
  room.isFightCovered |= waits && cost_ > 0;
  room.block(boxAt(spot.offset), Room::readCost);
  setOffset(spot.offset);
}

// A panel stays where it is while it is touched, or the press would be lost.
bool AvoidOverlap::isTouched() const {
  return std::ranges::any_of(input().touches(), [&](auto& touch) {
    auto found = nodeAt(touch.pos);
    return found && found->isBelow(node());
  });
}

bool AvoidOverlap::isInFight() {
  constexpr double calm = 3;  // seconds; keeps the panel from appearing between two fights
  auto hero = MainUI::hero();
  if (hero && hero->mainTarget()) calmAt_ = frameTime.sinceStart + calm;
  return frameTime.sinceStart < calmAt_;
}

// Returns whether the panel has its own canvas, in front of all windows.
bool AvoidOverlap::isAboveWindows() const { return !node().isBelow(MainUI::instance->mainCanvas->node()); }

void AvoidOverlap::resetPosition() {
  setOffset({});
  placedArea_ = {};
}

void AvoidOverlap::setOffset(const Vector2& offset) {
  offset_ = offset;
  Rect::of(node()).setAnchoredPos(*templatePos_ + offset);
}

void AvoidOverlap::setVisible(bool on) {
  isSeen_ = on;
  show(node(), on);
  if (auto popUp = node().get<PopUpBase>()) popUp->isClosingDelayPlay = on;
}

}  // namespace Kelvo
