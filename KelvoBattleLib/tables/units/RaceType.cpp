/*
 * Turns race names into pointers to a single shared copy of each, which makes comparing and
 * hashing them cheap. The constructor looks a name up under a shared lock and adds it under an
 * exclusive one, and the other functions build on it.
 */
#include "KelvoBattleLib/tables/units/RaceType.h"

#include <algorithm>
#include <mutex>
#include <shared_mutex>
#include <unordered_set>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {
namespace {

// Lets find() take a string_view without creating a string.
struct Hash : std::hash<std::string_view> {
  using is_transparent = void;
};

// Never destroyed, since global constants may still use the names.
struct Names {
  std::shared_mutex mutex;
  // The elements of an unordered_set stay in place when it grows, so the pointers in RaceType
  // remain valid.
  std::unordered_set<std::string, Hash, std::equal_to<>> all;
  static Names& instance() {
    static auto& names = *new Names;
    return names;
  }
};

}  // namespace

RaceType::RaceType(std::string_view name) {
  if (name.empty()) return;
  auto& names = Names::instance();
  {
    std::shared_lock lock(names.mutex);
    if (auto known = names.all.find(name); known != names.all.end()) {
      name_ = &*known;
      return;
    }
  }
  // Limits the memory, since clients and servers may send any name, and names are never removed. Tables stay far below
  // these limits.
  constexpr size_t maxLength = 200, maxNames = 50'000;
  std::unique_lock lock(names.mutex);
  if (name.size() > maxLength || names.all.size() >= maxNames) throw Error("invalid race name");
  // Another thread may have added the name between the two locks; emplace then returns the
  // existing entry.
  name_ = &*names.all.emplace(name).first;
}

RaceType RaceType::base() const {
  auto end = rtype().find('@');
  return end == std::string_view::npos ? RaceType() : RaceType(rtype().substr(0, end));
}

int GetHeroFlag(RaceType race) {
  // The position decides the bit: ShadowArrow is 1, Crusader 2, Babarian 4. Inserting or moving a
  // name changes the bits of others. A variant such as "Crusader@event" isn't equal to its base
  // and gives 0.
  static const RaceType heroes[] = {
      RaceType("ShadowArrow"), RaceType("Crusader"), RaceType("Babarian"), RaceType("Panacea"),
      RaceType("DarkWizard"),  RaceType("DarkMage"), RaceType("Assassin"), RaceType("AssassinClone"),
      RaceType("SwordMaster"), RaceType("Saint"),
  };
  auto hero = std::ranges::find(heroes, race);
  return hero == std::end(heroes) ? 0 : 1 << (hero - heroes);
}

void syncMember(ISynchronizer& s, RaceType& race) {
  using enum ISynchronizer::Presence;
  // Table cells have no presence mark; there an empty cell means no race.
  if (s.lists() != ISynchronizer::Lists::Columns) {
    auto state = s.presence(!race.isAbsent());
    if (state == Absent) race = {};
    if (state != Present) return;
  }
  Text name;
  if (!race.isAbsent()) name = race.rtype();
  s.value(name);
  if (s.reading()) race = RaceType(name);
}

}  // namespace KelvoBattleLib
