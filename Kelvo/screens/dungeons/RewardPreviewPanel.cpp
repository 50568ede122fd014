/*
 * Turns reward ids into a preview that can be browsed by category. Set() resolves the ids into
 * contents_ and lists the categories that have something in them; a click on one calls
 * SelectRewardKind(), which fills the second grid from the same contents_. Set() does nothing
 * while the panel is inactive, so it has to be shown first. Show() forgets the ids, which makes
 * the next Set() build the lists again.
 */
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/rewards/RewardItemProvider.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RewardPreviewPanel, RewardCategoryCell)

using Kind = RewardTypeCategory;
using Contents = RewardPreviewPanel::Contents;

// --- content

Contents RewardPreviewPanel::contentsOf(const RewardItemProvider& rewards) {
  Contents things;
  // The member pointer picks the id to compare, and the type is compared too, so a pet and a
  // vehicle with equal ids are both kept.
  auto addOther = [&](const Ref<const RewardItem>& reward, Text RewardItem::* id) {
    if (!things.petsAndVehicles.any(
            [&](auto& known) { return known->type == reward->type && (*known).*id == (*reward).*id; }))
      things.petsAndVehicles.add(reward);
  };
  for (auto& reward : rewards.list()) {
    // The entry's own item data comes first, then that of its reward item. Rewards with neither,
    // such as points, are dropped below unless they are pets or vehicles.
    auto item = reward.itemData ? reward.itemData : reward.rewardItem ? reward.rewardItem->itemData() : nullptr;
    if (item) {
      if (!things.items.contains(item)) things.items.add(item);
    } else if (reward.rewardItem && reward.rewardItem->type == RewardItemType::Pet) {
      addOther(reward.rewardItem, &RewardItem::petId);
    } else if (reward.rewardItem && reward.rewardItem->type == RewardItemType::Vehicle) {
      addOther(reward.rewardItem, &RewardItem::vehicleId);
    }
  }
  return things;
}

static bool isOf(Ptr<const ItemData> item, Kind kind) { return GetWorldBossRewardKind(item->kindType) == kind; }

List<Kind> Contents::kinds() const {
  List<Kind> kinds = empty;
  // Walks the enum and not the items, so the categories come in enum order whatever the order of
  // the rewards. Pets and vehicles count as Etc: a single pet and no items gives just Etc.
  for (int kind = int(Kind::Equip); kind <= int(Kind::Etc); ++kind)
    if (items.any([&](auto& item) { return isOf(item, Kind(kind)); }) ||
        (Kind(kind) == Kind::Etc && !petsAndVehicles.isEmpty()))
      kinds.add(Kind(kind));
  return kinds;
}

List<Ptr<const ItemData>> Contents::itemsOf(Kind kind) const {
  auto found = items;
  found.removeIf([&](auto& item) { return !isOf(item, kind); });
  // Gear with the highest required level comes first, and the stable sort keeps the reward order
  // among equals: levels 10, 30, 10 become 30, 10, 10, with the two tens in their old order. Other
  // categories aren't sorted.
  if (kind == Kind::Equip || kind == Kind::Accessory)
    std::ranges::stable_sort(found, std::greater(), [](auto& item) { return item->reqLvMin; });
  return found;
}

List<Ref<const RewardItem>> Contents::petsAndVehiclesOf(Kind kind) const {
  // Has to agree with kinds(), which counts pets and vehicles under Etc alone.
  if (kind != Kind::Etc) return empty;
  auto found = petsAndVehicles;
  // Sorting by type keeps all pets together and all vehicles together.
  std::ranges::stable_sort(found, std::greater(), [](auto& reward) { return reward->type; });
  return found;
}

// --- RewardPreviewPanel

void RewardCategoryCell::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {120, look.line}, look.row);
  auto& text =
      stretch(addText(node, "text", look.normal, TextSide::Left), {0, 0}, {1, 1}, {look.gap, 0}, {look.gap, 0});
  shrinkToFit(text);
  node.get<RewardCategoryCell>()->tmp_text = text;
}

