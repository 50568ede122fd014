/*
 * Plays a guild's story through the client's own screens, with a second player, Bea, who acts by
 * messages to the same server. The steps build on each other: the guild is founded, Bea joins and
 * is promoted, the mark is replaced by a photo, and Bea leaves to found a rival guild. That guild
 * then becomes an ally and ends the union again. Because replies arrive later, the steps wait for
 * a visible or stored result before they go on, and the relation is compared on the client and the
 * server.
 */
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionWindow.h"
#include "Kelvo/TestPhotos.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {
namespace {

using MemberType = GuildSchema::MemberType;

struct GuildUnionJourney : PlayTest {
  GuildUnionJourney() : PlayTest({.fullBags = true}) { anywhere.pkMode = true; }
  static Ref<DataStore::Guild> guild() { return DataStore::instance->getMyGuild(); }
  static Live<Combatant> figure(uint64_t teamId) { return WorldProxy::instance->findPlayerByTeamId(teamId); }
  static bool showsPhoto(uint64_t teamId) {
    auto plate = figure(teamId) ? figure(teamId)->hud() : nullptr;
    auto& image = plate->guildmark->sprite;
    return image->enabled() && image->sprite() && image->sprite()->shape().width == PhotoWidget::photoSize;
  }
  // Returns the relation of two players on the client and on the server, in a field that allows PvP.
  std::string relations(uint64_t ann, uint64_t other) {
    auto there = server->loop.call([&] {
      auto* field = server->fieldOf(ann);
      return anywhere.getRelation(*field->hero(ann), *field->hero(other));
    });
    // A player whose figure isn't in the client's world yet counts as Neutral, so a waiting test
    // keeps polling. The client's relation comes first in the text, then the server's.
    auto here = figure(other) ? anywhere.getRelation(*hero(), *figure(other)->monster()) : Relation::Neutral;
    return format("{0} {1}", here, there);
  }
  // Returns the button that answers the guild's request; null once it is answered and the list redrawn.
  static Live<Node> answerTo(const char* guildName, Live<Button> GuildUnionItemWidget::* button) {
    // Rows keep their buttons while these are hidden, so the button has to be active, not just
    // present. The member pointer lets the same search serve accepting and refusing.
    for (auto& row : findAll<GuildUnionItemWidget>())
      if (auto answer = (*row).*button; answer->isActiveAndEnabled() && row->info && row->info->guildName == guildName)
        return answer->node();
    return nullptr;
  }
  void answer(const char* guildName, Live<Button> GuildUnionItemWidget::* button) {
    // A failed ASSERT leaves just this method, not the test that called it. It keeps the tap below
    // from using a null node.
    ASSERT_TRUE(wait([&] { return bool(answerTo(guildName, button)); })) << lastLines();
    tap(*answerTo(guildName, button));
    EXPECT_TRUE(wait([&] { return !answerTo(guildName, button); })) << lastLines();
  }
  FieldData anywhere;
  TestPhotos photos{blankDevice.folder};
};

TEST_F(GuildUnionJourney, ChangesTheMarkAndAcceptsAnAlly) {
  enter();
  photos.connect();
  TestPlayer bea(*server, "Bea");
  auto ann = Session::teamId();
  onBothSides([](TeamInfo& team) { team.team->level = 7; });
  press("tabMainMenu");
  press("Btn_Guild");
  press("Btn_FoundAGuild");
  press("Name_of_your_guild");
  type("Owls");
  press("Btn_Found");
  ASSERT_TRUE(wait([] { return guild() && seen("Btn_Donate"); })) << lastLines();
  GuildRequestJoin wish;
  wish.guildId = guild()->Id();
  bea.client->ask(wish);
  // The promotion below picks a second member from the list, so the client must know about Bea
  // first.
  ASSERT_TRUE(wait([] { return guild()->getMemberCount() == 2; }));

  press("Tab_Lead");
  press("Tab_Ranks");
  press("people/Item_01/Btn_Rank");
  GuildWindow::instance->manage->change->memberTypeDrop->setValue(1);
  press("Btn_GiveRank");
  press("Btn_Yes");
  EXPECT_TRUE(wait([&] { return DataStore::instance->GetGuildMemberType(bea.id) == MemberType::SubMaster; }))
      << lastLines();
  // The promoted player is told as well, not just the one who gave the rank.
  EXPECT_EQ(bea.client->next<GuildChangeMemberClassType::Result>()->type, MemberType::SubMaster);

  // The first upload fails.
  press("Tab_Rules");
  press("Btn_ChangeMark");
  press("own/photo");
  press("Btn_SelectPicture");
  photos.pictures->reply(photos.photo);
  // Read before both attempts, so a charge for the failed one would show: from 500 the test
  // expects 480 after the two uploads together.
  auto crystals = Session::getTeamInfo()->getPoint(RewardType::Crystal);
  for (bool accepts : {false, true}) {
    photos.accepts = accepts;
    press("Btn_TakeIt");
    press("Btn_Yes");
    // A failure shows a toast and leaves the window open, so the second round can press the same
    // buttons again. Success is seen by the window closing.
    ASSERT_TRUE(wait([&] { return accepts ? !seen("mark/own") : bool(seen("Toast")); })) << lastLines();
  }
  EXPECT_GT(guild()->info->mark, GuildMarkWidget::CustomMarkIdx);
  EXPECT_EQ(Session::getTeamInfo()->getPoint(RewardType::Crystal), crystals - 20);
  // Checked while Bea is still a member, since her figure has to show the guild's new photo too.
  EXPECT_TRUE(wait([&] { return showsPhoto(ann) && showsPhoto(bea.id); })) << lastLines();

  // Bea founds her own guild and turns on PvP.
  bea.client->ask(GuildLeave());
  GuildCreate own;
  own.name = "Foxes";
  auto foxes = bea.client->ask(own)->guildJoinState->guildId;
  SetPKState angry;
  angry.pkState = true;
  bea.send(angry);
  EXPECT_TRUE(wait([&] { return relations(ann, bea.id) == "Enemy Enemy"; })) << relations(ann, bea.id);
  GuildUnionRequest offer;
  offer.targetGuildId = guild()->Id();
  // Kept for the end of the test, where Bea names the union that she ends.
  auto offered = bea.client->ask(offer)->guildUnion->unionUid;

  // Another guild has also requested a union.
  press("Tab_Allies");
  // The rows are found by guild name, so the second answer doesn't depend on how the list is
  // ordered after the first.
  answer("Harbour", &GuildUnionItemWidget::btnReject);
  answer("Foxes", &GuildUnionItemWidget::btnComplete);
  EXPECT_TRUE(wait([&] { return relations(ann, bea.id) == "Friend Friend"; })) << lastLines();

  // The message about an ended union appears just while an ally's page is visible, so the page is
  // opened and awaited before Bea ends the union. Closing the message leads back to the own
  // guild's page.
  press("Tab_Ally1");
  ASSERT_TRUE(wait([] { return bool(seen("ally/face")); })) << lastLines();
  GuildUnionDestroy end;
  end.unionUid = offered;
  EXPECT_EQ(bea.client->ask(end)->guildId, foxes);
  press("Btn_Ok");
  EXPECT_TRUE(wait([] { return GuildWindow::instance->info->isActive(); }));
  // Bea's PvP state is still on, so without the union the two are enemies again.
  EXPECT_TRUE(wait([&] { return relations(ann, bea.id) == "Enemy Enemy"; })) << relations(ann, bea.id);
}

}  // namespace
}  // namespace Kelvo
