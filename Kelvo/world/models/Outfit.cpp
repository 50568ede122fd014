/*
 * Turns worn items into a list with at most one part of each type. The items are sorted by slot
 * and replaced by their table rows, which the costume rules may reorder and filter. Then the rows
 * offer their parts in turn, and the first to offer a type keeps it. The defaults of the race come
 * last, because they may only fill the types that are still free.
 */
#include "Kelvo/world/models/Outfit.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

using Rows = List<Ptr<const ItemData>>;

bool has(const Outfit::Parts& parts, PartType type) {
  return parts.any([type](auto& part) { return part.partType == type; });
}

// Returns single costumes, then the set, then equipment, with the given order kept inside the
// groups. Rows that are neither costume nor equipment are dropped, and of several sets the last
// one counts. For example, armour, set and wings become wings, set, armour.
Rows costumesFirst(const Rows& worn) {
  Rows costumes = empty, equipment = empty;
  Ptr<const ItemData> set;
  for (auto& item : worn) {
    if (item->isCostume() && item->slot == ItemSlotType::Costume_Set)
      set = item;
    else if (item->isCostume())
      costumes.add(item);
    else if (item->isEquip())
      equipment.add(item);
  }
  if (set) costumes.add(set);
  costumes.addAll(equipment);
  return costumes;
}

// If a hair costume is worn, it alone decides.
bool hidesFace(const Rows& worn, RaceType race) {
  bool hidden = false;
  for (auto& item : worn) {
    auto parts = item->getEquip(race);
    bool hides = parts.any([](auto& part) { return part->partType == PartType::Face && part->resrcPath.isAbsent(); });
    // Returns at once, even if an earlier row has already set hidden. A hair costume without parts
    // for this race decides nothing, and the loop goes on.
    if (item->slot == ItemSlotType::Costume_Hair && !parts.isAbsent()) return hides;
    hidden |= hides;
  }
  return hidden;
}

}  // namespace

int Outfit::compareItemSlot(const ItemSchema* l, const ItemSchema* r) {
  if (!l || !r) Logger::error(format("l:{0} r:{1}", l != nullptr, r != nullptr));
  auto slotOf = [](const ItemSchema* item) {
    auto row = item ? item->data() : nullptr;
    // An item whose row is missing also counts as slot 0, but isn't logged.
    return row ? int(row->slot) : 0;
  };
  return slotOf(l) - slotOf(r);
}

bool Outfit::CheckEquipInfo(const Parts& preEquips, const List<Ref<const EquipInfo>>& equipsToAdd) {
  return equipsToAdd.any([&](auto& part) {
    // A facial animation passes even if preEquips has one already; AddEquipInfo then drops the
    // second.
    return part->partType == PartType::FacialAni || (!has(preEquips, part->partType) && !part->resrcPath.isAbsent());
  });
}

void Outfit::AddEquipInfo(Parts& equips, const EquipInfo& equip) {
  if (has(equips, equip.partType)) return;
  if (equip.partType == PartType::FacialAni || !equip.resrcPath.isAbsent()) equips.add(equip);
}

void Outfit::AddEquipInfo(Parts& equips, PartType partType, const ResourcePath& resourcePath,
                          const List<Text>& attachto) {
  if (has(equips, partType)) return;
  EquipInfo equip;
  equip.partType = partType;
  equip.resrcPath = resourcePath;
  equip.attachto = attachto;
  equips.add(equip);
}

Outfit::Parts Outfit::choose(const ChrData& chr, List<Ref<ItemSchema>> items, Order order) {
  // The sort is stable, so of two items in the same slot the one that the caller listed first
  // wins.
  std::stable_sort(items.begin(), items.end(), [](auto& l, auto& r) { return compareItemSlot(l.get(), r.get()) < 0; });
  Rows worn = empty;
  for (auto& item : items)
    if (auto row = item ? item->data() : nullptr) worn.add(row);
  bool showsFace = true;
  if (order == Order::CostumesFirst) {
    worn = costumesFirst(worn);
    showsFace = !hidesFace(worn, chr.id);
    // Masks have to go too, or they would claim the face that is meant to be hidden.
    if (!showsFace) worn.removeIf([](auto& item) { return item->slot == ItemSlotType::Costume_Face; });
  }

  Parts parts = empty;
  for (auto& item : worn) {
    auto offered = item->getEquip(chr.id);
    // A row that passes can still have some of its parts refused by AddEquipInfo.
    if (!CheckEquipInfo(parts, offered)) continue;
    for (auto& part : offered) AddEquipInfo(parts, *part);
  }
  auto& model = chr.model();
  if (auto meshes = model.defaultmeshes) {
    // This overload doesn't check the path, so a default mesh without one still takes up its type
    // with an empty part.
    AddEquipInfo(parts, PartType::Head, meshes->head, {});
    if (showsFace) AddEquipInfo(parts, PartType::Face, meshes->face, {});
    AddEquipInfo(parts, PartType::Body, meshes->body, {});
    AddEquipInfo(parts, PartType::Hand, meshes->hand, {});
    AddEquipInfo(parts, PartType::Foot, meshes->foot, {});
    AddEquipInfo(parts, PartType::Weapon, meshes->weapon, meshes->weaponAttachTo);
  }
  // The default meshes have already taken the type Weapon, so a default weapon of that type is
  // used just for races without default meshes.
  if (auto weapon = model.defaultWeapon; weapon && !has(parts, weapon->partType)) parts.add(*weapon);
  std::stable_sort(parts.begin(), parts.end(), [](auto& l, auto& r) { return l.partType < r.partType; });
  return parts;
}

}  // namespace Kelvo
