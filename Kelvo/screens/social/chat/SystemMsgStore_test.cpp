/*
 * Tests the two event logs, the row that displays an entry, and the texts of guild news. The log
 * tests send real message types through Add, so they cover the builder lookup, the notice and the
 * text together. The fixture supplies the texts and signs in the player as 7, which decides
 * whether a kill counts as his own. Types whose text is left out of the fixture serve to check the
 * case of an absent text.
 */
#include "Kelvo/screens/social/chat/SystemMsgStore.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/social/chat/SystemLogItem.h"
#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace Kelvo {
namespace {

struct EventLogTest : UiTest {
  EventLogTest() {
    withTexts({{"systemmsg", "PkNotify", "{0} beat {1}"},
               {"systemmsg", "FieldBossKilledNotify.noitem", "{0} beat {2} in {1}"},
               {"systemmsg", "FieldBossKilledNotify.item", "{0} beat {2} in {1}: {3}"},
               {"systemmsg", "GetPetVehicle.CombineVehicle", "{0}: {2} ({1})"},
               {"systemmsg", "LocalGetMaterialLog", "{1} {0}"},
               {"systemmsg", "LocalPvpLog_Kill", "{0} > {1}"},
               {"systemmsg", "LocalPvpLog_Die", "{0} < {1}"},
               {"systemmsg", "FieldGuide.3", "A new week"},
               {"guildnews", "Join", "<chr>{0}</chr> is here"},
               {"guildnews", "ChangeMemberType", "{0}: {1}"},
               {"guildnews", "GuildLevelUp", "Level {0}"},
               {"guildnews", "RaidCreated", "Raid: {0}"},
               {"guildnews", "ChangeJoinType", "{0}"},
               {"guildjointypes", "InviteOnly", "By invitation"},
               {"guildmembertypes", "SubMaster", "Deputy"},
               {"uniontype", "Union_Destroy", "No more {0}"}});
    team = signIn(7);
    // Both stores must exist before a test starts, as the tests reach them through Instance and
    // expect ModuleManager::OnLogOut to clear them.
    module<SystemMsgStore>();
    module<PvpSystemMsgStore>();
  }
  static Ref<AvatarGuildSchema> who(uint64_t id, const char* name) {
    auto made = make<AvatarGuildSchema>();
    made->teamId = id;
    made->teamName = name;
    return made;
  }
  // Adds the message and builds the text of the newest entry. The type must have a builder:
  // otherwise Add stores nothing, and this would return the text of the entry before it. Each call
  // adds another entry and shows the notice again.
  template <class T>
  static Text textOf(const Ref<T>& msg) {
    SystemMsgStore::Instance->Add(msg);
    return SystemMsgStore::Instance->GetAt(SystemMsgStore::Instance->GetCount() - 1)->BuildString();
  }
  Ref<TeamInfo> team;
};

TEST_F(EventLogTest, BuildsATextForEachType) {
  auto kill = make<PkNotify>();
  kill->killer = who(8, "Bea");
  kill->victim = who(9, "Cid");
  EXPECT_EQ(textOf(kill), "Bea beat Cid");

  auto boss = make<FieldBossKilledNotify>();
  boss->killer = who(8, "Bea");
  // Only the start is compared, because the fixture has no names for the boss and the field.
  // Without items the text must be the one ending in ".noitem", which has no ": ".
  EXPECT_TRUE(textOf(boss).view().starts_with("Bea beat "));
  EXPECT_EQ(textOf(boss).view().find(": "), std::string::npos);
  // With items the other text applies, whose {3} follows a colon. Two items are needed to see the
  // ", " between them.
  boss->items = {ItemType(3), ItemType(4)};
  auto found = textOf(boss);
  EXPECT_NE(found.view().find(": "), std::string::npos);
  EXPECT_NE(found.view().find(", "), std::string::npos);

  auto score = make<InfTowerScore>();
  EXPECT_TRUE(textOf(score).isAbsent()) << "a missing text must result in an absent one";
  EXPECT_TRUE(textOf(make<GetCollection>()).isAbsent()) << "an unknown collection must result in an absent text";

  // The killer comes first in both texts, but the key depends on which side is player 7: 7 beating
  // 8 gives the "Kill" text with ">", and 8 beating 7 the "Die" text with "<". Only the other
  // player's name becomes a link.
  for (auto [killer, victim, text] : {std::tuple(7, 8, "Ann > <color=#0099cc><u><link=chr>Bea</link></u></color>"),
                                      {8, 7, "<color=#0099cc><u><link=chr>Bea</link></u></color> < Ann"}}) {
    auto own = make<LocalPvpLog>();
    own->killer = who(killer, killer == 7 ? "Ann" : "Bea");
    own->victim = who(victim, victim == 7 ? "Ann" : "Bea");
    EXPECT_EQ(textOf(own), text);
  }
}

TEST_F(EventLogTest, KeepsTheLatestEvents) {
  auto& log = *SystemMsgStore::Instance;
  int heard = 0;
  auto token = log.onLogAdded.listen([&](auto&) { ++heard; });
  // A null message has no builder, so it must neither be stored nor reach the listener.
  log.Add(nullptr);
  EXPECT_EQ(heard, 0);
  for (int i = 0; i <= 200; ++i) {
    auto score = make<InfTowerScore>();
    score->stage = i;
    log.Add(score);
  }
  EXPECT_EQ(heard, 201);
  // Stages 0 to 200 make 201 events. The 181 that remain are stages 20 to 200, so the oldest 20
  // are gone, index 0 holds stage 20, and index 181 is just past the end.
  EXPECT_EQ(log.GetCount(), 181);
  EXPECT_EQ(log.GetAt(0)->msg.as<InfTowerScore>()->stage, 20);
  EXPECT_FALSE(log.GetAt(181));

  auto kill = make<PvpInfo>();
  kill->killer = who(7, "Ann");
  kill->victim = who(8, "Bea");
  kill->time = 50;
  team->addPvpInfo(kill);
  auto& kills = *PvpSystemMsgStore::Instance;
  kills.refresh();
  // The second call must replace the entry and not add another. The time checked below is that of
  // the record, 50, and not the time of the refresh.
  kills.refresh();
  ASSERT_EQ(kills.GetCount(), 1);
  EXPECT_EQ(kills.GetAt(0)->Time, 50u);
  ModuleManager::OnLogOut();
  EXPECT_EQ(log.GetCount() + kills.GetCount(), 0);
}

TEST_F(EventLogTest, RowShowsTextAndIcon) {
  auto& row = addPlainCopy<SystemLogItem>(canvas.node());
  auto show = [&](const Ref<SystemMsgBase>& msg) {
    SystemMsgStore::Instance->Add(msg);
    row.Set(SystemMsgStore::Instance->GetAt(SystemMsgStore::Instance->GetCount() - 1));
    // The background has three states: inactive node for no icon, active node with the image
    // disabled for a plain icon, and both on for a framed one.
    return row.imgBg->node().active() ? row.imgBg->enabled() ? "framed" : "plain" : "none";
  };
  auto kill = make<LocalPvpLog>();
  // The victim stays null, so the row must also cope with a record that is only half filled.
  // Killer 7 is the player, hence the ">" text.
  kill->killer = who(7, "Ann");
  EXPECT_STREQ(show(kill), "plain");
  EXPECT_TRUE(row.msg->text().view().starts_with("Ann > "));
  auto pet = make<LocalGetPetLog>();
  pet->Pet = make<PetSchema>();
  EXPECT_STREQ(show(pet), "framed") << "must have a frame even without an image";
  // The same row showed other events before, so an absent text must empty its label and not leave
  // the previous text there.
  EXPECT_STREQ(show(make<InfTowerScore>()), "none");
  EXPECT_TRUE(row.msg->text().isEmpty());

  constexpr float height = 40;
  // The row gets a fixed size of 500 by 40. A preferred height above 20 then means that the long
  // name has wrapped, and one of at most 40 that the text still fits.
  Rect::of(row.node()).setSize({500, height});
  kill->killer =
      who(7, "Ann, who has defeated all the wolves of the forest and the ridge, and the king below the hill");
  show(kill);
  layoutMarked();
  EXPECT_GT(row.msg->preferredHeight(), height / 2) << "a long text must have two lines";
  EXPECT_LE(row.msg->preferredHeight(), height);
}

TEST_F(EventLogTest, NewSeasonResetsTheFieldGuide) {
  struct Unreported : Notifier {
    int count = 1;
    int check() override { return count; }
  };
  auto unreported = make<Unreported>();
  NotifierManager::registerNotifier(NotifierManager::NotifyType::Fieldguide, unreported);
  auto& badge = create("badge").add<NotifierWidget>();
  badge.types = {NotifierManager::NotifyType::Fieldguide};
  badge.Register();
  EXPECT_TRUE(badge.node().active());
  // Changing the count tells nobody, so the badge stays lit until something asks the notifiers
  // again. That it is off at the end proves that the event did so.
  unreported->count = 0;

  team->fieldGuideInfo = make<FieldGuideInfo>();
  // Gives the guide an entry from before the new phase, so that the empty list below shows a reset
  // and not just a fresh object.
  team->fieldGuideInfo->SetCompletings(1, {3});
  auto season = make<SeasonPhaseNotify>();
  season->contentType = ContentType::FieldGuide;
  season->phase = 3;
  season->phaseEndSec = 1000;
  // Phase 3 selects the text "FieldGuide.3". As textOf also adds the event, the checks that follow
  // see its effects on the guide and the badge.
  EXPECT_EQ(textOf(season), "A new week");
  EXPECT_EQ(team->fieldGuideInfo->seasonInfo.phase, 3);
  EXPECT_TRUE(team->fieldGuideInfo->completing.isEmpty());
  EXPECT_TRUE(team->fieldGuideInfo->CheckWeeks());
  EXPECT_FALSE(badge.node().active());
  // The notifier was registered through a static call, so it is removed here to keep it from
  // affecting later tests.
  NotifierManager::Clear();
}

TEST_F(EventLogTest, BuildsTextsOfGuildNews) {
  using enum GuildNewsType;
  struct Case {
    GuildNewsType type;
    const char* about;
    int number;
    const char* text;
  };
  // The number is read according to the type: 9 is a member type, 4 a level and 2 a join type.
  // "nowhere" matches no known raid and must appear as it is. The <chr> tag of the "Join" text
  // must become a link.
  for (auto& [type, about, number, text] :
       {Case{Join, "Bea", 0, "<color=#0099cc><u><link=chr>Bea</link></u></color> is here"},
        {ChangeMemberType, "Bea", 9, "Bea: Deputy"},
        {GuildLevelUp, nullptr, 4, "Level 4"},
        {RaidCreated, "nowhere", 0, "Raid: nowhere"},
        {ChangeJoinType, nullptr, 2, "By invitation"},
        {Union_Destroy, "Owls", 0, "No more <color=#4479ff>Owls</color>"}}) {
    GuildNewsSchema news(1, 2);
    news.type = type;
    news.strArg = about;
    news.narg0 = number;
    EXPECT_EQ(GuildDescTool::buildNewsMsg(news), text);
  }
}

}  // namespace
}  // namespace Kelvo
