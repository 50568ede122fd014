/*
 * Turns rewards into nodes built from templates, for table rows with possible rewards as well as
 * for rewards already granted. The grid functions hide the frame and clear old entries first, then
 * call a Create() overload, which loads one template per part and passes it to AddObj(), the place
 * where frames are applied and null entries dropped. Table rows go through RowEntries, which
 * expands groups and falls back to pictures; granted rewards are split by partsOf(), which the
 * smart grid uses too. The last group of Set() overloads creates no nodes and fills existing
 * images and labels with the first part of a reward.
 */
#include "Kelvo/ui/game/RewardWidget.h"

#include <functional>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

using Entries = RewardWidget::Entries;

// --- single entries

static Live<Node> load(Live<Node> parent, const Text& name) {
  // Without an asset loader the result is null, which callers treat like a missing template.
  auto loader = AssetLoader::Instance;
  return loader ? loader->LoadUI(ResourcePath(format("UI/Reward/{0}.template", name)), parent, true) : nullptr;
}

// The type's name is part of the template name: Gold loads Reward_Gold, or Reward2_Gold with a
// background.
Live<Node> RewardWidget::loadPoint(Live<Node> parent, RewardType type, RewardPointType pointType) {
  return load(parent, format(pointType == RewardPointType::WithBg ? "Reward2_{0}" : "Reward_{0}", type));
}

Live<RewardWidget_Item> RewardWidget::loadItem(Live<Node> parent) {
  auto entry = load(parent, "Reward_Item");
  return entry ? entry->get<RewardWidget_Item>() : nullptr;
}

Live<Node> RewardWidget::CreatePoint(Live<Node> parent, RewardType type, int64_t min, int64_t max,
                                     RewardPointType pointType) {
  auto entry = DoCreate<RewardWidget_Point>(parent, type, pointType);
  if (!entry) return nullptr;
  ItemIconWidget::SetPoint(type, entry->icon);
  entry->Set(min, max);
  return entry->node();
}

Live<Node> RewardWidget::CreateMaterial(Live<Node> parent, const Ref<MaterialSchema>& material) {
  auto entry = load(parent, "Reward_Material");
  // The node is returned even if its template has no RewardWidget_Item; it is just not filled
  // then.
  if (auto widget = entry ? entry->get<RewardWidget_Item>() : nullptr) widget->Set(material);
  return entry;
}

void RewardWidget::DoDestroy(Live<Node> entry) {
  if (entry) destroyNow(*entry);
}

// Expects an entry that was loaded under the parent. Without a frame it stays there; with one, it
// moves into a new copy of the frame, and the list holds that copy instead. Either way one reward
// adds one element, so the list's size can serve as the number of entries.
void RewardWidget::AddObj(Live<Node> parent, Entries& entries, Live<Node> entry, Live<Node> frame) {
  if (!entry) return;
  if (!frame) {
    entries.add(entry);
    return;
  }
  auto& framed = copy(*frame, parent.get());
  // The frame was hidden before the grid was filled, so its copy must be switched on.
  framed.setActive(true);
  entry->setParent(&framed, false);
  Rect::of(*entry).setPivot({0.5f, 0.5f});
  Rect::of(*entry).fill();
  entries.add(framed);
}

// --- rows with possible rewards

static Ptr<const RewardData> rowOf(const Text& rewardId) {
  return rewardId.isEmpty() ? nullptr : Data::row<RewardTable>(rewardId);
}

// Points with a rate are worth a share of the experience for the team's level: at level 10, where
// the next level takes 10,000, a rate of 50% gives 5,000. Points without a rate, or a missing
// team, give the fixed minimum.
int64_t RewardWidget::amountOf(const RewardPoint& point) {
  auto team = point.rate > 0 ? Session::getTeamInfo() : nullptr;
  return team ? Reward::relativeExp(team->level(), point.rate) : point.min;
}

namespace {

// Collects the entries for the items of one table row. It lives for a single Create() call, so the
// set of picture types already shown starts empty for each row.
class RowEntries {
 public:
  RowEntries(Live<Node> parent, Live<Node> frame) : parent_(parent), frame_(frame) {}

