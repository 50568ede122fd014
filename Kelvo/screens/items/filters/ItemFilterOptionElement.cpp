/*
 * Builds and fills one cell of a grid, which has two looks: a button that opens a category, or a
 * choice with a picture, a name and sometimes a check box. SetCategory and SetElement first switch
 * to the right look. Choices of items and materials then take their name and icon from the item
 * table, while the names of other choices go through labelOf for the text and GetIconPath for the
 * picture. The cell keeps no rules itself: clicks and ticks go to the callback that the caller
 * passed in.
 */
#include "Kelvo/screens/items/filters/ItemFilterOptionElement.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(ItemFilterOptionElement)

using Rules = ItemFilterRules;
using Category = Rules::CategoryType;

// Starts the name of each grade for unidentified equipment. It must match the prefix with which
// ItemFilterRules builds such names when it tests an item.
static constexpr std::string_view unidentified = "Unidentified_";

void ItemFilterOptionElement::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  auto& main = addPane(node, "main");
  objMain = main;
  tabCheck = addPlain<TabMenu>(main, "check");
  Rect::of(tabCheck->node()).fill();
  tabCheck->off[0]->get<Image>()->bare = look.row;
  // The tab's own text goes, because tmpIconText shows the name beside the icon instead.
  destroyNow(*tabCheck->node().findBelow("Text"));
  constexpr float size = 32;
  icon = addPicture(main, "icon", {}, Vector2::one * size, {0, 0, 0, 0});
  pin(icon->node(), {0, 0.5f}, {look.gap / 2, 0});
  tmpIconText = addLine(main, "name", {0, 0}, {1, 1}, size + look.gap, look.gap / 2);
  tmpIconText->setWraps(true);

  btnCategory = addTextButton(node, "category", {}, {}, "");
  objCategory = btnCategory->node();
  Rect::of(*objCategory).fill();
  tmpTabText = btnCategory->node().findBelow("text")->get<Label>();
  tmpTabText->setWraps(true);
}

void ItemFilterOptionElement::show(bool isCategory) {
  SceneHelper::setActive(objMain, !isCategory);
  SceneHelper::setActive(objCategory, isCategory);
}

// Does nothing if the template has no such label. Tags are cut here, so callers can pass localized
// text as it is.
static void setText(Live<Label> label, const Text& text) {
  if (label) label->setText(ItemFilterOptionElement::StringTagRemove(text));
}

void ItemFilterOptionElement::SetCategory(Category category, Callback<> onClick) {
  show(true);
  if (btnCategory) GUIHelper::SetButtonHandler(btnCategory, *this, [onClick](ItemFilterOptionElement&) { onClick(); });
  setText(tmpTabText, LocalStringMgr::getString("ItemFilterCategory", toText(category)));
}

// --- choices

static Text labelOf(Category category, const Text& name) {
  auto text = [](const char* kind, const Text& key) { return LocalStringMgr::getString(kind, key); };
  if (category == Category::Consumable) return text("ItemFilterMaterial", name);
  if (category == Category::CostumeKindType) return text("CostumeKind", name);
  if (!Rules::isEquipment(category)) return text("ItemFilterPetVehicle", name);
  auto what = text("ItemFilterCategory", toText(category));
  // "Unidentified_C" has no text of its own: it uses the text for "C", and the word for
  // "Unidentified" is put before the category that is filled in.
  if (!name.view().starts_with(unidentified)) return LocalStringMgr::getFormat("ItemFilterEquip", name, {what});
  what = text("ItemFilterEquip", "Unidentified") + " " + what;
  return LocalStringMgr::getFormat("ItemFilterEquip", name.view().substr(unidentified.size()), {what});
}

