/*
 * Checks slots, learning and resetting with a client that plays a new character. Level, gold and
 * tickets are set on the server's records, since earning them would take a whole game, and the
 * requests then have to succeed or fail because of exactly these values. The last test also looks
 * at the hero in battle, where a changed record must show up at once.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, ShortcutsNeedAKnownSlot) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  ChangeShortcut change;
  // Nothing is removed and the value isn't 0, so the outcome depends on the added slot alone.
  change.removeSlot = ShortcutSlotIdx::None;
  change.value = 1;
  for (auto slot : {ShortcutSlotIdx::QuickSlot17, ShortcutSlotIdx::SkillSlot_2_5}) {
    change.addSlot = slot;
    client->ask(change);
  }
  // These numbers have no name in the enum. The cast lets them through to the server, which has to
  // refuse them.
  for (int slot : {-2, 18, 1000}) {
    change.addSlot = ShortcutSlotIdx(slot);
    EXPECT_THROW(client->ask(change), Error) << slot;
  }
}

TEST_F(LocalServer, LearningTakesGoldAndAPointForEachLevel) {
  constexpr int shieldBash = 2;
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto learn = [&] {
    LevelUpSkill request;
    request.skillType = shieldBash;
    return client->ask(request);
  };
  // Sets level and gold but leaves learned skills alone, so points that were spent earlier remain
  // spent.
  auto become = [&](int level, int gold) {
    host->loop.call([=, this] {
      auto& row = *host->sessions.front()->team->team;
      row.level = level;
      row.gold = gold;
    });
  };
  // Each attempt lacks one thing at most. Level 1 has gold but no free point, level 2 with 199
  // gold lacks a single coin of the price of 200, and level 2 with 1000 gold succeeds and keeps
  // 800.
  become(1, 1000);
  EXPECT_THROW(learn(), Error) << "no point is left";
  become(2, 199);
  EXPECT_THROW(learn(), Error) << "too little gold";
  become(2, 1000);
  auto reply = learn();
  EXPECT_EQ(reply->level, 2);
  EXPECT_EQ(reply->gold, 800);
  EXPECT_THROW(learn(), Error) << "the only point is spent";

  EXPECT_THROW(client->ask(ResetSkillPoints()), Error) << "there is no ticket";
  host->loop.call(
      [&] { host->sessions.front()->team->inventory->addMaterial(parseEnum<ItemType>("Ticket_ResetSkillpoints"), 1); });
  client->ask(ResetSkillPoints());
  // The reset takes the skill back to level 0, so it takes two steps to reach level 2 again. The
  // first one gives back the level that the character started with.
  learn();
  EXPECT_EQ(learn()->level, 2) << "all points can be spent again";
  EXPECT_THROW(client->ask(ResetSkillPoints()), Error) << "the ticket is used up";
}

TEST_F(LocalServer, LearningAndForgettingChangesTheHeroAtOnce) {
  constexpr int shieldBash = 2, maxHpMastery = 0;
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  auto& session = host->loop.call([this]() -> ClientSession& { return *host->sessions.front(); });
  host->loop.call([&] {
    session.team->team->level = 10;
    session.team->team->gold = 5'000;
    session.team->inventory->addMaterial(parseEnum<ItemType>("Ticket_ResetSkillpoints"), 1);
    // Level and gold were changed behind the back of the handlers, so the hero has to be refreshed
    // by hand.
    session.refreshHero();
  });
  ChangeShortcut use;
  use.removeSlot = ShortcutSlotIdx::None;
  use.addSlot = ShortcutSlotIdx::SkillSlot_1_1;
  use.value = shieldBash;
  client->ask(use);
  auto skillLevel = [&] {
    return host->loop.call([&] {
      auto* skill = session.hero().findSkill(shieldBash);
      // A hero without the skill counts as level 0, which is how the end of the test recognizes
      // that it was forgotten.
      return skill ? int(skill->getSkillLevel()) : 0;
    });
  };
  auto maxHp = [&] { return host->loop.call([&] { return session.hero().getMaxHp(); }); };
  LevelUpSkill bash;
  bash.skillType = shieldBash;
  client->ask(bash);
  EXPECT_EQ(skillLevel(), 2);

  auto gold = [&] { return host->loop.call([&] { return session.team->team->gold; }); };
  auto goldBefore = gold();
  auto before = maxHp();
  LevelUpMastery tougher;
  tougher.masteryType = maxHpMastery;
  client->ask(tougher);
  EXPECT_GT(maxHp(), before);
  client->ask(tougher);
  // Both steps cost 500, and the refused third one comes after this check. With 4,800 gold before
  // them, 3,800 remain.
  EXPECT_EQ(gold(), goldBefore - 2 * 500);
  EXPECT_THROW(client->ask(tougher), Error) << "level 10 only gives two points";

  client->ask(ResetSkillPoints());
  EXPECT_EQ(skillLevel(), 0) << "forgotten skills must leave their slots";
  // The level hasn't changed since the first reading, so equal health means that nothing of the
  // mastery is left.
  EXPECT_EQ(maxHp(), before);
}

}  // namespace host
