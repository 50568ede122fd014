#pragma once
#include <map>

#include "host/Base.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/Entity.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {
class Monster;
struct HarvestCooltimesNotify;
struct ResourceData;
}  // namespace KelvoBattleLib

namespace host {

class Field;

// The herbs, ores and fish of a field. After gathering one, a player has to wait before gathering it again. Other
// players aren't affected.
class Gathering {
 public:
  explicit Gathering(Field& field);

  // Sets the duration of a gathering command from a client. Returns false if there is nothing to gather, or not yet.
  bool begin(const Monster& gatherer, OperateCmd& cmd) const;
  Ref<HarvestCooltimesNotify> cooldownsOf(uint64_t teamId) const;  // remaining cooldowns of the player

 private:
  using Spot = std::pair<uint64_t, uint64_t>;  // ids of the character and of the resource

  Ptr<const ResourceData> resourceAt(uint64_t npcUid) const;
  void finish(uint64_t teamId, uint64_t npcUid, const ResourceData& resource);

  Field& field_;
  std::map<Spot, int64_t> cooldownEnds_;  // end of the cooldown, in game ticks
  Subscription subscription_;
};

}  // namespace host
