/*
 * Collects the rows that can replace a drawn item, pet or vehicle, and picks one as a new reward.
 * Collect() walks a preset and passes each row it finds to addEntry(), which filters by grade and
 * source; Pick() then draws from the entries gathered so far. RebuyKind holds all that differs
 * between the three row types, so the collector itself is written once.
 */
#include "KelvoBattleLib/model/RebuyRewardCollector.h"

#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

// Maps a row type to its reward entries, and creates a reward from a row.
template <class Row>
struct RebuyKind;

template <>
struct RebuyKind<ItemData> {
  static constexpr auto single = RewardItemType::Item, group = RewardItemType::ItemGroup;
  static auto rowOf(const RewardItem& entry) { return entry.itemData(); }
  static auto rowsOf(const Text& group) { return Data::table<ItemTable>()->getItemsByGroup(group); }
  static auto give(const ItemData& row) { return Reward::createRewardItem(row.id, 1); }
};
template <>
struct RebuyKind<PetData> {
  static constexpr auto single = RewardItemType::Pet, group = RewardItemType::PetGroup;
  static auto rowOf(const RewardItem& entry) { return Data::GetPetData(entry.petId); }
  static auto rowsOf(const Text& group) { return Data::table<PetTable>()->getListsByGroup(group); }
  // `true` marks the new pet as rebought.
  static auto give(const PetData& row) { return Reward::createPet(row.id, true); }
};
template <>
struct RebuyKind<VehicleData> {
  static constexpr auto single = RewardItemType::Vehicle, group = RewardItemType::VehicleGroup;
  static auto rowOf(const RewardItem& entry) { return Data::GetVehicleData(entry.vehicleId); }
  static auto rowsOf(const Text& group) { return Data::table<VehicleTable>()->getListsByGroup(group); }
  static auto give(const VehicleData& row) { return Reward::createVehicle(row.id, true); }
};

template <class Row>
void RebuyRewardCollector<Row>::addEntry(Ptr<const Row> row, float prob) {
  // The source is recognized by its address, so src_ must point to the table's own row, not to a
  // copy. Every match becomes an entry with the full probability: a group at 0.2 with two matching
  // rows gives two entries of 0.2.
  if (row && row->grade == minGradeType_ && row.get() != src_.get()) entries_.add({{row}, prob});
}

template <class Row>
void RebuyRewardCollector<Row>::Collect(Ptr<const RewardData> reward) {
  if (!reward) return;
  reward->anyEntry([&](const RewardItem& entry, float prob) {
    using Kind = RebuyKind<Row>;
    if (entry.type == Kind::single) addEntry(Kind::rowOf(entry), prob);
    if (entry.type == Kind::group)
      for (auto& row : Kind::rowsOf(entry.group)) addEntry(row, prob);
    // Returning false keeps the walk going, as no entry should end it early.
    return false;
  });
}

template <class Row>
Ref<RewardInfo> RebuyRewardCollector<Row>::Pick() const {
  auto entry = RandomSelector::select(entries_, &Entry::prob);
  auto row = TovakCoreLib::Pick(entry.datas, MersenneTwister::instance());
  // Without candidates there is no row, and the result is null.
  return row ? RebuyKind<Row>::give(*row) : nullptr;
}

template <class Row>
bool RebuyRewardCollector<Row>::IsIncluded(Ptr<const RewardData> reward) {
  // With a null source no row is excluded.
  RebuyRewardCollector collector(nullptr, GradeType::RS);
  collector.Collect(reward);
  return !collector.entries().isEmpty();
}

// The member templates are defined only in this file, so other files can link only to the row
// types instantiated here.
template class RebuyRewardCollector<ItemData>;
template class RebuyRewardCollector<PetData>;
template class RebuyRewardCollector<VehicleData>;

}  // namespace KelvoBattleLib
