#pragma once
#include "KelvoBattleLib/battle/Entity.h"

namespace KelvoBattleLib {

struct NpcPointData;

// An NPC of the field. The world makes one for each point, and no snapshot does.
class Npc final : public Entity {
 public:
  Npc(BattleWorld& world, Ptr<const NpcPointData> point);

  Ptr<const NpcPointData> npcPointData() const { return point_; }
  EntityType entityType() const override { return EntityType::Npc; }
  uint64_t getUid() const override { return uid_; }
  EntitySyncRange syncRange() const override { return EntitySyncRange::None; }
  void sync(ISynchronizer& s) override;

 private:
  uint64_t uid_ = 0;
  Ptr<const NpcPointData> point_;
};

}  // namespace KelvoBattleLib
