#pragma once
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace KelvoBattleLib {

// NPC of the field. The world creates one for each NPC point, never from a snapshot.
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
  Ref<const NpcPointData> point_;  // kept alive here, since the field may remove the point, as with event shops
};

}  // namespace KelvoBattleLib
