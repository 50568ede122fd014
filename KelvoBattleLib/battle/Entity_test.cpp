/*
 * Tests the base class through an Npc: turning, moving, locks, move events and snapshots. The
 * snapshot tests change or cut the bytes by hand and then check both the entity and the log.
 */
#include "KelvoBattleLib/battle/Entity.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Npc.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Entities : public WithBattle {
 protected:
  Entities() {
    point->id = "smith";
    npc = make<Npc>(*world, point);
  }
  Ref<NpcPointData> point = make<NpcPointData>();
  Ref<Npc> npc;
};

TEST_F(Entities, TurnAndMoveUnlessLocked) {
  npc->setDir({1, 5, 0});
  EXPECT_FLOAT_EQ(npc->getRot(), 90);
  EXPECT_EQ(npc->getDirection(), Vector3::right);
  npc->setDir({0, 5, 0});
  EXPECT_FLOAT_EQ(npc->getRot(), 90);

  npc->lockTransform({.pos = true});
  // Locks add up, so an empty set doesn't release the position.
  npc->lockTransform({});
  npc->setPos({1, 2, 3});
  // The rotation isn't locked, so the entity still turns while its position stays at zero.
  npc->setDir({-1, 0, 0});
  EXPECT_EQ(npc->getPos(), Vector3::zero);
  EXPECT_FLOAT_EQ(npc->getRot(), -90);
  npc->initPosRot({1, 2, 3}, 7);
  EXPECT_EQ(npc->getPos(), (Vector3{1, 2, 3}));
}

TEST_F(Entities, ReportMovesOnlyInASectionOfTheServer) {
  int moves = 0;
  auto subscription = world->events.onEntityPosChanged.listen([&](Entity&) { ++moves; });
  npc->setPos({1, 0, 0});
  EXPECT_EQ(moves, 0);
  // 0 is already a valid section; -1 means none. The next move goes to the same place and is
  // reported all the same.
  npc->sectionIdx = 0;
  npc->setPos({1, 0, 0});
  EXPECT_EQ(moves, 1);
}

TEST_F(Entities, ReadSnapshotsOrStayUnchanged) {
  LogLines log;
  npc->initPosRot({1, 2, 3}, 45);
  auto snapshot = Entity::Write(*npc);
  // The type takes four bytes, lowest first, and Npc is 7. The tests below rely on this when they
  // overwrite byte 0.
  EXPECT_THAT(List<uint8_t>(snapshot.begin(), snapshot.begin() + 4), ElementsAre(7, 0, 0, 0));

  npc->initPosRot({9, 9, 9}, 0);
  EXPECT_TRUE(Entity::Sync(*npc, snapshot));
  EXPECT_EQ(npc->getPos(), (Vector3{1, 2, 3}));
  EXPECT_THAT(log.take(), IsEmpty());

  npc->initPosRot({9, 9, 9}, 0);
  // Cuts the snapshot at each possible length. Below four bytes even the type is incomplete;
  // beyond that, sync() may have changed some fields already, and restore() must bring them back.
  for (int size = 0; size < snapshot.size(); ++size) {
    EXPECT_FALSE(Entity::Sync(*npc, Bytes(snapshot.begin(), snapshot.begin() + size))) << size;
    EXPECT_EQ(npc->getPos(), (Vector3{9, 9, 9})) << size;
    EXPECT_EQ(npc->getUid(), point->uid()) << size;
  }
  log.take();

  // The data still has the right size for an Npc, so the type check alone must reject it.
  snapshot[0] = uint8_t(EntityType::Flag);
  EXPECT_FALSE(Entity::Sync(*npc, snapshot));
  EXPECT_THAT(log.take(), ElementsAre(format("E EntityType is diffenent {0} Npc Flag", npc->getUid())));
}

TEST_F(Entities, RejectSnapshotsOfTypesThatHaveNone) {
  LogLines log;
  // EntityFactory has no case for these types. That includes Npc: Sync() can update an existing
  // one, but Read() can't create it.
  for (auto type : {EntityType::None, EntityType::Npc, EntityType::DropBox, EntityType::PartyMark}) {
    auto snapshot = Entity::Write(*npc);
    snapshot[0] = uint8_t(type);
    EXPECT_FALSE(Entity::Read(snapshot, *world));
    EXPECT_THAT(log.take(), ElementsAre(format("E Invalid entityType {0}", type)));
  }
  // Without even a type, reading fails with an exception, which is logged once.
  EXPECT_FALSE(Entity::Read({}, *world));
  EXPECT_THAT(log.take(), testing::SizeIs(1));
}

}  // namespace
}  // namespace KelvoBattleLib
