#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, ShortcutsNeedAKnownSlot) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  ChangeShortcut change;
  change.removeSlot = ShortcutSlotIdx::None;
  change.value = 1;
  for (auto slot : {ShortcutSlotIdx::QuickSlot17, ShortcutSlotIdx::SkillSlot_2_5}) {
    change.addSlot = slot;
    client->ask(change);
  }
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
  auto become = [&](int level, int gold) {
    host->loop.call([=, this] {
      auto& row = *host->sessions.front()->team->team;
      row.level = level;
      row.gold = gold;
    });
  };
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
  learn();
  EXPECT_EQ(learn()->level, 2) << "all points can be spent again";
  EXPECT_THROW(client->ask(ResetSkillPoints()), Error) << "the ticket is used up";
}

}  // namespace host