  void add(const RewardData& row, const RewardItem& item) {
    bool isGroup = !item.group.isEmpty() && item.type == RewardItemType::ItemGroup;
    bool isQuestGroup = !item.group.isEmpty() && item.type == RewardItemType::ItemGroupQuest;
    if (isGroup) {
      // A group becomes one entry per member, and each entry carries the amounts of the whole
      // group.
      for (auto& one : Data::table<ItemTable>()->getItemsByGroup(item.group))
        keep(RewardWidget::CreateItem(parent_, one->id, item.min, item.max));
      return;
    }
    // The entry is created first and judged afterwards, because its icon tells whether the item
    // could be resolved. Pets and vehicles have neither an item nor a material on their icon, so
    // they end up as pictures.
    auto entry = RewardWidget::CreateItem(parent_, item, false);
    if (!entry || isQuestGroup || showsItem(*entry)) return keep(entry);
    // The entry is already a child of the parent. If it were merely left out of the list, it would
    // remain visible and the returned count would be too low.
    RewardWidget::DoDestroy(entry);
    // Pictures belong to the row, not to the item. A row without any adds nothing here, so such an
    // item leaves no entry at all.
    if (auto pictures = Data::row<ImgRewardBoxTable>(row.id)) addPictures(*pictures);
  }
  Entries made = empty;

 private:
  // Passes null on as well, since AddObj() ignores it.
  void keep(Live<Node> entry) { RewardWidget::AddObj(parent_, made, entry, frame_); }
  // An entry without a widget or icon can't be judged and is kept.
  static bool showsItem(Node& entry) {
    auto widget = entry.get<RewardWidget_Item>();
    return !widget || !widget->icon || widget->icon->item() || widget->icon->material();
  }
  // Adds each type of picture once, even if it stands for several items of the row.
  void addPictures(const ImgRewardBoxData& pictures) {
    // With the pictures Pet, Pet and Mount, the first pet of a row adds two entries, and a vehicle
    // after it adds none, as both types are in the set by then.
    for (auto& picture : pictures.items)
      if (shown_.add(picture->type)) keep(RewardWidget::CreateItem(parent_, picture->img));
  }

  Live<Node> parent_, frame_;
  Set<Text> shown_ = empty;
};

}  // namespace

// Points come before items, and each point shows its least amount: a range of 20 to 60 appears as
// 20.
Entries RewardWidget::Create(Live<Node> parent, Ptr<const RewardData> row, GridOption option, RewardPointType pointType,
                             Live<Node> frame) {
  if (!row) return empty;
  RowEntries entries(parent, frame);
  if (option != GridOption::ItemOnly)
    for (auto& point : row->points)
      AddObj(parent, entries.made, CreatePoint(parent, point->type, amountOf(*point), pointType), frame);
  if (option != GridOption::PointOnly)
    for (auto& item : row->items) entries.add(*row, *item);
  return entries.made;
}

// --- granted rewards

static int64_t crystalsOf(const RewardInfo& reward) { return reward.cashPurchased ? reward.cashPurchased->crystal : 0; }

namespace {

// A part of a reward that is shown as one entry.
struct Part {
  // Selects the template in Create(); SetSmartGrid() ignores it, as it uses one widget type for
  // all parts.
  bool isMaterial;
  std::function<void(RewardWidget_Item&)> show;
};

// Lists materials, items, pets and vehicles in this order. Points are left to the caller. The
// functions hold their own references to the records, so they can run after the reward itself has
// been released.
std::vector<Part> partsOf(const RewardInfo& reward, bool mergeItemsByType) {
  std::vector<Part> parts;
  auto add = [&](auto& what) { parts.push_back({false, [what](auto& entry) { entry.Set(what); }}); };
  auto addItem = [&](const Ref<ItemSchema>& item, int count) {
    parts.push_back({false, [=](auto& entry) { entry.Set(item, count); }});
  };
  for (auto& material : reward.materials) parts.push_back({true, [material](auto& entry) { entry.Set(material); }});
  if (mergeItemsByType) {
    // Keeps the first item of each type and counts the rest: Ring_01, Belt_01, Ring_01 becomes
    // Ring_01 with 2 and Belt_01 with 1. The merged entry therefore shows the properties of the
    // first item.
    Dict<ItemType, std::pair<Ref<ItemSchema>, int>> kinds = empty;
    for (auto& item : reward.items) {
      auto& [first, count] = kinds.getOrAdd(item->itemType());
      if (count++ == 0) first = item;
    }
    for (auto [type, kind] : kinds) addItem(kind.first, kind.second);
  } else {
    for (auto& item : reward.items) addItem(item, 1);
  }
  for (auto& pet : reward.pets) add(pet);
  for (auto& vehicle : reward.vehicles) add(vehicle);
  return parts;
}

}  // namespace

