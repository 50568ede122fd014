/*
 * Shows in a window's list how a request went for each item. SentItems keeps the items of the last
 * request until a deadline, and the window merges them with its current selection. In the cells,
 * Set() changes only the icon and PlayEffect() only the effects, so a redraw can leave a running
 * effect alone.
 */
#include "Kelvo/screens/enhancement/ResultListItems.h"

#include "engine/ui/Plain.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ItemMultiReidentifyListItem, ItemSlotAddResultListItem)

using SceneHelper::setActive;

void SentItems::set(const List<Ref<ItemSchema>>& items) {
  items_ = items;
  // Each call starts the time anew. clear() comes through here too, but with an empty list there
  // is nothing to show until the deadline.
  until_ = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(shownSeconds);
}

List<Ref<ItemSchema>> SentItems::items() const {
  // The deadline is checked on reading; no timer empties items_, so a window has to redraw at
  // until() to drop them.
  return TimeUtil::GetCurrentTick() < until_ ? items_ : List<Ref<ItemSchema>>(empty);
}

List<Ref<ItemSchema>> SentItems::followedBy(const List<Ref<ItemSchema>>& selected) const {
  // With A and B sent and B and C selected, the result is A, B, C.
  auto all = items();
  for (auto& item : selected)
    if (!all.contains(item)) all.add(item);
  return all;
}

// --- plain templates

static Live<ItemIconWidget> addIcon(Node& node) {
  PlainParts::setFixedLayout(node, Vector2::one * 80);
  auto& icon = addPlain<ItemIconWidget>(node, "icon");
  Rect::of(icon.node()).fill();
  return icon;
}

static Live<Node> addMark(Node& node, const char* name, const Colour& colour) {
  auto& mark = PlainParts::addPlate(node, name, colour, look.round);
  mark.node().setActive(false);
  return mark.node();
}

// Both are translucent, so a mark doesn't hide the icon.
constexpr Colour green{0.25f, 0.8f, 0.35f, 0.3f}, grey{0.02f, 0.03f, 0.05f, 0.5f};

void ItemMultiReidentifyListItem::plain(Node& node) {
  icon = addIcon(node);
  successEff = addMark(node, "success", green);
  LevelEffects::addSparks(*successEff, look.title);
}

void ItemSlotAddResultListItem::plain(Node& node) {
  icon = addIcon(node);
  tryEff = addMark(node, "try", grey);
  successEff = addMark(node, "success", green);
  LevelEffects::addSparks(*successEff, look.title);
}

// --- content

void ItemMultiReidentifyListItem::Set(const Ref<ItemSchema>& item) {
  if (icon) icon->Set(item);
}

void ItemMultiReidentifyListItem::PlayEffect() {
  if (!successEff) return;
  // Switching it off first restarts an effect that is still active from the last time.
  setActive(successEff, false);
  setActive(successEff, true);
  // The node belongs to the cell and is used again, so it must not be destroyed when the effect
  // ends.
  EffectAutoDestroy::Init(*successEff, {.battleResrcPool = false, .shouldDestroy = false});
}

void ItemMultiReidentifyListItem::onDisable() { setActive(successEff, false); }

void ItemSlotAddResultListItem::Set(const Ref<ItemSchema>& item) {
  if (icon) icon->Set(item);
}

void ItemSlotAddResultListItem::PlayEffect(Result result) {
  // Both go off first, so that the same result twice in a row starts its effect again. None leaves
  // both off.
  for (auto& effect : {tryEff, successEff}) setActive(effect, false);
  setActive(tryEff, result == Result::Try);
  setActive(successEff, result == Result::Success);
}

}  // namespace Kelvo
