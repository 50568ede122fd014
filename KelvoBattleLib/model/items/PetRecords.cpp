/*
 * Implements pets and vehicles with shared templates for copying, comparing and the exchange rule.
 * Each record stores only the id of its design row and looks the row up when needed. A type
 * without a row is therefore not rebuyable and never better than another.
 */
#include "KelvoBattleLib/model/items/PetRecords.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(PetSchema, VehicleSchema, SearchEndTime)

namespace {

// Copies everything except the keys and the type.
template <class T>
void copyValues(T& to, const T& from) {
  // The assignment below overwrites the whole record, so what must stay is saved first and put
  // back afterwards.
  auto id = to.Id;
  auto team = to.teamId;
  auto type = to.type;
  to = from;
  to.Id = id;
  to.teamId = team;
  to.type = type;
}

template <class Row>
bool isRebuyable(Ptr<const Row> row) {
  // Grade S itself is excluded; the first rebuyable grade is the one above it.
  return row && row->grade > GradeType::S;
}

// Compares prices only within a grade, since the best ones are sold for another currency.
template <class Row>
bool isBetter(Ptr<const Row> row, Ptr<const Row> other) {
  // The pair compares grades first, so a cheap row of a higher grade beats an expensive one of a
  // lower grade. A known row beats a missing one.
  return row && (!other || std::pair(row->grade, row->sellPrice) > std::pair(other->grade, other->sellPrice));
}

}  // namespace

void PetSchema::CopyFrom(const PetSchema& other) { copyValues(*this, other); }
std::string toText(const PetSchema& pet) { return format("{0} {1}", pet.Id, pet.type); }
Ptr<const PetData> PetSchema::data() const { return Data::GetPetData(type); }
bool PetSchema::isBetterThan(const PetSchema& other) const { return isBetter(data(), other.data()); }
bool PetSchema::IsRebuyable() const { return isRebuyable(data()); }

// An end time of 0 means no search, so it must be ruled out before the time is compared.
bool PetSchema::isSearchingFinished() const { return isSearching() && TimeUtil::isExpired(searchEndTime.value); }

float PetSchema::calcSearch() const {
  // With a rate of 1.1 for the level and a search value of 20, the result is 22.
  return Data::table<PetUpgradeTable>()->getAbilityRateByLevel(GetLevel()) * data()->search;
}

void VehicleSchema::CopyFrom(const VehicleSchema& other) { copyValues(*this, other); }
std::string toText(const VehicleSchema& vehicle) {
  return format("{0} {1} {2} {3}", vehicle.Id, vehicle.type, vehicle.fatigue, vehicle.grade);
}
Ptr<const VehicleData> VehicleSchema::data() const { return Data::GetVehicleData(type); }
bool VehicleSchema::isBetterThan(const VehicleSchema& other) const { return isBetter(data(), other.data()); }
bool VehicleSchema::IsRebuyable() const { return isRebuyable(data()); }

float VehicleSchema::maxFatigue() const {
  auto row = data();
  return row ? row->maxFatigue : 1.0f;
}

}  // namespace KelvoBattleLib