// Shows experience, points, bought crystals and then the parts. Experience and crystals come from
// their own records and are skipped when they are 0, while the listed points are added whatever
// their amount.
Entries RewardWidget::Create(Live<Node> parent, const Ref<RewardInfo>& reward, GridOption option,
                             RewardPointType pointType, bool mergeItemsByType, Live<Node> frame) {
  Entries made = empty;
  if (!reward) return made;
  auto addPoint = [&](RewardType type, int64_t amount) {
    AddObj(parent, made, CreatePoint(parent, type, amount, pointType), frame);
  };
  if (option != GridOption::ItemOnly) {
    if (reward->exp && reward->exp->gainExp > 0) addPoint(RewardType::Exp, reward->exp->gainExp);
    if (reward->points)
      for (auto& point : reward->points->vals) addPoint(point->type, point->point);
    if (auto bought = crystalsOf(*reward)) addPoint(RewardType::Crystal, bought);
  }
  if (option != GridOption::PointOnly)
    for (auto& part : partsOf(*reward, mergeItemsByType)) {
      auto entry = load(parent, part.isMaterial ? "Reward_Material" : "Reward_Item");
      if (auto widget = entry ? entry->get<RewardWidget_Item>() : nullptr) part.show(*widget);
      AddObj(parent, made, entry, frame);
    }
  return made;
}

// The count serves as both minimum and maximum, so the entry stands for a fixed amount.
Entries RewardWidget::Create(Live<Node> parent, const Counts& counts, Live<Node> frame) {
  Entries made = empty;
  for (auto [type, count] : counts) AddObj(parent, made, CreateItem(parent, type, count, count), frame);
  return made;
}

Entries RewardWidget::Create(Live<Node> parent, const List<ItemType>& types, Live<Node> frame) {
  Entries made = empty;
  for (auto type : types) AddObj(parent, made, CreateItem(parent, type, 1, 1), frame);
  return made;
}

// --- filling a grid

void RewardWidget::ClearGrid(LayoutGroup& grid, Live<Node> except) {
  // Nodes are destroyed at once, so the grid's child count is right again as soon as new entries
  // are added.
  for (auto* child : grid.node().children())
    if (child != except.get()) destroyNow(*child);
}

// The frame may be a child of the grid; it is hidden, but not removed.
static void begin(LayoutGroup& grid, const RewardGridRules& rules) {
  SceneHelper::setActive(rules.frame, false);
  // Were the frame cleared too, there would be nothing left for AddObj() to copy.
  if (rules.clearGrid) RewardWidget::ClearGrid(grid, rules.frame);
}

// A null row still clears the grid and returns 0. If the row has no items, the name and text
// labels are not touched.
int RewardWidget::SetGrid(Ptr<const RewardData> row, LayoutGroup& grid, RewardPointType pointType, GridOption option,
                          const RewardGridRules& rules) {
  begin(grid, rules);
  if (row && !row->items.isEmpty()) ItemDescTool::Build(row->items[0]->itemType, rules.name, rules.text);
  return Create(grid.node(), row, option, pointType, rules.frame).size();
}

// An empty or unknown id gives a null row, so the grid ends up empty unless the rules keep its
// entries.
int RewardWidget::SetGrid(const Text& rewardId, LayoutGroup& grid, RewardPointType pointType, GridOption option,
                          const RewardGridRules& rules) {
  return SetGrid(rowOf(rewardId), grid, pointType, option, rules);
}

int RewardWidget::SetGrid(const List<Text>& rewardIds, LayoutGroup& grid, RewardPointType pointType, GridOption option,
                          const RewardGridRules& rules) {
  begin(grid, rules);
  auto more = rules;
  // The grid has been cleared once above. Clearing again for each id would remove the entries of
  // the rows before it.
  more.clearGrid = false;
  int count = 0;
  for (auto& id : rewardIds) count += SetGrid(id, grid, pointType, option, more);
  return count;
}

int RewardWidget::SetGrid(const Counts& counts, LayoutGroup& grid, const RewardGridRules& rules) {
  begin(grid, rules);
  return Create(grid.node(), counts, rules.frame).size();
}

