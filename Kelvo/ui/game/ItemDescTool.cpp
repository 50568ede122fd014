/*
 * Builds the texts and icon paths of items by joining rows of the item tables with localized
 * strings. An item's strId is the key to both its name and its description. The name functions
 * first put together the plain name, with tier and strengthening where needed, and apply the grade
 * colour last, so one colour tag encloses the whole. Items without a row mostly yield their type
 * as text, or an empty text for descriptions.
 */
#include "Kelvo/ui/game/ItemDescTool.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemModelTable.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo::ItemDescTool {

static const Text names = "itemnames", phrases = "itemnametext";

static Text inGradeColour(const ItemData& item, const Text& text) {
  auto looks = Data::table<ItemUpgradeTable>();
  return looks ? format("<color=#{0}>{1}</color>", looks->GetItemColorString(item.grade), text) : text;
}

Text BuildName(ItemType type, bool hasColor, bool returnNull) {
  auto item = Data::GetItemData(type);
  if (!item) return toText(type);
  auto name = LocalStringMgr::getString(names, item->strId, returnNull);
  // A null name stays null instead of being wrapped in a colour tag, so the caller can still test
  // for it.
  return hasColor && !name.isAbsent() ? inGradeColour(*item, name) : name;
}

Text BuildName(const Text& itemId) { return LocalStringMgr::getString(names, itemId); }

static Text withStrengthen(const Text& name, int strengthen) {
  return LocalStringMgr::getFormat("itemstatus", "namewithstrengthen", {name, strengthen});
}

Text BuildNameWithStrengthen(const ItemSchema& item) {
  auto row = item.data();
  if (!row) return toText(item.itemType());
  // Uses the overload without colour, since the colour is added at the end.
  auto name = BuildName(row->strId);
  // Nothing is put between tier and name, so the tier text must bring its own space: "Keen " and
  // "Sword" give "Keen Sword".
  if (int tier = item.tier.value)
    name = GUIHelper::getTierString(tier) + LocalStringMgr::getString("itemtiers", std::to_string(tier)).str() +
           name.str();
  // Comes after the tier, so the pattern "{0} +{1}" receives the full name: "Keen Sword" and 5
  // give "Keen Sword +5".
  if (int strengthen = item.strengthen.value) name = withStrengthen(name, strengthen);
  return inGradeColour(*row, name);
}

Text BuildNameWithStrengthen(ItemType type, int strengthen) {
  auto name = BuildName(type, false);
  auto row = Data::GetItemData(type);
  return row && strengthen > 0 ? inGradeColour(*row, withStrengthen(name, strengthen)) : name;
}

Text BuildItemNameWithCount(ItemType type, int count) {
  return LocalStringMgr::getFormat(phrases, "count", {BuildName(type), count});
}

Text BuildRewardDesc(ItemType type, int min, int max) {
  // Amounts of 1 and 1 give "single", 3 and 3 "multi", 1 and 3 "range". All patterns get the same
  // arguments and use those they need.
  auto key = min < 2 && max < 2 ? "single" : min == max ? "multi" : "range";
  return format(LocalStringMgr::getString(phrases, key), BuildName(type), min, max);
}

Text BuildType(ItemType type) {
  return LocalStringMgr::getString("itemtypes", toText(Data::GetItemData(type)->kindType));
}
Text BuildKind(ItemKindType kind) { return LocalStringMgr::getString("itemkinds", toText(kind)); }
Text BuildGradeName(GradeType grade) { return toText(grade); }
Text BuildOption(int option) { return LocalStringMgr::getString("itemoptions", std::to_string(option)); }

static bool hasDesc(ItemKindType kind) {
  // The range relies on the order of the enum: a kind inserted between ExpPotion and SummonVehicle
  // gets a description too.
  return kind == ItemKindType::Rune || (kind >= ItemKindType::ExpPotion && kind <= ItemKindType::SummonVehicle) ||
         kind == ItemKindType::FatiguePotion;
}

Text BuildDesc(ItemType type) {
  auto item = Data::GetItemData(type);
  if (!item || !hasDesc(item->kindType)) return "";
  static const Text descs = "itemdesc";
  // The text of a fatigue potion has a placeholder for the amount, which is the item's exp, or "0"
  // if it has none.
  auto text = item->kindType == ItemKindType::FatiguePotion
                  ? LocalStringMgr::getFormatAllowNull(descs, item->strId, {item->exp ? item->exp->ToString2(0) : "0"})
                  : LocalStringMgr::getString(descs, item->strId, true);
  auto view = text.view();
  // Cuts line breaks at the end but keeps those inside. If the text has nothing else,
  // find_last_not_of() returns npos, and npos + 1 wraps to 0, which gives an empty text.
  return view.substr(0, view.find_last_not_of("\r\n") + 1);
}

Text BuildAffectLifeTime(ItemType type) {
  auto item = Data::GetItemData(type);
  auto skill = item && item->itemSkill > 0 ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  return skill ? TimeStringUtil::GetTimeString(skill->duration, TimeStringUtil::fmtStr().plain) : "";
}

Text BuildTicketRemainPerDay(int remainCountForToday, int totalCountPerDay) {
  return LocalStringMgr::getFormat(phrases, "ticketremainperday", {remainCountForToday, totalCountPerDay});
}
Text BuildFatiguePotionRemainPerDay(int remainCountForToday, int totalCountPerDay) {
  return LocalStringMgr::getFormat(phrases, "fatiguepotionremainperday", {remainCountForToday, totalCountPerDay});
}

void Build(ItemType type, Live<Label> name, Live<Label> desc) {
  if (name) name->setText(BuildName(type));
  if (desc) desc->setText(BuildDesc(type));
}

std::pair<TexturePath, TexturePath> getIcon(const ItemData& item, const RaceType& race) {
  // Items can share the model of another item through modelId; without one, the item's own id is
  // the key.
  auto model = Data::row<ItemModelTable>(item.modelId != ItemType() ? item.modelId : item.id);
  // Also guarantees that the first entry, used as the default below, exists.
  if (!model || model->equipInfos.isEmpty()) return {};
  for (auto& look : model->equipInfos) {
    // An entry without races ends the search, and the first entry is used.
    if (look->races.isAbsent()) break;
    // A fitting entry without an icon is passed over, so a later one can still match.
    if (look->races.contains(race) && !look->icon1.isAbsent()) return {look->icon1, look->icon2};
  }
  return {model->equipInfos[0]->icon1, model->equipInfos[0]->icon2};
}

std::pair<TexturePath, TexturePath> getIcon(const ItemData& item) { return getIcon(item, Session::raceType()); }

TexturePath getSlotIconPath(int buffType) {
  // Both ends of the range are valid slots. Other numbers give a null path, since the number goes
  // straight into the file name.
  if (buffType < int(BuffItemSlotType::Cook_Atk) || buffType > int(BuffItemSlotType::Alchemy_Immune)) return {};
  return TexturePath(format("Icon/EquipNEtc_sprite/icon_buff_{0}.png", buffType));
}

}  // namespace Kelvo::ItemDescTool
