#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The kind of a unit, a case-sensitive name such as "Crusader"; "Crusader@event" is a variant of it. Every name is kept
// once, so units compare their kinds by address. A kind without a name is none.
class RaceType {
 public:
  constexpr RaceType() = default;
  explicit RaceType(std::string_view name);

  bool isNone() const { return !name_; }
  std::string_view rtype() const { return name_ ? std::string_view(*name_) : std::string_view(); }
  bool isRandom() const { return rtype() == "random"; }
  // Of "Crusader@event" it is "Crusader"; none for a race that isn't a variant.
  RaceType base() const;
  friend constexpr bool operator==(RaceType, RaceType) = default;
  friend std::string toText(RaceType race) { return std::string(race.rtype()); }

  static constexpr bool markedPresent = true;  // lists of it count as lists of records

 private:
  friend struct std::hash<RaceType>;
  const std::string* name_ = nullptr;
};

// The bit of a race that players choose, for sets of them; 0 for all others.
int GetHeroFlag(RaceType race);

// A record of one text, or the bare name in the cell of a table line.
void syncMember(ISynchronizer& s, RaceType& race);

}  // namespace KelvoBattleLib

template <>
struct std::hash<KelvoBattleLib::RaceType> {
  size_t operator()(KelvoBattleLib::RaceType race) const { return std::hash<const void*>()(race.name_); }
};
