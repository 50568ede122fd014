/*
 * Groups the rows of a skill table by race after loading, so that a lookup picks the list of the
 * race and then scans it for the skill.
 */
#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// A table with one row per skill of each race.
template <class Row>
class SkillsByRace : public DataTable<Row> {
 public:
  using Skills = List<Ptr<const Row>>;

  void OnPostLoadData(bool fromRawFiles) override {
    DataTable<Row>::OnPostLoadData(fromRawFiles);
    // Emptied first, or loading again would list rows twice.
    races_ = empty;
    for (auto [id, row] : this->GetAll()) races_.getOrAdd(row->raceType).add(row.get());
  }

  // The skills are in table order.
  const Dict<RaceType, Skills>& GetRaces() const { return races_; }
  const Skills& GetSkills(RaceType raceType) const {
    // Static, because the method returns a reference, which must outlive the call for a race
    // without skills.
    static const Skills none = empty;
    auto* skills = races_.find(raceType);
    return skills ? *skills : none;
  }
  Ptr<const Row> GetSkill(RaceType raceType, int skillType) const {
    return GetSkills(raceType).getIf([&](auto& row) { return row->skillType == skillType; });
  }

 private:
  Dict<RaceType, Skills> races_ = empty;
};

}  // namespace KelvoBattleLib
