/*
 * Decides which actions are offered for an entry of the bag and, if one can't be done now, gives
 * the first reason. The static list in rules() holds a condition and ordered refusals for each
 * action. checkControl wraps the entry and the team in a BagEntry, finds the rule and tests the
 * condition, then the refusals. A refusal ends in a toast or, for missing identification stones,
 * in an offer to open the store, for which identifyCost names the stone.
 */
#include "Kelvo/screens/items/details/ItemControls.h"

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// The owned number covers the whole list of stones, while the first of them is the kind to buy.
// The item needs a table row, because its rank and grade set the price.
IdentifyCost identifyCost(const IBelongItem& item, const TeamInfo& team, bool highclass) {
  auto row = item.data();
  auto& stones = Data::table<ItemUpgradeTable>()->GetIdentifyCostType(highclass);
  return {team.inventory->countMaterial(stones),
          Data::table<IdentifyGradeCostTable>()->GetIdentifyCostCount(row->rank, row->grade, highclass), stones.get(0)};
}

namespace {

// An entry of the bag, with the properties that the rules check.
struct BagEntry {
  // Holds references, so it must not outlive the entry or the team. The row is dereferenced here,
  // which is why checkControl tests for it first.
  BagEntry(const IBelongItem& entry, const TeamInfo& t)
      : team(t), row(*entry.data()), entry(entry), item(dynamic_cast<const ItemSchema*>(&entry)) {}
  const TeamInfo& team;
  const ItemData& row;
  const IBelongItem& entry;
  const ItemSchema* const item;  // null for a stack

