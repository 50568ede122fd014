#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"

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

}  // namespace host
