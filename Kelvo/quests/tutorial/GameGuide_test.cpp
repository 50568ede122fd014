/*
 * Tests which hint opens for which news, how hints are read and remembered, and also the help
 * window and the guide effect of a control. The fixture loads the pop-up, registers it with MainUI
 * and signs in a team; its helpers then report quests, rewards and fields to GameGuideMgr. The
 * tests read the open hint from curType() and the remembered ones from the settings. A tap on the
 * pop-up's controls marks a hint as shown and Close() doesn't, so the two can't be swapped.
 */
#include "engine/Settings.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/UIGuide.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace Kelvo {
namespace {

using enum GameGuideType;

struct GameGuideTest : UiTest {
  GameGuideTest() {
    // Weapons has two pages here, ItemStrength and Pet have one. Hints without a text, such as
    // Collect, must open as well.
    withTexts({{"gameguide", "weapons_0", "first"},
               {"gameguide", "weapons_1", "second"},
               {"gameguide", "itemstrength_0", "third"},
               {"gameguide", "pet_0", "pets"}});
    module<AssetLoader>();
    popUp =
        AssetLoader::Instance->LoadUI<GameGuidePopUp>(ResourcePath("Ui/PopUps/GameGuidePopUp"), canvas.node(), false);
    popUp->node().setActive(false);
    MainUI::popups.gameGuide = popUp;
    // One below the level that the Mining hint needs, as the end of FirstMatchingHintOpens shows.
    team->team->level = 4;
  }
  void begins(int quest, int task = 0) { guide.judgeGameGuide_Quest(make<QuestInfo>(quest, task, 0)); }
  // A newLevel of 0 makes a reward with experience but no level-up; gain(6) reports the rise to
  // level 6.
  Ref<RewardInfo> gain(int newLevel) {
    auto reward = make<RewardInfo>();
    reward->exp->gainExp = 10;
    reward->exp->isLevelUp = newLevel > 0;
    reward->exp->newLevel = newLevel;
    return reward;
  }
  Ref<RewardInfo> withPet(Ref<RewardInfo> reward) {
    // A null entry is enough, since the hint is expected as soon as the list has an entry.
    reward->pets.add(nullptr);
    return reward;
  }
  void comesTo(const char* field) {
    FieldBattleParam battle;
    battle.fieldId = field;
    guide.judgeGameGuide_Field(battle);
  }
  // Returns the hints remembered as shown, joined by semicolons, or an empty text if there are
  // none.
  static Text stored() { return settings().get(GameGuideMgr::setting, Text("")); }