// Categories on the left, the items of the selected one on the right.
void RewardPreviewPanel::plain(Node& node) {
  using namespace PlainParts;
  // The categories take the left 40 percent of the width and the items the rest. Each side keeps a
  // strip of height head for its title, and its grid begins a gap below that.
  constexpr float minHeight = 220, head = 28, share = 0.4f;
  setFixedLayout(node, {look.column, minHeight}, look.row);
  auto& size = node.add<LayoutSize>();
  size.setMin({-1, minHeight});
  size.setFlexible({-1, 1});
  auto add = [&](Node& part, const char* name, Live<Label>& title, Live<SmartGrid>& grid, const Vector2& cell) {
    title = below(addText(part, "title", look.small, TextSide::Left), look.gap / 2, head, {look.gap, 0});
    shrinkToFit(*title);
    grid = addPlainGrid(part, name, cell);
    stretch(grid->scroll->node(), {0, 0}, {1, 1}, {look.gap, look.gap}, {0, head + look.gap});
  };
  auto& kinds = addPane(node, "kinds");
  stretch(kinds, {0, 0}, {share, 1});
  add(kinds, "list", tmp_WorldBossName, rewardCategoryGrid, {120, look.line});
  // Only says that there are no items, since there may be points.
  rewardCategoryGrid->setEmptyText("etcmsg", "nothings");
  hint = stretch(addText(node, "hint", look.small), {share, 0}, {1, 1}, {}, {look.gap, 0});
  hint->colour = look.faint;
  hint->setWraps(true);
  hint->setText("Tap a category to see its rewards");  // the items cover it
  auto& items = addPane(node, "items");
  stretch(items, {share, 0}, {1, 1}, {}, {look.gap, 0});
  objRewardInfoItemList = items;
  add(items, "things", tmp_RewardCategoryTitle, rewardItemListGrid, {180, look.icon});
  skipPlainFields(node, {"objCloseReward", "objCloseItemList", "objCloseItemList_bg"});
}

void RewardPreviewPanel::onWake() {
  GUIHelper::AddButtonHandler(objCloseReward, *this, [](RewardPreviewPanel& self) { self.Show(false); });
  for (auto& node : {objCloseItemList, objCloseItemList_bg})
    GUIHelper::AddButtonHandler(
        node, *this, [](RewardPreviewPanel& self) { SceneHelper::setActive(self.objRewardInfoItemList, false); });
}

void RewardPreviewPanel::Show(bool show) {
  SceneHelper::setActive(objRewardInfoItemList, false);
  // The next Set() then compares with no ids, so reopening with the same rewards still rebuilds
  // the lists and scrolls to the top.
  rewardIds_ = nullptr;
  WidgetBase::Show(show);
}

static Text nameOf(Kind kind) { return LocalStringMgr::getString("rewardtypecategory", toText(kind)); }

void RewardPreviewPanel::Set(const Text& title, const List<Text>& rewardIds) {
  if (!isActive()) return;
  if (tmp_WorldBossName) tmp_WorldBossName->setText(title);
  // Stores the new ids and compares the old ones in one step. Callers may repeat Set() at each
  // redraw: unchanged rewards leave an open item list alone. The title is set before this, since
  // two fields can share the same rewards.
  if (std::exchange(rewardIds_, rewardIds) == rewardIds) return;
  SceneHelper::setActive(objRewardInfoItemList, false);
  RewardItemProvider rewards;
  rewards.Set(rewardIds);
  contents_ = contentsOf(rewards);
  // Without any category there is nothing to tap, so the hint is hidden as well.
  SceneHelper::setActive(hint, !contents_.kinds().isEmpty());
  if (!rewardCategoryGrid) return;
  rewardCategoryGrid->show<RewardCategoryCell>(
      *this, contents_.kinds(), [](RewardPreviewPanel& self, auto kind, auto& cell) {
        if (cell.tmp_text) cell.tmp_text->setText(nameOf(kind));
        // kind is captured by value because the click comes long after this callback has returned.
        GUIHelper::SetButtonHandler(Live<Node>(cell.node()), self,
                                    [kind](RewardPreviewPanel& self) { self.SelectRewardKind(kind); });
      });
  rewardCategoryGrid->setPos(0);
}

static void showOther(ItemIconWidget& icon, const RewardItem& reward) {
  if (reward.type == RewardItemType::Pet) {
    // The icon takes whole records, so a temporary one is made with nothing but its type filled
    // in.
    auto pet = make<PetSchema>();
    pet->type = reward.petId;
    icon.Set(pet);
  } else {
    auto vehicle = make<VehicleSchema>();
    vehicle->type = reward.vehicleId;
    icon.Set(vehicle);
  }
}

void RewardPreviewPanel::SelectRewardKind(Kind kind) {
  if (tmp_RewardCategoryTitle) tmp_RewardCategoryTitle->setText(nameOf(kind));
  if (rewardItemListGrid) {
    auto items = contents_.itemsOf(kind);
    auto petsAndVehicles = contents_.petsAndVehiclesOf(kind);
    // One grid shows both lists, items first. With 5 items and 2 pets it has 7 cells, and index 5
    // shows petsAndVehicles[0]. The lists are captured by value, so the callback doesn't depend on
    // this function's locals.
    rewardItemListGrid->show<ItemIconWidget>(items.size() + petsAndVehicles.size(), [=](int idx, ItemIconWidget& icon) {
      if (idx < items.size())
        icon.Set(items[idx]->id, false);
      else
        showOther(icon, *petsAndVehicles[idx - items.size()]);
    });
    // The category shown before may have been scrolled down.
    rewardItemListGrid->setPos(0);
  }
  SceneHelper::setActive(objRewardInfoItemList, true);
}

}  // namespace Kelvo
