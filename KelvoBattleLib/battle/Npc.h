#pragma once
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace KelvoBattleLib {

// An NPC of the field. The world makes one for each point, and no snapshot does.
class Npc final : public Entity {
 public:
  Npc(BattleWorld& world, Ref<const NpcPointData> point);

  Ptr<const NpcPointData> npcPointData() const { return point_.get(); }
  EntityType entityType() const override { return EntityType::Npc; }
  uint64_t getUid() const override { return uid_; }
  EntitySyncRange syncRange() const override { return EntitySyncRange::None; }
  void sync(ISynchronizer& s) override;

 private:
  uint64_t uid_ = 0;
  Ref<const NpcPointData> point_;  // its field may drop it, as it does with event shops
};

}  // namespace KelvoBattleLib
