/*
 * Checks the timing of NPC greetings with a counting speaker and a hero who moves in and out of
 * the radius, and then the reading, writing and language choice of the chat balloon table.
 */
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"

#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

struct Speaker : Component, NpcChatBalloonTrigger::IHandler {
  int greetings = 0;
  std::string quests;
  void onStay() override { ++greetings; }
  void onQuestProcess(NpcChatType type) override { quests += toText(type) + " "; }
};

struct GreetingTest : KelvoTest {
  // Keeps the hero at this position for some seconds.
  void stay(float seconds, const Vector3& pos) {
    // Counts ten frames per second; the 0.5 rounds, so 0.3 gives 3 steps despite float errors.
    for (int i = 0; i < int(seconds * 10 + 0.5f); ++i) {
      NpcChatBalloonTrigger::UpdateTriggers(pos);
      frame();
    }
  }
  // Only the horizontal distance counts: 4 is within the radius of 5 although the hero is 10
  // lower. The position in leaveFor() is about 5.7 away.
  void comeFor(float seconds) { stay(seconds, {4, -10, 0}); }
  void leaveFor(float seconds) { stay(seconds, {4, 0, 4}); }
  Speaker& speaker = create("smith").add<Speaker>();
};

TEST_F(GreetingTest, GreetsAgainOnlyAfterAWhile) {
  NpcChatBalloonTrigger::AddTo(speaker.node(), speaker, true);
  comeFor(0.2f);
  leaveFor(1);
  EXPECT_EQ(speaker.greetings, 1) << "must greet even if the hero has left in the meantime";
  comeFor(1);
  leaveFor(0.2f);
  comeFor(1);
  EXPECT_EQ(speaker.greetings, 1) << "must not greet again after such a short absence";
  // These 5 seconds end the waiting time, but the hero has to leave once before the next greeting,
  // which comes half a second after the return.
  comeFor(5);
  leaveFor(0.2f);
  comeFor(0.3f);
  EXPECT_EQ(speaker.greetings, 1);
  comeFor(0.5f);
  EXPECT_EQ(speaker.greetings, 2);

  // Adding the trigger again resets the existing one.
  NpcChatBalloonTrigger::AddTo(speaker.node(), speaker, true);
  EXPECT_EQ(speaker.node().getBelow<NpcChatBalloonTrigger>(true).size(), 1u);
  comeFor(1);
  EXPECT_EQ(speaker.greetings, 3);

  NpcChatBalloonTrigger::AddTo(speaker.node(), speaker, false);
  leaveFor(9);
  comeFor(9);
  EXPECT_EQ(speaker.greetings, 3);
  speaker.node().get<NpcChatBalloonTrigger>()->fireQuestAccept();
  EXPECT_EQ(speaker.quests, "QuestAccept ");
}

TEST(NpcChatBalloonTable, ReadsOneOrMoreTextsPerLine) {
  // The blank type cell after "hello" takes one column and no more, so QuestStart is still found.
  // It is dropped like the None line, which leaves three elements.
  auto table = loadTable<NpcChatBalloonTable>(
      "smith,greeting1,k,Hello,c,t,,hello,,QuestStart,k,Help,c,t,bow,quest.ogg\n,None,k\n,Greeting2,,Again,,,,\n",
      "smith,Greeting1,k,Hello,c,t,,hello.wav\n,QuestStart,k,Help,c,t,bow,quest.ogg\n,Greeting2,,Again,,,,\n");
  auto smith = table->Get("smith");
  ASSERT_EQ(smith->elems.size(), 3);
  EXPECT_EQ(smith->first(NpcChatType::QuestStart)->seqid, "bow");
  EXPECT_FALSE(smith->first(NpcChatType::QuestComplete));
}

TEST(NpcChatBalloonTable, KeepsOneLanguageAndTheLastRow) {
  for (auto [nation, said] : {std::pair(LanguageType::Korean, "k"), {LanguageType::Spanish, "e"}}) {
    NpcChatBalloonTable table;
    table.nation = nation;
    for (auto& row : readLines<NpcChatBalloonData>("smith,Greeting1,old,old,,,,\nsmith,Greeting1,k,e,c,t,,\n"))
      table.SetFromRawData(*row);
    auto& msg = table.Get("smith")->elems[0]->msg;
    // A single letter in the joined texts shows that the other languages are empty. Spanish uses
    // the English column.
    EXPECT_EQ(msg.msg_kor.str() + msg.msg_eng.str() + msg.msg_chn.str() + msg.msg_thai.str(), said);
  }
}

}  // namespace
}  // namespace Kelvo