  // Members are initialised in this order, so the team is signed in before the manager is created,
  // and both exist when the constructor's body runs.
  Ref<TeamInfo> team = signIn();
  GameGuideMgr& guide = module<GameGuideMgr>();
  Live<GameGuidePopUp> popUp;
};

TEST_F(GameGuideTest, FirstMatchingHintOpens) {
  auto action = [&](GameGuideType type) { return [=, this] { guide.judgeGameGuide_EtcAction(type, false); }; };
  auto got = [&](Ref<RewardInfo> reward) { return [=, this] { guide.judgeGameGuide_Reward(reward); }; };
  // Some news fits several hints, and the rows fix which one wins: level 20 together with a pet
  // must open Collection, the pet alone opens Pet.
  struct {
    const char* news;
    std::function<void()> tell;
    GameGuideType hint;
  } cases[] = {
      {"quest 1", [&] { begins(1); }, None},
      {"quest 2", [&] { begins(2); }, Weapons},
      {"quest 4, second task", [&] { begins(4, 1); }, Weapons},
      {"quest 4, third task", [&] { begins(4, 2); }, Collect},
      {"quest 600", [&] { begins(600); }, Collect},
      {"experience at level 4", got(gain(0)), None},
      {"level 6", got(gain(6)), ItemCraft},
      {"level 20 and a pet", got(withPet(gain(20))), Collection},
      {"a pet", got(withPet(gain(0))), Pet},
      {"a field", [&] { comesTo("forest"); }, None},
      {"a lake", [&] { comesTo("forest2"); }, Fishing},
      {"a dungeon's window", action(Party), Party},
      {"the smith's tab at level 4", action(Mining), None},
      {"what has no hint", action(ShowDown), None},
  };
  for (auto& [news, tell, hint] : cases) {
    tell();
    EXPECT_EQ(popUp->curType(), hint) << news;
    popUp->Close();  // closes it like the main screen does, so the hint can open again
  }
  // Close() doesn't go through processClose(), so none of the hints above may be remembered.
  EXPECT_EQ(stored(), "");
  team->team->level = 5;
  action(Mining)();
  EXPECT_EQ(popUp->curType(), Mining);
}

TEST_F(GameGuideTest, HintIsReadPageByPageAndShownOnce) {
  begins(2);
  EXPECT_EQ(popUp->textDesc->text(), "first");
  EXPECT_FALSE(popUp->prevPage->active());
  frame();
  tap(*popUp->textDesc->node().parent());
  EXPECT_EQ(popUp->textDesc->text(), "second");
  tap(*popUp->prevPage);
  EXPECT_EQ(popUp->textDesc->text(), "first");
  // The first tap shows page 1 again. The second finds no weapons_2, so the hint is closed as
  // read.
  for (int i = 0; i < 2; ++i) tap(*popUp->textDesc->node().parent());
  EXPECT_EQ(popUp->curType(), ItemStrength);  // reading one hint opened the next
  EXPECT_EQ(stored(), "Weapons");
  tap(*popUp->closeBtn);
  EXPECT_FALSE(popUp->isActive());
  EXPECT_EQ(stored(), "Weapons;ItemStrength");
  begins(2);
  EXPECT_FALSE(popUp->isActive());
}

TEST_F(GameGuideTest, RepeatableHintStaysUntilShownAsNotRepeatable) {
  // Closing a repeatable hint doesn't mark it, so it opens in all three rounds. The last round
  // isn't repeatable, so its closing is remembered, and even a repeatable request is ignored
  // afterwards.
  for (bool repeatable : {true, true, false}) {
    guide.judgeGameGuide_EtcAction(FieldBoss, repeatable);
    EXPECT_EQ(popUp->curType(), FieldBoss);
    tap(*popUp->closeBtn);
  }
  guide.judgeGameGuide_EtcAction(FieldBoss, true);
  EXPECT_EQ(popUp->curType(), None);
}

TEST_F(GameGuideTest, SkipsHintsAlreadyShownOnThisDevice) {
  // An unknown name in the list must not keep the Pet after it from being read. The manager is
  // released and created again so that it starts with this setting.
  settings().set(GameGuideMgr::setting, Text("Weapons;Bogus;Pet"));
  ModuleManager::ReleaseModule<GameGuideMgr>();
  auto& later = module<GameGuideMgr>();
  later.judgeGameGuide_Quest(make<QuestInfo>(2, 0, 0));
  later.judgeGameGuide_Reward(withPet(gain(0)));
  EXPECT_EQ(popUp->curType(), None);
  later.judgeGameGuide_EtcAction(Party, false);
  EXPECT_EQ(popUp->curType(), Party);
  // After logging out no hint may be open, and Party must count as passed although nobody tapped
  // its close button.
  ModuleManager::OnLogOut();
  EXPECT_EQ(popUp->curType(), None);
  EXPECT_TRUE(later.checkGuidePassed(Party));
}

TEST_F(GameGuideTest, HelpButtonOpensASingleWindow) {
  auto& button = addButton("help", canvas.node()).node().add<GuideInfoBtn>();
  button.titleCat = button.bodyCat = "gameguide";
  button.titleKey = "pet_0";
  tap(button.node());
  auto first = find<GuideInfoWindow>();
  ASSERT_TRUE(first);
  EXPECT_EQ(first->tmp_title->text(), "pets");
  EXPECT_EQ(first->tmp_msg->text(), "");
  // A second request must destroy the first window instead of reusing it, which turns `first`
  // null.
  button.OnOpen();
  EXPECT_FALSE(first);
  frame();
  tap(find<GuideInfoWindow>()->Btn_Ok->node());
  EXPECT_FALSE(find<GuideInfoWindow>());
  button.OnOpen();
  EXPECT_TRUE(Layer::closeTop()) << "the back key must close the help, not the window below";
  EXPECT_FALSE(find<GuideInfoWindow>());
  button.OnOpen();
  button.node().setActive(false);
  EXPECT_FALSE(find<GuideInfoWindow>()) << "the help must close with its window";
}

TEST_F(GameGuideTest, ControlHasASingleGuideEffect) {
  auto& control = addButton("control", canvas.node()).node();
  // At scale 2 the effect needs 0.5 to appear in its own size. Scale 0 can't be balanced, so the
  // effect keeps 1.
  for (auto [scale, expected] : {std::pair(2.0f, 0.5f), {0.0f, 1.0f}}) {
    control.setScale(Vector3::one * scale);
    UIGuide::Attach(control, false, UIGuide::GuideType::Touch);
    // Replaces the Touch guide of the line before. In the second round, that one has already
    // replaced the guide of the first round, and still a single effect may be left.
    UIGuide::Attach(control, false, UIGuide::GuideType::Drag);
    frame();
    ASSERT_EQ(control.childCount(), 1);
    EXPECT_EQ(control.child(0).scale(), Vector3::one * expected);
    EXPECT_TRUE(control.findBelow("Sprite_Drag")->active());
    EXPECT_FALSE(control.findBelow("Sprite_Touch")->active());
  }
}

}  // namespace
}  // namespace Kelvo
