#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The kind of a unit: a case-sensitive name such as "Crusader", or "Crusader@event" for a variant of it. Each name is
// stored only once, so comparing kinds only compares addresses. An empty name stands for no kind, see isAbsent().
class RaceType {
 public:
  constexpr RaceType() = default;
  explicit RaceType(std::string_view name);

  bool isAbsent() const { return !name_; }
  std::string_view rtype() const { return name_ ? std::string_view(*name_) : std::string_view(); }
  bool isRandom() const { return rtype() == "random"; }
  // Returns "Crusader" for "Crusader@event", and an empty name for a race that isn't a variant.
  RaceType base() const;
  friend constexpr bool operator==(RaceType, RaceType) = default;
  friend std::string toText(RaceType race) { return std::string(race.rtype()); }

  static constexpr bool markedPresent = true;  // lists of it are stored like lists of records

 private:
  friend struct std::hash<RaceType>;
  const std::string* name_ = nullptr;
};

// Returns the bit of a playable race, for sets of races, and 0 for all others.
int GetHeroFlag(RaceType race);

// Stored as a record with one text. In table lines, the cell contains only the name.
void syncMember(ISynchronizer& s, RaceType& race);

}  // namespace KelvoBattleLib

template <>
struct std::hash<KelvoBattleLib::RaceType> {
  size_t operator()(KelvoBattleLib::RaceType race) const { return std::hash<const void*>()(race.name_); }
};
