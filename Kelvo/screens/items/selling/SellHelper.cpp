/*
 * Finds valuable items in a sale and names the reasons in a question to the player. `checkItems`
 * returns a checker for each rule, found or not, and `CheckSellingSpecialItem` joins the titles of
 * those that were found.
 */
#include "Kelvo/screens/items/selling/SellHelper.h"

#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/items/ItemMaterialList.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::SellHelper {

Text Checker::GetDispTitle() const { return LocalStringMgr::getString("messagewindow", key); }

List<Ref<Checker>> checkItems(const ItemMaterialList& list) {
  static constexpr struct {
    const char* key;
    bool (*isSo)(const ItemSchema& item);
  } rules[] = {
      {"sellspecialitem.rs",
       [](auto& item) {
         auto row = item.data();
         // An item without a table row has no known grade, but the other rules still apply to it.
         return row && row->grade >= GradeType::RS;
       }},
      {"sellspecialitem.slot4", [](auto& item) { return item.optionSlotGrade >= int(OptionSlotNum::Num4); }},
      {"sellspecialitem.str10", [](auto& item) { return item.strengthen >= 10; }},
      {"sellspecialitem.tier10", [](auto& item) { return item.tier >= 10; }},
  };
  List<Ref<Checker>> checks = empty;
  for (auto& rule : rules) {
    auto& check = checks.add(make<Checker>(rule.key));
    // Entries without an item are skipped. One item can meet several rules: grade RS with
    // strengthening 10 sets the first and the third check.
    if (list.elements.any([&](auto& entry) { return entry.item && rule.isSo(*entry.item); })) check->SetFound();
  }
  return checks;
}

void CheckSellingSpecialItem(Callback<> action, const Text& messageKey, const List<Ref<Checker>>& checks) {
  std::string titles;
  for (auto& check : checks)
    if (check->found) titles += (titles.empty() ? "" : ", ") + check->GetDispTitle().str();
  MessageWindow::ShowConfirmWindowIf(checks.any(&Checker::found), messageKey, std::move(action), {titles});
}

}  // namespace Kelvo::SellHelper