int RewardWidget::SetGrid(const List<ItemType>& types, LayoutGroup& grid, const RewardGridRules& rules) {
  begin(grid, rules);
  return Create(grid.node(), types, rules.frame).size();
}

// Counts an entry only if its template could be loaded, so the result matches what is visible.
int RewardWidget::SetGridPoints(LayoutGroup& grid, RewardPointType pointType,
                                std::initializer_list<std::pair<RewardType, int64_t>> points) {
  ClearGrid(grid);
  int count = 0;
  for (auto& [type, amount] : points)
    if (type != RewardType::None && CreatePoint(grid.node(), type, amount, pointType)) ++count;
  return count;
}

// Adds up the amounts before creating entries, so each type appears once. An id that is listed
// twice counts twice: gold of 20, 100 and 100 is shown as 220. Unknown ids add nothing.
int RewardWidget::SetPointGrid(const List<Text>& rewardIds, LayoutGroup& grid, RewardPointType pointType) {
  ClearGrid(grid);
  Dict<RewardType, int64_t> totals = empty;
  for (auto& id : rewardIds)
    if (auto row = rowOf(id))
      for (auto& point : row->points) totals.getOrAdd(point->type) += amountOf(*point);
  int count = 0;
  for (auto [type, total] : totals)
    if (CreatePoint(grid.node(), type, total, pointType)) ++count;
  return count;
}

// A null reward empties the grid, unless the rules say otherwise, and returns 0.
int RewardWidget::Set(const Ref<RewardInfo>& reward, LayoutGroup& grid, RewardPointType pointType, GridOption option,
                      const RewardGridRules& rules) {
  begin(grid, rules);
  return Create(grid.node(), reward, option, pointType, rules.mergeItemsByType, rules.frame).size();
}

// Items are not merged here, neither within a reward nor across rewards, because the default rules
// apply apart from clearing. Callers that want a fresh grid must call ClearGrid() first.
int RewardWidget::Set(const List<Ref<RewardInfo>>& rewards, LayoutGroup& grid, RewardPointType pointType,
                      GridOption option) {
  int count = 0;
  for (auto& reward : rewards) count += Set(reward, grid, pointType, option, {.clearGrid = false});
  return count;
}

int RewardWidget::SetSmartGrid(const Ref<RewardInfo>& reward, SmartGrid& grid, bool mergeItemsByType) {
  auto parts = reward ? partsOf(*reward, mergeItemsByType) : std::vector<Part>();
  // The function owns a copy of the parts, so the grid may keep it after this call has returned.
  grid.show<RewardWidget_Item>(int(parts.size()), [parts](int idx, auto& entry) { parts[idx].show(entry); });
  return int(parts.size());
}

// Adds the cells, the gaps between them and the padding. Four columns of 80 with a spacing of 10
// and a padding of 5 per side need 320 + 30 + 10 = 360. Both counts should be at least 1, as 0
// would subtract a gap.
Rect& RewardWidget::SetSize(GridLayout& grid, int columns, int rows) {
  auto& rect = Rect::of(grid.node());
  for (auto [axis, count] : {std::pair(Axis::Horizontal, columns), {Axis::Vertical, rows}})
    rect.setSize(axis, float(count) * along(axis, grid.cell()) + float(count - 1) * along(axis, grid.spacing()) +
                           grid.padding().total(axis));
  return rect;
}

// --- first part of a reward

void RewardWidget::Set(Ptr<const RewardItem> item, Live<Image> icon, Live<Label> count) {
  SceneHelper::setActive(icon, bool(item));
  GUIHelper::setText(count, "");
  if (!item) return;
  if (item->type == RewardItemType::Item) {
    if (auto row = item->itemData()) IconManager::setIcon(icon, *row);
    GUIHelper::setInt(count, item->min);
  } else if (item->type == RewardItemType::Pet) {
    if (auto row = Data::row<PetTable>(item->petId)) GUIHelper::setSprite(icon, row->icon);
  } else if (item->type == RewardItemType::Vehicle) {
    if (auto row = Data::row<VehicleTable>(item->vehicleId)) GUIHelper::setSprite(icon, row->icon);
  } else if (auto point = RewardTypeUtil::Convert(item->type); point != RewardType::None) {
    ItemIconWidget::SetPoint(point, icon);
    GUIHelper::setInt(count, item->min);
  }
}

