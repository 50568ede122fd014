/*
 * Holds the rules of strengthening: it rates and prices a single attempt, words chances as
 * percentages, books the server's replies in the session's TeamInfo, and leads a batch of items
 * through rounds. Nothing here decides whether an attempt succeeds; the result comes with the
 * reply. A batch reply concerns two separate states: applyReply changes the inventory, while
 * Rounds::update changes only the list from which the next target level and its Ids are read.
 */
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo::Strengthening {

using EResult = StrengthenItem::EResult;

// --- stones

int GetSortIndex(ItemType stone) {
  static constexpr int order[] = {6973, 6974, 6975, 6976, 6977, 6978, 5682, 5683, 5684,
                                  6283, 6286, 5640, 6284, 6287, 5642, 6285, 6288};
  // A stone missing from the 17 entries gets the end position, so its index is 18 and it sorts
  // after all listed ones.
  return 1 + int(std::ranges::find(order, int(stone)) - std::begin(order));
}

List<ItemType> getStones(StrengthenType type) {
  auto rows = Data::table<ItemTable>()->getItemsByStrengthenType(type);
  rows.removeIf([](auto& row) { return row->level < 0; });
  // Stable, because unlisted stones share one index and so keep the table's order.
  std::ranges::stable_sort(rows, {}, [](auto& row) { return GetSortIndex(row->id); });
  return rows.convertAll([](auto& row) { return row->id; });
}

// --- one item, one level

Attempt getAttempt(const TeamInfo& team, const ItemSchema& item, ItemType stone, ItemType guard, float hotTimeRate) {
  int level = item.strengthen.value;
  Attempt attempt{.level = level, .target = level + 1};
  auto row = item.data();
  auto table = Data::table<ItemStrengthenTable>();
  attempt.possible = row && level != ItemStrengthenTable::MaxStrengthen && team.inventory->findItem(item.Id);
  // Past this point row is not null. A refused attempt keeps chances and cost at 0.
  if (!attempt.possible) return attempt;
  auto guardRow = Data::GetItemData(guard);
  attempt.success =
      table->CalcStrengthenSuccessProb(attempt.target, stone, *row, guardRow ? guardRow->exp->val : 0, hotTimeRate);
  attempt.destroy = table->calcDamagedProb(attempt.target, *row, guard);
  attempt.cost = table->GetStrengthenCost(attempt.target, *row);
  return attempt;
}

namespace {

// A decimal number, units / 10^places, without trailing zeros.
struct Decimal {
  int64_t units = 0;
  int places = 0;

  explicit Decimal(float value) {
    constexpr float minValue = 1e-9f;  // smaller values are shown as 0
    if (value < minValue) return;
    char text[32];
    std::snprintf(text, sizeof text, "%.6e", double(value));  // "1.234567e-02"
    // Joins the digits without their point and moves the exponent into places: 1.234567e-02 gives
    // units 1234567 and places 6 + 2 = 8.
    units = (text[0] - '0') * 1'000'000 + std::atoi(text + 2);
    places = 6 - std::atoi(text + 9);
    trim();
  }
  void trim() {
    for (; places > 0 && units % 10 == 0; --places) units /= 10;
  }
  void round(int to) {  // rounds halves to the even digit
    int64_t step = 1;
    for (; places > to; --places) step *= 10;
    // Doubled, so that a half can be compared exactly: 12.5 has units 125 and step 10, so rest is
    // 10 and the even 12 stays, while 37.5 becomes 38.
    auto rest = 2 * (units % step);
    units /= step;
    if (rest > step || (rest == step && units % 2 != 0)) ++units;
  }
  // Needs places <= decimals, or the count of added zeros turns negative; calling round first
  // ensures this. Units 12345 with 6 places get two zeros in front and become 0.012345.
  std::string toText(int decimals) const {
    auto digits = std::to_string(units) + std::string(decimals - places, '0');
    if (int(digits.size()) <= decimals) digits.insert(0, decimals + 1 - digits.size(), '0');
    if (decimals > 0) digits.insert(digits.size() - decimals, ".");
    return digits;
  }
};

}  // namespace

std::string GetPercentString(float rate, int places) {
  constexpr int maxPlaces = 10;
  float percent = rate * 100;
  Decimal value(percent);
  int decimals = std::max(places, 0);
  if (percent < 1) {
    if (value.places > 1 && value.units % 100 == 99) {  // corrects the rounding error of a value with fewer digits
      // A percent of 0.99999 loses its last 9, rounds up to 1 and is shown as 1.0%.
      value.round(value.places - 1);
      value.trim();
    }
    decimals = std::clamp(value.places, 1, maxPlaces);
  }
  value.round(decimals);
  return value.toText(decimals) + "%";
}

std::string GetPercentString(float rate) { return GetPercentString(rate, rate >= 0.1f ? 0 : rate >= 0.01f ? 1 : 3); }

// --- replies

static void takeItem(TeamInfo& team, const Ref<ItemSchema>& item, EResult result) {
  if (result == EResult::Destroyed)
    team.inventory->removeItem(item->Id);
  else
    team.setItem(item);
}

void applyReply(const StrengthenItem& request, const StrengthenItem::Result& reply) {
  auto& team = *Session::getTeamInfo();
  {
    BattlePowerUpHelper power(false);
    takeItem(team, reply.item, reply.result);
  }
  // The stone is spent whatever the result, and so is the guard if one was sent.
  team.inventory->payMaterial(request.stone, 1);
  if (request.durabledownGuardType != ItemType::None) team.inventory->payMaterial(request.durabledownGuardType, 1);
}

void applyReply(const StrengthenItemMulti& request, const StrengthenItemMulti::Result& reply) {
  auto& team = *Session::getTeamInfo();
  {
    BattlePowerUpHelper power(false);
    for (auto& elem : reply.results) takeItem(team, elem->item, elem->result);
  }
  team.inventory->payMaterial(request.stone, reply.stoneCount);
}

// --- many items

Total getTotal(const List<Ref<ItemSchema>>& items, int targetStrengthen) {
  Total total;
  auto table = Data::table<ItemStrengthenTable>();
  for (auto& item : items) {
    int steps = targetStrengthen - item->strengthen.value;
    if (steps <= 0 || !item->data()) continue;
    total.steps += steps;
    // A level that isn't offered has a negative price, which must not lower the sum. The cast
    // comes first so that the product is computed in 64 bits.
    total.gold += int64_t(steps) * std::max(0, table->GetStrengthenCost(targetStrengthen, *item->data()));
  }
  return total;
}

Rounds::Rounds(const List<Ref<ItemSchema>>& items) {
  for (auto& item : items) elems_.add({item});
}

int Rounds::GetCurTargetStrengthen() const {
  int lowest = ItemStrengthenTable::MaxStrengthen;
  for (auto& elem : elems_)
    if (!elem.isDestroyed()) lowest = std::min(lowest, int(elem.item->strengthen.value));
  return lowest + 1;
}

List<uint64_t> Rounds::GetIds(int targetStrengthen) const {
  List<uint64_t> ids = empty;
  // Items above the lowest level wait: with levels 2, 2 and 4, target 3 picks the first two.
  for (auto& elem : elems_)
    if (!elem.isDestroyed() && elem.item->strengthen.value + 1 == targetStrengthen) ids.add(elem.item->Id);
  return ids;
}

bool Rounds::HasRemainItem() const {
  return elems_.any([](auto& elem) { return !elem.isDestroyed(); });
}

void Rounds::update(const StrengthenItemMulti::Result& reply) {
  // Replaces the whole entry, so that the next target follows from the server's level. Broken
  // items stay listed and are skipped by their result.
  for (auto& news : reply.results)
    for (auto& elem : elems_)
      if (elem.item->Id == news->item->Id) elem = {news->item, news->result, frameTime.sinceStart};
}

}  // namespace Kelvo::Strengthening
