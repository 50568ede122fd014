/*
 * Keeps the chosen names for each category, lists the names that can be chosen, and tests things
 * against them. A name is the text of an enum value, and namesOf tells which enum belongs to a
 * category; sameName links categories to item kinds and material types that are spelled alike.
 * Stored text passes through read, which drops what no longer applies, then set, which keeps names
 * unique, then sort. For matching, picks finds the category of an item, stack, pet or vehicle and
 * looks up its name there; equipment goes through fits, which checks several names at once.
 */
#include "Kelvo/screens/items/filters/ItemFilterRules.h"

#include <algorithm>
#include <optional>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Split.h"

namespace Kelvo {

using Rules = ItemFilterRules;
using Category = Rules::CategoryType;
using Names = Rules::Names;

// Returns the value of another enum that has the same name.
template <class To, class From>
static std::optional<To> sameName(From value) {
  To found{};
  auto name = nameOf(value);
  if (name.empty() || !tryParseEnum(name, false, found)) return {};
  return found;
}

// Returns the enum that contains the names used in a category, or null.
static const EnumNames* namesOf(Category category) {
  // Groups such as Equip and Material have no names of their own and end in the null below, so
  // callers that may get a group must check for it.
  if (Rules::isEquipment(category)) return &enumNames<Rules::EquipType>();
  if (Rules::isItemKind(category) || Rules::isMaterialKind(category)) return &enumNames<ItemType>();
  switch (category) {
    case Category::Consumable:
      return &enumNames<Rules::PetVehicleConsumableType>();
    case Category::Pet:
    case Category::Vehicle:
      return &enumNames<Rules::PetVehicleType>();
    case Category::CostumeKindType:
      return &enumNames<CostumeKindType>();
    default:
      return nullptr;
  }
}

// A row in this table is enough to disable the kind; its contents do not matter.
static bool isDisabled(ItemKindType kind) { return bool(Data::row<DisabledKindTypeTable>(kind)); }

// --- categories

bool Rules::isEquipment(Category category) { return category >= Category::Armor && category <= Category::Weapon; }
// These tests are ranges, so they depend on the order of CategoryType. A category added between
// Box and Quest counts as an item kind, and must have a namesake in ItemKindType, because
// choicesOf uses the result of sameName unchecked. The same holds for material kinds and
// MaterialType.
bool Rules::isItemKind(Category category) { return category >= Category::Box && category <= Category::Quest; }
bool Rules::isMaterialKind(Category category) {
  return category >= Category::Additive && category <= Category::Leather;
}

// A category outside the three ranges is its own group, and so are the groups themselves. That is
// why categoriesOf has to exclude the group it was asked for.
Category Rules::groupOf(Category category) {
  return isEquipment(category)      ? Category::Equip
         : isItemKind(category)     ? Category::Consumable
         : isMaterialKind(category) ? Category::Material
                                    : category;
}

List<Category> Rules::categoriesOf(Category group) {
  List<Category> found = empty;
  for (auto& [name, value] : enumNames<Category>().entries()) {
    auto category = Category(value);
    // Only item kinds can be left out as disabled; equipment and materials are not looked up.
    auto kind = isItemKind(category) ? sameName<ItemKindType>(category) : std::nullopt;
    bool isLeftOut = category == Category::ExpPet || (kind && isDisabled(*kind));
    if (category != group && groupOf(category) == group && !isLeftOut) found.add(category);
  }
  return found;
}

// --- choices

static Names namesBetween(const EnumNames& all, int first, int end) {
  // The end is not included, and the values between must be consecutive, since each one is turned
  // into a name.
  Names found = empty;
  for (int value = first; value < end; ++value) found.add(all.nameOf(value));
  return found;
}

static Names itemsOf(ItemKindType kind) {
  Names found = empty;
  if (isDisabled(kind)) return found;
  for (auto& row : Data::table<ItemTable>()->getItemsByKindType(kind))
    if (!row->disabled && !row->GetFlag(ItemFlag::NoFilter) && !row->GetFlag(ItemFlag::NoSell))
      found.add(toText(row->id));
  return found;
}

static Names itemsOf(MaterialType type) {
  Names found = empty;
  for (auto [id, row] : Data::table<MaterialTypeTable>()->GetAll())
    if (row->materialType == type) found.add(toText(id));
  return found;
}

// Returns the kinds for which there are costumes.
static Names costumeKinds() {
  // The set removes duplicates, as many costumes can share a kind. Walking through the enum
  // afterwards gives its order, and skips the value 0.
  Set<CostumeKindType> used = empty;
  for (auto [id, row] : Data::table<CostumeKindTypeTable>()->GetAll()) used.add(row->costumeKindType);
  Names found = empty;
  for (auto& [name, value] : enumNames<CostumeKindType>().entries())
    if (value != 0 && used.has(CostumeKindType(value))) found.add(name);
  return found;
}

Names Rules::choicesOf(Category category) {
  if (isItemKind(category)) return itemsOf(*sameName<ItemKindType>(category));
  if (isMaterialKind(category)) return itemsOf(*sameName<MaterialType>(category));
  if (category == Category::CostumeKindType) return costumeKinds();
  auto all = namesOf(category);
  // Takes the number of entries as the end, which works for enums whose values run from 0 without
  // gaps. Groups without an enum offer nothing.
  return all ? namesBetween(*all, 0, int(all->entries().size())) : Names(empty);
}

// A column runs from its first value up to the first value of the next, so column 0 starts at C
// and stops before Archer. The last column has no successor and ends with Option_4. New values of
// EquipType must be placed inside the right stretch.
Names Rules::equipChoices(int column) {
  using enum EquipType;
  static constexpr EquipType first[] = {C, Archer, Strengthen_0_5, Option_0};
  int end = column + 1 < equipColumns ? int(first[column + 1]) : int(Option_4) + 1;
  return namesBetween(enumNames<EquipType>(), int(first[column]), end);
}

// --- selected choices

bool Rules::isOn(Category category, const Text& name) const {
  // Searches without creating an entry, so asking about a category leaves the rules unchanged.
  auto found = names.find(category);
  return found != names.end() && found->second.contains(name);
}

void Rules::set(Category category, const Text& name, bool on) {
  // Keeps each name at most once in a list, and avoids creating an entry just to switch something
  // off. Removing the last name leaves an empty list behind, which isComplete accepts.
  if (isOn(category, name) == on) return;
  auto& list = names[category];
  if (on)
    list.add(name);
  else
    list.remove(name);
}

void Rules::sort() {
  for (auto& [category, list] : names) {
    if (category > Category::Vehicle) continue;
    // The enum is used without a check for null, so each category up to Vehicle that has an entry
    // must be one for which namesOf finds an enum. When loading, read ensures this by skipping the
    // others.
    auto place = [all = namesOf(category)](const Text& name) {
      int value = 0;
      all->find(name, false, value);
      return value;
    };
    std::ranges::stable_sort(list, {}, place);
  }
}

bool Rules::isComplete(Category equipment) const {
  auto found = names.find(equipment);
  // Choosing nothing is allowed and picks nothing. Once something is chosen, each column needs a
  // choice: C, Archer and Strengthen_0_5 alone are incomplete, because the number of slots is open
  // and fits would reject every item.
  if (found == names.end() || found->second.isEmpty()) return true;
  for (int column = 0; column < equipColumns; ++column)
    if (!equipChoices(column).any([&](auto& name) { return found->second.contains(name); })) return false;
  return true;
}

// --- stored form, one line per category: "Armor/C;Archer;Strengthen_0_5;Option_1;"

Text Rules::write() const {
  std::string text;
  for (auto& [category, list] : names) {
    text += toText(category) + "/";
    for (auto& name : list) text += name.str() + ";";
    text += "\n";
  }
  return text;
}

ItemFilterRules Rules::read(const Text& stored) {
  Rules rules;
  auto costumes = costumeKinds();
  for (auto line : split(stored, "\n")) {
    auto parts = split(line, "/");
    Category category{};
    // A line that cannot be understood is skipped, and the rest is still read. The same goes below
    // for categories without names and for disabled kinds.
    if (parts.size() < 2 || !tryParseEnum(parts[0], false, category)) continue;
    auto all = namesOf(category);
    auto kind = sameName<ItemKindType>(category);
    if (!all || (kind && isDisabled(*kind))) continue;
    for (auto word : split(parts[1], ";")) {
      int value = 0;
      // A word may be a number or a name. In "Armor/C;Archer;C;" the second C has no effect,
      // because set ignores names that are already on.
      if (word.empty() || (!tryParse(word, value) && !all->find(word, false, value))) continue;
      // In a small enum a number without a name is dropped. Large enums may have values without
      // names, which are kept as numbers.
      if (!all->isLarge() && all->nameOf(value).empty()) continue;
      Text name = enumText(*all, value);  // a stored number becomes a name if the item has one by now
      if (category != Category::CostumeKindType || costumes.contains(name)) rules.set(category, name, true);
    }
  }
  rules.sort();
  return rules;
}

// --- matching

static bool fits(const ItemSchema& item, const ItemData& row, const Names& names) {
  constexpr int levels = 5;  // levels of strengthening in each choice
  static constexpr std::string_view strengths[] = {"Strengthen_0_5", "Strengthen_6_10", "Strengthen_11_15"};
  // Levels 0 to 5 give index 0, 6 to 10 give 1, and 11 to 15 give 2. Subtracting 1 puts 5 and 10
  // in the lower range, and max keeps level 0 from going negative. Level 16 gives 3, which is past
  // the end and matches no choice.
  size_t strength = std::max(0, item.strengthen.value - 1) / levels;
  // Slot grades count from 0, so grade 2 means three slots and needs "Option_3". A grade at or
  // above the maximum stands for no slots, "Option_0".
  int grade = item.optionSlotGrade, slots = grade < ItemSchema::MaxTotalSlotCount ? grade + 1 : 0;
  if (!names.contains((item.unidentified() ? "Unidentified_" : "") + toText(row.grade)) ||
      !names.contains("Option_" + std::to_string(slots)) || strength >= std::size(strengths) ||
      !names.contains(strengths[strength]))
    return false;
  auto races = row.getAvailableRaces();
  // A list that is absent, unlike an empty one, matches nothing.
  if (races.isEmpty()) return !races.isAbsent();  // an empty list stands for all classes
  // One race whose class is chosen is enough.
  return races.any([&](auto& race) {
    auto chr = Data::GetChrData(race);
    return chr && names.contains(toText(chr->classType));
  });
}

static std::optional<Category> categoryOf(const ItemData& row) {
  // The slot is tested before the kind, so that a weapon whose kind is Equip does not count as
  // armor.
  if (row.slot == ItemSlotType::Equip_Weapon) return Category::Weapon;
  if (row.kindType == ItemKindType::Accessory) return Category::Accessory;
  if (row.kindType == ItemKindType::Equip) return Category::Armor;
  return {};
}

// Returns the category of a stack.
static std::optional<Category> categoryOf(const MaterialSchema& stack) {
  auto row = stack.data();
  auto category = row ? sameName<Category>(row->kindType) : std::nullopt;
  // Material is only a group in the rules, so such a stack needs its material type to find the
  // category. Other kinds already share their name with a category.
  if (category != Category::Material) return category;
  auto type = Data::row<MaterialTypeTable>(stack.type());
  return type ? sameName<Category>(type->materialType) : std::nullopt;
}

static Text feedName(ItemType type) {
  // Relies on PetVehicleConsumableType listing the feed items from 0 in the same order as ItemType
  // does from PetExp_1 on.
  auto number = int(type) - int(ItemType::PetExp_1);
  return Text(nameOf(Rules::PetVehicleConsumableType(number)));
}

bool Rules::picks(WidgetType purpose, const ISchema& thing) const {
  using enum WidgetType;
  if (auto* item = dynamic_cast<const ItemSchema*>(&thing)) {
    auto row = item->data();
    // Costumes are items too, but when selling them only their kind counts, not grade, class or
    // strengthening.
    if (purpose == CostumeSell) {
      auto costume = Data::row<CostumeKindTypeTable>(item->itemType());
      return costume && isOn(Category::CostumeKindType, toText(costume->costumeKindType));
    }
    // Feeding and selling from the bag both accept equipment. For selling pets or vehicles the
    // category stays empty, and the item is not picked.
    auto category = row && purpose <= InventorySell ? categoryOf(*row) : std::nullopt;
    auto found = category ? names.find(*category) : names.end();
    return found != names.end() && fits(*item, *row, found->second);
  }
  if (auto* stack = dynamic_cast<const MaterialSchema*>(&thing)) {
    // Purposes before InventorySell are for feeding, where a stack counts only as feed. From there
    // on, only selling from the bag accepts stacks.
    if (purpose < InventorySell) return isOn(Category::Consumable, feedName(stack->type()));
    auto category = purpose == InventorySell ? categoryOf(*stack) : std::nullopt;
    return category && isOn(*category, toText(stack->type()));
  }
  // The row is auto because pets and vehicles have different tables. A missing row matches
  // nothing.
  auto isOfGrade = [&](Category category, auto row) { return row && isOn(category, toText(row->grade)); };
  if (auto* pet = dynamic_cast<const PetSchema*>(&thing))
    return purpose == PetSell && isOfGrade(Category::Pet, pet->data());
  if (auto* vehicle = dynamic_cast<const VehicleSchema*>(&thing))
    return purpose == VehicleSell && isOfGrade(Category::Vehicle, vehicle->data());
  return false;
}

}  // namespace Kelvo