// The first item wins over points, even if it has no number to show: a row with a pet and 100 gold
// shows the pet and an empty count.
void RewardWidget::Set(Ptr<const RewardData> row, Live<Image> icon, Live<Label> count) {
  if (row && !row->items.isEmpty()) return Set(Ptr<const RewardItem>(row->items[0].get()), icon, count);
  // The typed null selects the overload for items, which hides the icon and blanks the count.
  if (!row || row->points.isEmpty()) return Set(Ptr<const RewardItem>(), icon, count);
  SceneHelper::setActive(icon, true);
  ItemIconWidget::SetPoint(row->points[0]->type, icon);
  GUIHelper::setLong(count, amountOf(*row->points[0]));
}

// Icon and labels are reset before the row is checked, so a null or empty row leaves them blank.
// As above, items go before points.
void RewardWidget::Set(Ptr<const RewardData> row, Live<ItemIconWidget> icon, Live<Label> name, Live<Label> text) {
  if (icon) icon->Clear();
  GUIHelper::setText(name, "");
  GUIHelper::setText(text, "");
  if (!row) return;
  if (!row->items.isEmpty()) {
    auto& item = *row->items[0];
    if (icon) {
      icon->Set(item.itemType, false);
      SceneHelper::setActive(icon->tmp_num, true);
      // The icon shows the least amount, while the description below receives the whole range.
      GUIHelper::setInt(icon->tmp_num, item.min);
      icon->SetStrengthen(item.strengthen);
      icon->SetTier(item.tier);
    }
    GUIHelper::setText(name, ItemDescTool::BuildName(item.itemType));
    GUIHelper::setText(text, ItemDescTool::BuildRewardDesc(item.itemType, item.min, item.max));
  } else if (!row->points.isEmpty()) {
    auto& point = *row->points[0];
    // The amount appears in the text rather than on the icon.
    if (icon) icon->SetPoint(point.type, 0);
    GUIHelper::setText(name, StoreDescTool::BuildPointName(point.type));
    GUIHelper::setText(text, StoreDescTool::BuildGetPointText(point.type, amountOf(point)));
  }
}

// Picks the first kind that is present: items, materials, pets, vehicles, points, then bought
// crystals. This differs from the grid, where points lead and materials precede items.
void RewardWidget::Set(const Ref<RewardInfo>& reward, Live<Image> icon, Live<Label> name, Live<Label> text) {
  bool isEmpty = RewardInfoUtil::IsEmpty(reward);
  SceneHelper::setActive(icon, !isEmpty);
  GUIHelper::setText(name, "");
  GUIHelper::setText(text, "");
  if (isEmpty) return;
  auto showItem = [&](ItemType type, const Text& number) {
    if (auto row = Data::GetItemData(type)) IconManager::setIcon(icon, *row);
    GUIHelper::setText(name, ItemDescTool::BuildName(type));
    // The number follows the description: 4 pieces of a material end in x4, while a single item
    // passes an empty text.
    GUIHelper::setText(text, ItemDescTool::BuildDesc(type) + number);
  };
  auto showPoint = [&](RewardType type, int64_t amount) {
    ItemIconWidget::SetPoint(type, icon);
    GUIHelper::setText(name, StoreDescTool::BuildPointName(type));
    GUIHelper::setText(text, StoreDescTool::BuildGetPointText(type, amount));
  };
  // Serves pets and vehicles alike, since both records offer data() and a type that is the key of
  // their name. The name is set even if the table row is missing.
  auto showNamed = [&](auto& owned, const Text& names) {
    if (auto row = owned.data()) GUIHelper::setSprite(icon, row->icon);
    GUIHelper::setText(name, LocalStringMgr::getString(names, owned.type));
  };
  if (!reward->items.isEmpty())
    showItem(reward->items[0]->itemType(), "");
  else if (!reward->materials.isEmpty())
    showItem(reward->materials[0]->type(), format("x{0}", reward->materials[0]->num));
  else if (!reward->pets.isEmpty())
    showNamed(*reward->pets[0], "petnames");
  else if (!reward->vehicles.isEmpty())
    showNamed(*reward->vehicles[0], "vehiclenames");
  else if (reward->points && !reward->points->vals.isEmpty())
    showPoint(reward->points->vals[0]->type, reward->points->vals[0]->point);
  else if (auto bought = crystalsOf(*reward))
    showPoint(RewardType::Crystal, bought);
}

}  // namespace Kelvo