  bool isInTempInventory() const { return entry.HasExpiration(); }  // not in the bag yet, for lack of room
  bool unidentified() const { return item && item->unidentified(); }
  bool isReady() const { return item && !isInTempInventory() && !unidentified(); }
  bool isWorn() const { return item && team.inventory->isEquiped(item->Id); }
  bool isLocked() const { return item && item->GetFlag(ItemFlag::Locked); }
  bool has(ItemFlag flag) const { return item ? item->GetFlag(flag) : row.GetFlag(flag); }
  // Needs a single item. Equip may call it because its isShown requires isReady.
  ApplyResult applied() const { return row.canApply(team.raceType, team.level(), item->gotcha()); }
  bool isOutOfTickets(ItemKindType kind, ContentType content) const {
    return row.kindType == kind && team.GetTicketRemain(content, TimeUtil::getGameDay()) <= 0;
  }
};
using T = const BagEntry&;

int ticketsADay(ContentType content) { return Data::table<ContentsUnlockTable>()->GetDefaultTicket(content); }
// Having exactly the needed number is enough: 5 of 5 passes, 4 of 5 doesn't. A price of 0 is
// caught by the refusal listed before this one.
bool lacksStones(T t, bool highclass) {
  auto cost = identifyCost(t.entry, t.team, highclass);
  return cost.owned < cost.needed;
}

// Plain function pointers, so the lambdas can't capture and get the entry and team through
// BagEntry. A null toast stands for an offer of the store.
struct Refusal {
  bool (*holds)(T);
  ToastKey (*toast)(T);
};
#define TOAST(...) [](T) { return Toast::Key(__VA_ARGS__); }

// Each ItemControl value needs a rule, since checkControl uses the search result without testing
// it.
struct Rule {
  ItemControl control;
  bool (*isShown)(T);
  std::vector<Refusal> refusals;  // the first one that holds is shown
};

// Built on the first call. The data tables are read inside the lambdas, at the time of a check, so
// building the list needs no loaded data.
const std::vector<Rule>& rules() {
  using enum ItemControl;
  constexpr auto locked = [](T t) { return t.isLocked(); };
  constexpr auto damaged = [](T t) { return t.item->damaged(); };
  static const std::vector<Rule> rules = {
      {Equip,
       [](T t) { return t.isReady() && !t.isWorn(); },
       {{[](T t) { return t.applied() != ApplyResult::Success; },
         [](T t) { return Toast::Key(format("equipitem.{0}", t.applied())); }}}},
      {UnEquip, [](T t) { return t.isReady() && t.isWorn(); }, {}},
      {Use,
       [](T t) { return !t.item && !t.isInTempInventory() && t.row.canUse(); },
       {{[](T t) { return t.team.level() < t.row.reqLvMin; },
         [](T t) { return Toast::KeyWithParam("useitem.reqlv", {t.row.reqLvMin}); }},
        {[](T t) { return t.team.level() > t.row.reqLvMax; },
         [](T t) { return Toast::KeyWithParam("useitem.reqlvmax", {t.row.reqLvMax}); }},
        {[](T t) { return t.isOutOfTickets(ItemKindType::TicketChaosDungeon, ContentType::Battle_ChaosDungeon); },
         [](T) {
           return Toast::KeyWithParam("chaosdungeonlimit.itemuse", {ticketsADay(ContentType::Battle_ChaosDungeon)});
         }},
        {[](T t) { return t.isOutOfTickets(ItemKindType::FatiguePotion, ContentType::FatiguePotion); },
         [](T) {
           return Toast::KeyWithParam("fatiguepotionlimit.itemuse", {ticketsADay(ContentType::FatiguePotion)});
         }}}},
      // A locked item also has the button while it waits for room in the bag, which then explains that it can't be
      // sold.
      {Sell,
       [](T t) { return !t.unidentified() && (!t.isInTempInventory() || t.isLocked()); },
       {{locked, TOAST("item_locked")},
        {[](T t) { return t.isWorn(); }, TOAST("sellitem.equipped")},
        {[](T t) { return t.has(ItemFlag::NoSell); }, TOAST("invalid_itemflag_nosell")}}},
      {Strengthen,
       [](T t) { return t.isReady() && !t.item->damaged() && Data::table<ItemUpgradeTable>()->CanStrengthen(t.row); },
       {{locked, TOAST("item_locked")},
        {[](T t) { return t.has(ItemFlag::NoStrengthen); }, TOAST("nostrengthen")},
        {[](T t) { return t.item->strengthen.value >= ItemStrengthenTable::MaxStrengthen; },
         TOAST("itemstrengthen.maxstrengthen")}}},
      {Restore, [](T t) { return t.isReady() && t.item->damaged(); }, {}},
      {Option,
       [](T t) { return t.isReady() && Data::table<ItemUpgradeTable>()->CanAddOption(t.row); },
       {{[](T t) { return t.row.isCashAccessory(); }, TOAST("errormsgs", "nooption_cashacc")},
        {[](T t) {
           // For an item with too low a slot grade that is also damaged, the toast names the
           // grade, as this reason comes first.
           return Data::table<ItemUpgradeTable>()->getMaxOptionNum(OptionSlotNum(t.item->optionSlotGrade.value)) <= 0;
         },
         TOAST("addoption.lowgrade")},
        {damaged, TOAST("item_damaged")}}},
      {IdentifyNormal,
       [](T t) { return t.unidentified() && !t.isInTempInventory(); },
       {{[](T t) { return identifyCost(t.entry, t.team, false).needed <= 0; }, TOAST("identify.notsupported_normal")},
        {[](T t) { return lacksStones(t, false); }, nullptr}}},
      {IdentifyHigh,
       [](T t) { return t.unidentified() && !t.isInTempInventory(); },
       {{[](T t) { return identifyCost(t.entry, t.team, true).needed <= 0; }, TOAST("identify.notsupported_high")},
        {[](T t) { return lacksStones(t, true); }, nullptr}}},
      {Lock, [](T t) { return t.item && !t.isInTempInventory(); }, {}},
      {HideCostume, [](T t) { return t.item && !t.isInTempInventory() && t.row.isCostume(); }, {}},
      {Fix,
       [](T t) {
         // While the feature is locked the button is missing, not refused. Stacks can have it too,
         // as the condition doesn't ask for a single item.
         return !t.isInTempInventory() && !t.row.isCostume() &&
                !ContentsLockManager::isLocked(ContentLockType::ItemFix, false);
       },
       {}},
      {MoveToInventory, [](T t) { return t.isInTempInventory(); }, {}},
  };
  return rules;
}

}  // namespace

ItemControlState checkControl(ItemControl control, const IBelongItem& entry, const TeamInfo& team) {
  if (!entry.data()) return {};
  BagEntry thing(entry, team);
  auto& rule = *std::ranges::find(rules(), control, &Rule::control);
  // The refusals may run only after this is true, because some of them use the item without a null
  // test.
  ItemControlState state{.shown = rule.isShown(thing)};
  if (!state.shown) return state;
  // A locked sword that is also worn gets the toast item_locked for Sell, since the search stops
  // at the first match.
  auto refusal = std::ranges::find_if(rule.refusals, [&](auto& reason) { return reason.holds(thing); });
  if (refusal == rule.refusals.end()) return state;
  state.refused = true;
  // Only the two identify rules have no toast. Their offer copies the stone, so it doesn't depend
  // on the entry or the team later. If no stone is known, the action is refused with neither toast
  // nor offer.
  if (refusal->toast)
    state.refusal = refusal->toast(thing);
  else if (auto stone = identifyCost(entry, team, control == ItemControl::IdentifyHigh).stone; stone != ItemType())
    state.offer = [stone] { return GoToShop::Material(stone); };
  return state;
}

}  // namespace Kelvo
