/*
 * Loads scene and common tables from text and checks how templates are told from tags and how
 * weights steer the pick. Tags are resolved through the shared data, so the pick test puts both
 * tables there. It also seeds the shared random generator to get repeatable counts.
 */
#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"

#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {
namespace {

TEST(SceneTransitionTable, DistinguishesTemplatesFromTags) {
  // The second text shows the normalized form: templates gain their extension, the empty
  // description is dropped, and the choice of "battle" moves up into the first place.
  auto table = loadTable<SceneTransitionTable>(
      "lobby,ui/LobbyTransition,1,water,3,a;;b\n,ui/Transition,1\nbattle,,heavy,ui/plain,2\n",
      "lobby,ui/LobbyTransition.template,1,water,3,a;b\nbattle,ui/plain,2,,,\n");
  auto& choices = table->Get("lobby")->transition;
  EXPECT_FALSE(choices[0]->isCommonLoad());
  EXPECT_TRUE(choices[1]->isCommonLoad() && choices[1]->path.isAbsent());
  EXPECT_EQ(table->Get("battle")->getRandomDesc(), "");
}

struct Transitions : WithTables {};

TEST_F(Transitions, ArePickedByWeight) {
  auto common = loadTable<SceneTransitionCommonTable>("water,ui/a\n,\n,ui/b\nnone\n",
                                                      "water,ui/a.template\n,\n,ui/b.template\nnone,\n");
  // The middle line has no template but still counts as an element.
  EXPECT_EQ(common->Get("water")->transitions.size(), 3);
  put<SceneTransitionCommonTable>("water,ui/a\n");
  auto table = put<SceneTransitionTable>("one,OneTransition,1,water,3\nzero,OneTransition,0\nlost,fire,1\nempty\n");
  RandomSelector::random() = MersenneTwister(5);
  int own = 0;
  for (int i = 0; i < 1000; ++i) {
    bool isCommon = false;
    auto path = table->Get("one")->getRandomOne(isCommon);
    EXPECT_EQ(path.path(), isCommon ? "ui/a.template" : "OneTransition.template");
    own += !isCommon;
  }
  // The weights 1 and 3 give the scene's own template a quarter of 1000 picks.
  EXPECT_NEAR(own, 250, 50);
  // These have a total weight of 0, an unknown tag and no choices. The flag starts as true to show
  // that the call resets it.
  for (auto scene : {"zero", "lost", "empty"}) {
    bool isCommon = true;
    EXPECT_TRUE(table->Get(scene)->getRandomOne(isCommon).isAbsent()) << scene;
    EXPECT_FALSE(isCommon);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
