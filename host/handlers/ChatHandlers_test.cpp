/*
 * Checks the paging of the guild chat history with 30 lines from one player: index 0 returns the
 * newest 20 and reports 10 more, while index 20 returns all 30 and reports none.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

TEST_F(LocalServer, PagesTheGuildChatHistory) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  for (int i = 0; i < 30; ++i) {
    GuildChat line;
    line.msg = std::to_string(i);
    client->ask(line);
  }
  auto talk = [&](int index) {
    GuildChatHistory request;
    request.index = index;
    auto page = client->ask(request);
    return format("{0} from {1}, {2} more", page->chatmsgs.size(), page->chatmsgs.first()->msg, page->totalCount);
  };
  EXPECT_EQ(talk(0), "20 from 10, 10 more");
  EXPECT_EQ(talk(20), "30 from 0, 0 more");
}

}  // namespace host
