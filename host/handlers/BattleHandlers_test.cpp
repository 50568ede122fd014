/*
 * Checks what players in a field see of each other and which of their actions the server accepts.
 * A test creates a character, plays it and sends EnterBattleState before it acts, since the
 * actions need a hero in a field. ask() waits for the reply and throws Error on a refusal, while
 * send() with next() is used where the server also sends news, such as a corrected position.
 * Heroes are placed, killed or inspected inside host->loop.call, and a hero's uid is its team's
 * id.
 */
#include "host/Characters.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace host {

TEST_F(LocalServer, ShowsPlayersToEachOther) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  ann->ask(EnterBattleState());
  play(*ben, benId);
  int others = ben->ask(EnterBattleState())->snapshot->entities.size();
  EXPECT_GE(others, 2);
  EXPECT_EQ(ann->next<AddEntities>()->monSnapshots.size(), 1);
  // Destroying the client ends its connection, and Ann must then be told that Ben's hero has left.
  ben.reset();
  EXPECT_EQ(ann->next<RemoveEntities>()->uids, List<uint64_t>{benId});
}

TEST_F(LocalServer, CrowdedFieldsCanBeEntered) {
  constexpr int crowd = 300;
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  // Puts the heroes straight into the field, with a callback that ignores their news, so the crowd
  // needs no connections of its own.
  host->loop.call([&] {
    Account account;
    for (int i = 0; i < crowd; ++i)
      host->fieldOf(id)->enter(newCharacter(account, "Ben", RaceType("Crusader"), {}), [](auto&, auto&) {});
  });
  // The reply may hold just a part of the crowd, and the rest follows in AddEntities messages. If
  // the snapshot had 100 entities, the loop would wait for at least 200 more.
  int count = client->ask(EnterBattleState())->snapshot->entities.size();
  while (count < crowd) count += client->next<AddEntities>()->monSnapshots.size();
}

TEST_F(LocalServer, EnteringTheSameFieldAgainRevivesNobody) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  lead(*client, id, "hollow");
  host->loop.call([&] {
    auto& field = *host->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
  });
  // Entering again must leave the hero dead, or it would be a free way around Revive.
  client->ask(EnterBattleState());
  EXPECT_TRUE(host->loop.call([&] { return host->fieldOf(id)->hero(id)->IsDead(); }));
}

TEST_F(LocalServer, SkillsNeedNoTarget) {
  auto client = guest(5);
  SelectSkill blow;
  blow.monsterUid = create(*client, "Ann")->teamId;
  play(*client, blow.monsterUid);
  client->ask(EnterBattleState());
  auto place = host->loop.call([&] { return host->fieldOf(blow.monsterUid)->hero(blow.monsterUid)->getPos(); });
  // A point one unit ahead, where no monster is named. It is in reach for any skill, because the
  // server allows at least 2 units of tolerance.
  blow.target = SkillTargetInfo(place + Vector3::forward);
  EXPECT_TRUE(client->ask(blow)->success);
}

// Otherwise the client would keep the wrong position, and all its later actions would fail.
TEST_F(LocalServer, CorrectsAWrongPositionOfTheClient) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  // Puts the hero 20 units from the innkeeper, which is too far to operate him. The position is
  // read back afterwards, as the corrections must match what the server holds.
  auto [place, npcUid] = host->loop.call([&] {
    auto& field = *host->fieldOf(id);
    auto npc = field.data().findNpc("innkeeper");
    field.hero(id)->setPos(npc->pos + Vector3(0, 0, 20));
    return std::pair(field.hero(id)->getPos(), npc->uid());
  });
  auto correctedPosition = [&] {
    auto news = client->next<NetMsg_CmdReq::Notify>();
    auto stop = CmdSerializer::deserialize(int(CmdTypes(news->type)), news->buf).as<ResetPosCmd>();
    return stop ? stop->pos : Vector3();
  };

  // A target 50 units away is beyond the skill's reach. The server sends the position and still
  // replies, with success false instead of an Error.
  SelectSkill blow;
  blow.monsterUid = id;
  blow.target = SkillTargetInfo(place + Vector3::forward * 50);
  client->send(blow);
  EXPECT_EQ(correctedPosition(), place);
  EXPECT_FALSE(client->next<SelectSkill::Result>()->success);

  MoveState walk;
  walk.monsterUid = id;
  walk.pos = Vec3(place + Vector3::forward * 50);
  client->send(walk);
  EXPECT_EQ(correctedPosition(), place);

  // This request is refused as well as corrected, so it goes out with send(); ask() would throw
  // before the correction could be checked.
  OperateCmd work;
  work.monsterUid = id;
  work.targetId = npcUid;
  NetMsg_CmdReq request;
  request.type = work.type();
  request.buf = CmdSerializer::serialize(work);
  client->send(request);
  EXPECT_EQ(correctedPosition(), place);
}

TEST_F(LocalServer, ManySmallJumpsAreRefused) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  auto start = host->loop.call([&] { return host->fieldOf(id)->hero(id)->getPos(); });
  // The hero hops between two points 3 units apart, and each hop alone is within the tolerance.
  // The server adds them up: at a speed of 5 the tolerance is 2 + 2 * 5 = 12 and the limit twice
  // that, so eight quick hops make 24 and the ninth is refused. Walking time lowers the sum, so
  // the steps must follow each other quickly.
  for (int i = 0; i < 20; ++i) {
    MoveState step;
    step.monsterUid = id;
    step.pos = Vec3(start + Vector3::forward * (i % 2 ? 3 : 0));
    client->send(step);
  }
  client->next<NetMsg_CmdReq::Notify>();  // corrects the position on the client
}

TEST_F(LocalServer, PlayersCommandOnlyTheirOwnUnits) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  ann->ask(EnterBattleState());
  play(*ben, benId);
  ben->ask(EnterBattleState());
  SelectSkill blow;
  SetMainTarget aim;
  ResetPosCmd jump;
  blow.monsterUid = aim.monsterUid = jump.monsterUid = benId;
  NetMsg_CmdReq command;
  command.type = jump.type();
  command.buf = CmdSerializer::serialize(jump);
  EXPECT_THROW(ann->ask(blow), Error);
  EXPECT_THROW(ann->ask(aim), Error);
  EXPECT_THROW(ann->ask(command), Error);
  // The same command works for Ben, so Ann was refused because of the owner and not the content.
  // Its position doesn't matter, since the server replaces an impossible one with the unit's own.
  EXPECT_NO_THROW(ben->ask(command));
}

TEST_F(LocalServer, OnlyDeadHeroesRevive) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  Revive atHome, here;
  here.crystalRevive = true;
  EXPECT_THROW(client->ask(atHome), Error);
  host->loop.call([&] {
    auto& field = *host->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
    field.team(id)->cash->cash_free = 0;
  });
  // Refused before the revival begins, so the free one can still start afterwards.
  EXPECT_THROW(client->ask(here), Error) << "costs crystals";
  EXPECT_NO_THROW(client->ask(atHome));
  EXPECT_THROW(client->ask(atHome), Error) << "has begun already";

  // Lets the first revival finish, so that the hero is alive and can be killed again.
  pass(4);
  host->loop.call([&] {
    auto& field = *host->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
    field.team(id)->cash->cash_free = 1'000;
  });
  client->ask(here);
  EXPECT_LT(host->loop.call([&] { return host->accounts.character(id)->cash->cash_free; }), 1'000);
}

}  // namespace host