void ItemFilterOptionElement::SetElement(Category category, const Text& name) {
  show(false);
  if (Rules::isItemKind(category) || Rules::isMaterialKind(category)) {
    int number = 0;
    // Rules keep an item by its enum name, or by its number if it has no name, so both forms must
    // be understood here.
    auto type = tryParse(name, number) ? ItemType(number) : parseEnum<ItemType>(name);
    // An item without a row in the table still gets a cell, with an empty icon path and the bare
    // name or number as its text.
    auto row = Data::GetItemData(type);
    GUIHelper::setSprite(icon, row ? ItemDescTool::getIcon(*row).first : TexturePath());
    setText(tmpIconText, row ? ItemDescTool::BuildName(type, false) : name);
  } else {
    GUIHelper::setSprite(icon, GetIconPath(category, name));
    setText(tmpIconText, labelOf(category, name));
  }
}

void ItemFilterOptionElement::SetElement(Category category, const Text& name, bool isOn, Callback<bool> onTick) {
  SetElement(category, name);
  if (!tabCheck) return;
  tabCheck->setSelected(isOn);
  // Filling the same cell again must replace the old handler. Otherwise one click would flip the
  // tab twice and also report the name shown before.
  tabCheck->callback.clear();
  tabCheck->callback.add(*this, [onTick](ItemFilterOptionElement&, TabMenu& tab) {
    // The tab is flipped first, so that onTick receives the new state.
    tab.setSelected(!tab.selected());
    onTick(tab.selected());
  });
}

// --- icons

static std::string equipPicture(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> classes[] = {
      {"Archer", "shadowarrow"}, {"Crusader", "crusader"}, {"Healer", "panacea"},     {"Warrior", "barbarian"},
      {"Wizard", "darkwizard"},  {"Warlock", "darkmage"},  {"Knight", "swordmaster"}, {"Saint", "saint"}};
  for (auto& [type, picture] : classes)
    if (name == type) return "class_" + std::string(picture);
  if (name.starts_with("Strengthen_")) return "equip_strengthen";
  // Keeps what follows the first underscore: "Option_3" gives "equip_slot03".
  if (name.starts_with("Option_")) return "equip_slot0" + std::string(name.substr(name.find('_') + 1));
  // Identified and unidentified grades share a picture: "C" and "Unidentified_C" both give
  // "grade_c".
  if (name.starts_with(unidentified)) name.remove_prefix(unidentified.size());
  return "grade_" + lower(name);
}

// Maps both "CostumeHatNormal" and "CostumeHatPremium" to "hat".
static std::string costumePicture(std::string_view name) {
  constexpr std::string_view costume = "Costume", normal = "Normal", premium = "Premium";
  name.remove_suffix(name.ends_with(normal) ? normal.size() : name.ends_with(premium) ? premium.size() : 0);
  name.remove_prefix(name.starts_with(costume) ? costume.size() : 0);
  // Compared before lowering the case: "CostumeSetNormal" has become "Set" by now and gives
  // "costumeset".
  return name == "Set" ? "costumeset" : lower(name);
}

TexturePath ItemFilterOptionElement::GetIconPath(Category category, const Text& name) {
  auto picture = [](const char* begin, const std::string& end) { return TexturePath(begin + end + ".png"); };
  if (Rules::isEquipment(category)) return picture("icon/filter/", equipPicture(name));
  switch (category) {
    case Category::Consumable:
      return picture("Icon/TemporaryItem/pet_", lower(name));
    case Category::Pet:
      return picture("icon/Box_sprite/Group_pet_", lower(name));
    case Category::Vehicle:
      return picture("icon/Box_sprite/Group_vehicle_", lower(name));
    case Category::CostumeKindType:
      return picture("icon/Box_sprite/Group_", costumePicture(name));
    default:
      return {};
  }
}

// Removes tags, but stops at a ">" without a "<" before it.
Text ItemFilterOptionElement::StringTagRemove(const Text& text) {
  std::string left = text.str();
  for (;;) {
    // Each pass cuts the first tag, so "<b>Iron</b> ore" becomes "Iron</b> ore" and then "Iron
    // ore". The text "a > b <i>c</i>" stays whole, because its first ">" comes before its first
    // "<". Each erasure shortens the text, so the loop ends.
    auto start = left.find('<'), end = left.find('>');
    if (start == left.npos || end == left.npos || end < start) return left;
    left.erase(start, end + 1 - start);
  }
}

}  // namespace Kelvo
