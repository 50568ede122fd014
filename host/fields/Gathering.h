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

// The herbs, ores and fish of a field. What somebody has gathered is back for him after a while, and there for others.
class Gathering {
 public:
  explicit Gathering(Field& field);

  // Only a client's wish until it has the time that the work takes. False when there is nothing for him.
  bool begin(const Monster& gatherer, OperateCmd& cmd) const;
  Ref<HarvestCooltimesNotify> waits(uint64_t teamId) const;  // what he can't gather yet

 private:
  using Spot = std::pair<uint64_t, uint64_t>;  // the gatherer's character, and what he gathers

  Ptr<const ResourceData> resourceAt(uint64_t npcUid) const;
  void finish(uint64_t teamId, uint64_t npcUid, const ResourceData& resource);

  Field& field_;
  std::map<Spot, int64_t> ripeAt_;  // in game ticks
  Subscription heard_;
};

}  // namespace host
