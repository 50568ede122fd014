/*
 * Tests the hero's panel by driving it as a player would, with fingers, keys and clicks, and then
 * checking what it displays and which requests come out. The fixture builds the tables, a scripted
 * server and the panel, and then enters a field. Battle requests such as moves and skills are
 * taken from the hero's handler, while those for the account, such as shortcuts and pets, arrive
 * at the server over a connection and must be waited for. Taking requests also empties the record,
 * so a test discards old ones before it checks for new ones. The later tests add a camera and
 * clickable objects to try out picking in the world.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestFinger.h"
#include "engine/view/Camera.h"
#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/PickedPlayerHUD.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"
#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {
namespace {

// The panel during a battle, with a server that accepts all requests.
struct PanelTest : HeroTest {
  // Slots in one skill set. The panel has one button more, since place 0 is the basic attack and
  // places 1 to 6 are the slots.
  static constexpr int skillCount = 6;

  PanelTest() {
    team->team->level = 1;
    auto unlocks = make<ContentsUnlockTable>();
    // Runs once more than there are slots: rows 0 to 5 open the six slots, and row 6 opens the
    // second panel. All need level 1, which the team has, so nothing is locked unless a test
    // raises a level.
    for (int i = 0; i <= skillCount; ++i) {
      auto row = make<ContentsUnlockData>();
      // Relies on the slot types having consecutive values after SkillSlot_01.
      row->id = i < skillCount ? ContentType(int(ContentType::SkillSlot_01) + i) : ContentType::SkillSlotPanel2;
      auto level = make<UnlockParam>();
      level->type = UnlockParamType::Level;
      level->val = "1";
      row->param = {level};
      unlocks->Add(row);
    }
    battle.put(unlocks);
    battle.put(make<GameParameters>());
    // Level 1 takes 100 points of experience, so the points that a test sets can be read as a
    // percentage.
    battle.put<LevelTable>("monsterV2\n,1,100\n,2,200\n");
    module<AssetLoader>();
    withTexts();
    module<ContentsUnlockStore>();
    auto& slots = module<ShortcutSlotDataMgr>();
    List<Ref<ShortcutSchema>> shortcuts = empty;
    // Skills 1 to 6 go to slots 100 to 105 and skills 7 to 12 to slots 200 to 205. With i = 6, for
    // example, the slot is 200 + 6 - 6 = 200 and the skill is 7, so the first button changes from
    // skill 1 to skill 7 when the set changes.
    for (int i = 0; i < 2 * skillCount; ++i) {
      skill(i + 1);
      auto shortcut = shortcuts.add(make<ShortcutSchema>());
      shortcut->slot() = i < skillCount ? 100 + i : 200 + i - skillCount;
      shortcut->value = i + 1;
    }
    slots.initShortcutList(shortcuts);

    // Both replies echo the request. The panel thus sees its change confirmed, as it waits for the
    // server before it displays the new state.
    server.on<ChangeShortcutAuto>([](auto& request) {
      auto reply = make<ChangeShortcutAuto::Result>();
      reply->onslot = request.onslot;
      reply->offslot = request.offslot;
      return reply;
    });
    server.on<ChangeSkillPreset>([](auto& request) {
      auto reply = make<ChangeSkillPreset::Result>();
      reply->skillPresetNumber = request.skillPresetNumber;
      return reply;
    });
    GameClient::Instance()->Connect(false, "127.0.0.1:" + std::to_string(server.port));

    module<MainUIModule>();
    // The main UI supplies the panel, so the stage is initialized and a frame passes before the
    // panel is fetched.
    ModuleManager::OnBattleStageInit(fields->Get("town"));
    frame();
    panel = MainUI::heroControlWidget();
    BattleTime::init();
    enterWithPanel("town");
  }
  // Enters a field and hands the current hero to the panel. Tests call it again to simulate a
  // change of field or a reload, and also after they have edited table data, so that the hero and
  // the panel are set up from the new values.
  void enterWithPanel(const char* fieldId) {
    enter(fieldId);
    panel->init(hero, WorldProxy::instance, handler, controller);
    run(0.1f);
  }
  // Steps the engine until the condition holds, at most 2000 times. The sleep gives the connection
  // real time to deliver, which simulated time alone wouldn't. Game time passes too, so cooldowns
  // and timers go on while waiting. The condition is checked before the first step, so nothing is
  // stepped if it already holds.
  bool wait(const std::function<bool()>& isSo) {
    for (int i = 0; i < 2000; ++i) {
      if (isSo()) return true;
      engine.step(fingerFrame);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  // Keeps a finger on the node for the given time. The extra frames let the UI notice the press
  // and the release separately.
  void touch(const Node& node, float seconds) {
    input().fingerDown(0, screenPlace(node));
    frame(fingerFrame);
    run(seconds);
    input().fingerUp(0, screenPlace(node));
    frame(fingerFrame);
  }
  Node& button(int place) { return panel->heroSkillBtns[place]->node(); }
  // Returns the type of the next skill that the hero uses.
  int used() {
    // Stays -1 if no skill is used within 3 seconds, so a check for -1 also proves that nothing
    // follows late. If several requests arrive in one step, the last one counts.
    int type = -1;
    runUntil(
        [&] {
          for (auto& request : handler->take<SelectSkill>()) type = request->skillType;
          return type >= 0;
        },
        3);
    return type;
  }
  // Returns the text of the current toast, and closes it.
  std::string refusal() {
    // Gives an empty text without a toast, which the tests take as "not refused". The toast is
    // destroyed at once, so that the next call can't read the same message again.
    auto toast = engine::find<Toast>();
    auto text = toast && toast->tmp_msg ? toast->tmp_msg->text().str() : std::string();
    if (toast) destroyNow(toast->node());
    return text;
  }
  void bePeaceful() { hero->addLegacyState({.uid = 1, .type = MonsterStateType::Peace, .isGood = true}); }

  // Members are initialized before the constructor's body runs, which needs the server's port to
  // connect.
  ScriptedServer server;
  EventSystem& events = create("events").add<EventSystem>();
  Live<HeroControlWidget> panel;
};

TEST_F(PanelTest, JoystickSteersTheHero) {
  auto& pad = *panel->joystick->pad;
  auto start = screenPlace(pad.node());
  // Gives the last direction sent while the finger was down, or -1 if the hero wasn't steered. The
  // requests are taken before the finger is lifted, and those caused by lifting are discarded, so
  // they can't be mistaken for steering.
  auto push = [&](const Vector2& by) {
    input().fingerDown(0, start);
    frame(fingerFrame);
    input().fingerMove(0, start + by);
    run(0.3f);
    auto dirs = handler->take<MoveState>();
    input().fingerUp(0, start + by);
    run(0.1f);
    handler->take<MoveState>();
    return dirs.empty() ? -1 : int(dirs.back()->dirIdx);
  };
  // Directions count clockwise from up: right is 4 and, as the keys below show, down is 8 and left
  // is 12. A quarter turn is thus 4 steps and a full turn 16.
  EXPECT_EQ(push({0, 90}), 0);
  EXPECT_EQ(push({90, 0}), 4);
  EXPECT_EQ(push({0, 50}), -1);  // within the dead zone
  // Up on the joystick means away from the camera.
  auto& view = create("camera").add<BattleCamera>();
  BattleCamera::instance = view;
  view.overrideDefaultViewConfig = true;
  view.defaultViewConfig.angle = 180;
  EXPECT_EQ(push({0, 90}), 4);
  // Without the camera, up means direction 0 again, which the key checks below rely on. The
  // pointer is global and would otherwise outlast the test.
  BattleCamera::instance = nullptr;

  for (auto [key, dir] : {std::pair(Key::W, 0), {Key::D, 4}, {Key::Down, 8}, {Key::Left, 12}}) {
    input().keyDown(key);
    run(0.3f);
    input().keyUp(key);
    run(0.1f);
    auto moves = handler->take<MoveState>();
    // One request starts the movement and one follows the release. Holding the key sends nothing
    // more while the direction stays the same. This is an ASSERT because the next line reads the
    // first element.
    ASSERT_EQ(moves.size(), 2u);
    EXPECT_EQ(moves[0]->dirIdx, dir);
  }

  // A finger that stays on the joystick doesn't steer in the next field.
  input().fingerDown(0, start);
  frame(fingerFrame);
  input().fingerMove(0, start + Vector2(0, 90));
  run(0.3f);
  EXPECT_FALSE(handler->take<MoveState>().empty());
  // The finger is still down here. The check before has emptied the record, so any move found
  // afterwards would come from the new field.
  enterWithPanel("town");
  run(0.3f);
  EXPECT_TRUE(handler->take<MoveState>().empty());
}

// Place 0 must also pick the wolf as the target. The buttons have skills with the same numbers as
// their places, so the type in the request tells which button caused it.
TEST_F(PanelTest, TapUsesASkillAndLongPressTogglesItsAutomaticUse) {
  auto& wolf = battle.add("Wolf", 1, {0, 0, 3});
  for (int place = 0; place <= skillCount; ++place) {
    tap(button(place));
    if (place == 0) EXPECT_EQ(hero->mainTarget(), &wolf);
    EXPECT_EQ(used(), place);
    run(1.5f);  // using a skill delays all others
  }

  auto& second = *panel->heroSkillBtns[2];
  for (bool on : {true, false}) {
    touch(second.node(), 0.8f);
    // The button changes only after the server's reply, hence the wait. The first long press turns
    // automatic use on, the second turns it off.
    EXPECT_TRUE(wait([&] { return second.SkillAutoEnabled() == on; }));
    EXPECT_EQ(second.readyObject->active(), on);
  }
  // A long press must not count as a tap as well.
  EXPECT_TRUE(handler->take<SelectSkill>().empty());
}

TEST_F(PanelTest, SkillSlotOpensAtItsLevel) {
  // Raises the first slot to level 2 while the team has level 1. The second slot has its own row
  // and must stay usable.
  asMutable(Data::row<ContentsUnlockTable>(ContentType::SkillSlot_01)->param[0]).val = "2";
  enterWithPanel("town");
  tap(button(1));
  EXPECT_EQ(refusal(), "<<toasts>>#unlocklv");
  EXPECT_EQ(used(), -1);
  tap(button(2));
  EXPECT_EQ(used(), 2);
}

TEST_F(PanelTest, TappingACoolingSkillStartsNoFight) {
  battle.add("Wolf", 1, {2, 0, 0});
  // Skill 1 has 10 of 10 seconds left, more than the 3 seconds that used() watches, so the skill
  // can't become ready during the check.
  hero->setCooltime(1, 10, 10);
  tap(button(1));
  EXPECT_FALSE(hero->mainTarget());
  EXPECT_EQ(used(), -1);
}

TEST_F(PanelTest, ButtonCountsDownItsCooldown) {
  auto& first = *panel->heroSkillBtns[1];
  // Reads the sweep, which is the remaining share of the cooldown, and the label, which is the
  // remaining seconds rounded up. A hidden sweep counts as 0.
  auto look = [&](float seconds) {
    run(seconds);
    auto& sweep = *first.cooltimeSlider;
    return format("{0:F1} {1}", sweep.node().active() ? sweep.value() : 0, first.tmp_cooltimeLabel->text());
  };
  // Of 10 seconds, 7.9 are left. After 0.1 seconds it is 7.8, shown as 0.8 and 8; after 5 more it
  // is 2.8, shown as 0.3 and 3; after another 3 it is over and the label is empty.
  hero->setCooltime(1, 7.9f, 10);
  EXPECT_EQ(look(0.1f), "0.8 8");
  EXPECT_EQ(look(5), "0.3 3");
  EXPECT_FALSE(first.canUsableObject->active());
  EXPECT_EQ(look(3), "0.0 ");
  EXPECT_TRUE(first.canUsableObject->active()) << "must flash when the skill is ready";
  run(1.5f);
  EXPECT_FALSE(first.canUsableObject->active());
}

TEST_F(PanelTest, SkillWithoutManaIsRefused) {
  // The skill costs 5 points and the hero has 3.
  hero->setReqMana(1, Amount::Point(5));
  hero->setCurMp(3);
  tap(button(1));
  EXPECT_EQ(refusal(), "<<toasts>>#resource.notenoughmana");
  EXPECT_EQ(used(), -1);
}

TEST_F(PanelTest, ShowsHpManaAndExperience) {
  auto shown = [&](float hp, float mp, int64_t exp) {
    hero->setCurHp(hp);
    hero->setCurMp(mp);
    team->team->exp = exp;
    // Experience is refreshed by this call, while health and mana are picked up by the frame.
    panel->updateExp();
    frame();
    return format("{0}, {1}, {2}", panel->hpGauge->hpText->text(), panel->tmp_mp->text(), panel->tmp_exp->text());
  };
  EXPECT_EQ(shown(20, 7, 25), "20 / 21,770, 7 / 1,069, 25%");
  EXPECT_EQ(shown(19, 8, 50), "19 / 21,770, 8 / 1,069, 50%");
}

TEST_F(PanelTest, HeroGoesOnAttackingAfterASkill) {
  // The wolf has enough health to survive the skill. Otherwise there would be no target left for
  // the basic attack, which must follow without another tap.
  battle.add("Wolf", 1, {2, 0, 0}).setCurHp(1e9f);
  tap(button(1));
  EXPECT_EQ(used(), 1);
  EXPECT_EQ(used(), 0);
}

// The refusals come in a fixed order: no peace, then no vehicle owned, then none selected. Each
// step removes one obstacle and expects the next message, until the hero rides.
TEST_F(PanelTest, VehicleNeedsPeaceAndFollowsTheHero) {
  auto& world = *WorldProxy::instance;
  world.init();
  MainUI::instance->setWorld(&world, simul);
  world.enterMonster(*hero, true, 0, false);
  auto press = [&] {
    panel->vehicle->OnClick();
    return refusal();
  };
  EXPECT_TRUE(panel->vehicle->node().active());
  EXPECT_EQ(press(), "<<toasts>>#peace_mode_only");
  bePeaceful();
  EXPECT_EQ(press(), "<<toasts>>#novehicle");
  auto horse = make<VehicleSchema>();
  horse->Id = 5;
  horse->type = "horse";
  team->vehicleList = {horse};
  EXPECT_EQ(press(), "<<toasts>>#equipvehicle");
  team->team->selectedVehicleId = 5;
  EXPECT_EQ(press(), "");
  EXPECT_TRUE(hero->isRiding() && panel->vehicle->selected());
  // Changes the hero directly, not through the panel, to show that the switch follows his state
  // and not the last click.
  hero->rideOn({});  // for example after a hit
  EXPECT_FALSE(panel->vehicle->selected());
  world.Release(false);
}

TEST_F(PanelTest, FeedingEndsWithTheAutomaticBattle) {
  auto& feeding = module<AutoFeedManager>();
  team->options = make<OptionSchema>();
  team->options->autoSkill = false;
  // Every way of ending the automatic battle clears the feeding, so it is started anew for the
  // next: switching off, changing to another action, and clearing the controller.
  auto begin = [&] {
    panel->ApplyAutoBattle(true);
    panel->applyAutoFeed(make<AutoFeedSetting>());
    EXPECT_TRUE(panel->autoFeed->node().active());
  };
  begin();
  EXPECT_FALSE(controller->AutoActiveSkill()) << "the player has turned off automatic skills";
  panel->ApplyAutoBattle(false);
  EXPECT_FALSE(feeding.GetSetting());
  begin();
  controller->setAutoAction(HeroController::AutoActionType::Collect);
  EXPECT_FALSE(feeding.GetSetting());
  begin();
  controller->clear();
  EXPECT_FALSE(feeding.GetSetting()) << "the hero has left the battle";
}

TEST_F(PanelTest, HeroStrikesBack) {
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  // There is no tap in this test. The report of the damage alone must select the attacker and
  // start the basic attack.
  panel->onHeroTakeDamage(&wolf);
  EXPECT_EQ(hero->mainTarget(), &wolf);
  EXPECT_EQ(used(), 0);
}

TEST_F(PanelTest, DeadHeroCanAlwaysBeRevived) {
  hero->setCurHp(0);
  // The window must still be closed after 4.5 seconds and open after 5.5. No message about the
  // death is sent here, so it is the panel's own count that opens it.
  run(4.5f);
  EXPECT_FALSE(MainUI::popups.dieHelp->isActive());
  run(1);
  EXPECT_TRUE(MainUI::popups.dieHelp->isActive()) << "must open even if the server's message is missing";
}

TEST_F(PanelTest, DeadHeroWalksOnlyOnceRevived) {
  hero->setCurHp(0);
  // The key is pressed after the death and stays down through the revival, so the move must start
  // without a new key press.
  input().keyDown(Key::D);
  run(1);
  EXPECT_TRUE(handler->take<MoveState>().empty()) << "his mark on the map would leave his body";
  hero->setCurHp(1);
  run(0.3f);
  EXPECT_EQ(handler->take<MoveState>().size(), 1u) << "the key is still held";
  input().keyUp(Key::D);
}

TEST_F(PanelTest, SkillWithoutATargetIsUsedAhead) {
  auto target = panel->heroSkillBtns[1]->getSkillTargetInfo();
  EXPECT_EQ(target.type, SkillTargetInfo::Type::Pos);
  // With no enemy in the field, the skill aims 4 units ahead of the hero, at a height of 0.8.
  EXPECT_EQ(target.pos, Vector3(0, 0.8f, 4));
}

TEST_F(PanelTest, ChangingTheSkillSetNeedsPeaceAndHasACooldown) {
  auto& tab = panel->skillPresetChange->node();
  EXPECT_TRUE(panel->skillPresetChangeDisabled->active());
  panel->skillPresetChange->OnClick();
  EXPECT_EQ(refusal(), "<<toasts>>#notheropeace");
  bePeaceful();
  // Puts skill 1 on cooldown so that the label has a number to lose. The button must show the
  // state of skill 7 after the change.
  hero->setCooltime(1, 9, 10);
  run(0.1f);
  tap(tab);
  EXPECT_TRUE(wait([&] { return panel->heroSkillBtns[1]->getSkillType() == 7; }));
  EXPECT_EQ(panel->heroSkillBtns[1]->tmp_cooltimeLabel->text(), "") << "the previous skill was cooling down";
  // This switch works as a button: it doesn't stay selected after the change. The second click
  // comes right afterwards and meets the cooldown of the change itself.
  EXPECT_FALSE(panel->skillPresetChange->selected());
  panel->skillPresetChange->OnClick();
  EXPECT_EQ(refusal(), "<<toasts>>#waitskillchangecooltime");
}

TEST_F(PanelTest, TargetingMarkHasTheSizeOfTheCurrentSkill) {
  // Skills 1 and 7 share the first button in the two sets. Their radii of 2 and 5 must give marks
  // 4 and 10 wide.
  for (auto [type, radius] : {std::pair(1, 2.f), {7, 5.f}}) {
    skills[type] = skills[type]->Clone();  // the current hero keeps the old data
    skills[type]->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
    skills[type]->applyAreaWidth = radius;
  }
  enterWithPanel("town");
  auto widthOfMark = [&] {
    panel->onSkillExecuted(*panel->heroSkillBtns[1]->skill(), SkillTarget(Vector3(3, 0, 0)));
    auto marks = findAll<SkillTargetingEffect>();
    // Gives 0 unless there is exactly one mark, so a leftover mark from an earlier skill fails the
    // check too.
    return marks.size() == 1 ? marks[0]->node().get<MeshRenderer>()->mesh->bounds.size.x : 0;
  };
  EXPECT_NEAR(widthOfMark(), 4, 0.1f);
  auto& first = *panel->heroSkillBtns[1];
  EXPECT_TRUE(first.iconCircle->active() && !first.iconBox->active() && !first.iconArc->active());
  panel->onSkillCanceled(*first.skill());
  EXPECT_TRUE(findAll<SkillTargetingEffect>().empty()) << "the mark must hide";
  bePeaceful();
  run(0.1f);
  tap(panel->skillPresetChange->node());
  EXPECT_TRUE(wait([&] { return panel->heroSkillBtns[1]->getSkillType() == 7; }));
  EXPECT_NEAR(widthOfMark(), 10, 0.1f);
}

TEST_F(PanelTest, PKSwitchFollowsTheServer) {
  auto requests = [&](bool pk) {
    // Polls the server until a request has arrived, and then compares the last one with the
    // expected state.
    panel->tabPK->OnClick();
    return wait([&] {
      auto sent = server.take<SetPKState>();
      return !sent.empty() && sent.back()->pkState == pk;
    });
  };
  EXPECT_FALSE(panel->tabPK->node().active());
  asMutable(fields->Get("town")).pkMode = true;
  enterWithPanel("town");
  EXPECT_TRUE(panel->tabPK->node().active());
  EXPECT_TRUE(requests(true));
  // The request alone must not move the switch. It turns on once the hero has the PK state, which
  // the test adds by hand.
  EXPECT_FALSE(panel->tabPK->selected());
  hero->addLegacyState({.uid = 2, .type = MonsterStateType::PK});
  run(0.1f);
  EXPECT_TRUE(panel->tabPK->selected());
  panel->tabPK->OnClick();
  EXPECT_EQ(refusal(), "<<toasts>>#pkmode.offinpeace");
  bePeaceful();
  EXPECT_TRUE(requests(false));
}

// The two areas lie on opposite sides of the hero, so the sign of his x position tells which one
// he went to.
TEST_F(PanelTest, HeroFightsAutomaticallyInTheSelectedAreas) {
  point("town", NpcType::MonsterSpawnArea, "wolves", {10, 0, 0});
  point("town", NpcType::MonsterSpawnArea, "bears", {-10, 0, 0});
  for (auto& point : fields->Get("town")->npcs) asMutable(point).race = RaceType("Wolf");
  panel->resetAutoBattle();
  tap(panel->autoBattle->node());
  frame();
  auto window = WindowManager::get<AutoBattleWindow>(false);
  ASSERT_TRUE(window && window->isActive());
  // Tapping only opens the window. The switch turns on when the selection is confirmed.
  EXPECT_FALSE(panel->autoBattle->selected());
  EXPECT_EQ(window->node().getBelow<AutoBattleItem>(false).size(), 2);
  tap(window->m_btnSelectedNone->node());
  EXPECT_FALSE(window->m_btnConfirm->node().active());
  // The second entry is the bears at x = -10, hence the hero must move to negative x.
  tap(window->node().getBelow<AutoBattleItem>(false)[1]->node());
  tap(window->m_btnConfirm->node());
  EXPECT_FALSE(window->isActive());
  EXPECT_TRUE(panel->autoBattle->selected());
  EXPECT_EQ(controller->AutoAction(), HeroController::AutoActionType::Battle);
  run(6);
  EXPECT_LT(hero->getPos().x, -1);

  // Unlike switching off, this keeps the selection for the next entry to the same field, so the
  // hero goes on without the window.
  panel->resetAutoBattle();
  enterWithPanel("town");  // loaded again after a lost connection
  run(6);
  EXPECT_TRUE(panel->autoBattle->selected());
  EXPECT_LT(hero->getPos().x, -1);

  // Switching off needs no window and also drops the selection. The attempt after it therefore has
  // no areas to return to, and a toast says so.
  tap(panel->autoBattle->node());
  EXPECT_FALSE(panel->autoBattle->selected());
  EXPECT_EQ(controller->AutoAction(), HeroController::AutoActionType::None);
  EXPECT_FALSE(window->isActive());

  panel->ApplyAutoBattle(true);
  enterWithPanel("town");  // the selected areas are forgotten
  run(1);
  EXPECT_FALSE(panel->autoBattle->selected());
  EXPECT_EQ(refusal(), "<<toasts>>#autobattle.noplace");

  // The charm lasts 2 seconds. The checks at 1 and 1.5 seconds fall within it, first without a
  // target and then with a fellow of the same party.
  hero->addLegacyState({.type = MonsterStateType::Charm, .keepTime = 2});
  panel->ApplyAutoBattle(true);
  run(1);
  EXPECT_TRUE(panel->autoBattle->selected());  // waits for the end of the charm
  auto& fellow = battle.add("Crusader", hero->teamFlag, {2, 0, 0});
  fellow.setCurHp(1e9f);
  for (auto* unit : {hero.get(), &fellow}) unit->info()->partyId = 5;
  run(0.5f);
  EXPECT_EQ(hero->mainTarget(), &fellow) << "a charmed hero attacks the party";

  asMutable(fields->Get("road")).type = BattleType::NormalDungeon;
  enterWithPanel("road");
  panel->ApplyAutoBattle(true);
  // The hero comes from a dungeon, where no areas were chosen. The switch must go off silently,
  // unlike the case above where the toast appears.
  enterWithPanel("town");
  run(1);
  EXPECT_FALSE(panel->autoBattle->selected());
  EXPECT_EQ(refusal(), "") << "the player needn't choose where to fight after a dungeon";
}

TEST_F(PanelTest, HeroStillFightsWhileAWindowIsOpen) {
  struct Errand : HeroBehaviour {
    // Sends no requests of its own, so the one SelectSkill counted below comes from the
    // controller.
    Status action(Monster&, SkillUseHandler&, bool) override { return Status::Completed; }
  };
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  WindowManager::open<OptionWindow>();
  controller->Behave(make<Errand>());
  controller->SelectSkill(*hero, 0, SkillTarget(&wolf));
  run(1);
  EXPECT_EQ(handler->take<SelectSkill>().size(), 1u);
  EXPECT_TRUE(HeroController::getBehaviour()) << "the errand must continue after the skill";
}

// The two ore points share an entry in the list because of their uid, so there are three entries
// for four points. Fish is the last and can't be combined with the others.
TEST_F(PanelTest, HeroGathersAutomaticallyInTheSelectedAreas) {
  using enum NpcType;
  for (float x : {5, 9}) point("town", ResourceSpawnArea, "ore", {x, 0, 0});  // both have the same uid
  point("town", FishingSpawnArea, "fish", {0, 0, 9});
  point("town", ResourceSpawnArea, "herb", {-5, 0, 0});
  auto& window = *WindowManager::get<AutoCollectWindow>(true);
  std::string confirmed;
  auto open = [&](const char* field) {
    window.Set(
        field, [&](auto& places) { confirmed = join(places.convertAll([](auto& place) { return place->arg; }), " "); },
        true);
    for (int i = 0; i < 3; ++i) frame();  // until the list has its size
  };
  // Writes one character for each entry, '+' if it is selected. "++-" means that ore and herb are
  // selected but fish is not.
  auto shown = [&] {
    std::string text;
    for (auto& item : window.node().getBelow<AutoCollectItem>(false)) text += item->m_selected->active() ? '+' : '-';
    return text;
  };
  auto choose = [&](int place) {
    tap(window.node().getBelow<AutoCollectItem>(false).at(place)->node());
    return shown();
  };
  open("town");
  EXPECT_EQ(shown(), "++-");
  EXPECT_EQ(choose(2), "--+") << "selecting fish must deselect the other types";
  EXPECT_EQ(choose(0), "+--");
  tap(window.m_btnConfirm->node());
  // One entry was confirmed, but it stands for both ore points, so both are passed on.
  EXPECT_EQ(confirmed, "ore ore");

  open("road");
  EXPECT_EQ(shown(), "+--") << "the selection must be kept until it is reset";
  // Selecting everything leaves fish out, as it would exclude the other types.
  tap(window.m_btnSelectedAll->node());
  EXPECT_EQ(shown(), "++-");
  tap(window.m_btnSelectedNone->node());
  EXPECT_FALSE(window.m_btnConfirm->node().active());
  window.Close();

  panel->resetAutoCollect();
  open("nowhere");
  EXPECT_EQ(shown(), "");
  window.Close();
  panel->resetAutoCollect();
  tap(panel->autoCollect->node());
  // As with the automatic battle, the switch waits for the confirmation, while switching off below
  // works at once.
  EXPECT_FALSE(panel->autoCollect->selected());
  tap(window.m_btnConfirm->node());
  EXPECT_TRUE(panel->autoCollect->selected());
  EXPECT_EQ(controller->AutoAction(), HeroController::AutoActionType::Collect);
  tap(panel->autoCollect->node());
  EXPECT_FALSE(panel->autoCollect->selected());
}

TEST_F(PanelTest, MissingPetIsRequestedAgain) {
  team->team->selectedPetId = 5;
  // The request is due between 2.8 and 3.2 seconds after the pet is found missing. It must not be
  // repeated within the next second, which would happen if the count didn't start again.
  run(2.8f);
  EXPECT_TRUE(server.take<RecallPet>().empty());
  run(0.4f);
  EXPECT_TRUE(wait([&] { return !server.take<RecallPet>().empty(); }));
  run(1);
  EXPECT_TRUE(server.take<RecallPet>().empty());
}

TEST_F(PanelTest, EnteringADungeonEndsTheBehaviour) {
  controller->moveTo("lake", {}, 1, false, {});
  auto leaveFor = [&](BattleType type) {
    FieldData next;
    next.type = type;
    ModuleManager::OnBattleStageRelease(SceneType::Battle, &next);
    return bool(HeroController::getBehaviour());
  };
  // This check comes first because entering the dungeon ends the behaviour for good. Moving on to
  // another open field must keep it, since its destination may lie beyond.
  EXPECT_TRUE(leaveFor(BattleType::Field));
  EXPECT_FALSE(leaveFor(BattleType::NormalDungeon));
}

// --- picking targets in the world

struct Passer : Component, PickingTarget::IHandler {
  PickingTarget::TargetType type{};
  Vector3 tagPos;
  // Tests change this and the tag's position to make the list of targets close.
  bool valid = true, picked = false;
  int clicks = 0;
  Text getTagName() const override { return node().name; }
  PickingTarget::TargetType getTargetType() const override { return type; }
  void onClick() override { ++clicks; }
  bool isValid() const override { return valid; }
  Vector3 getTagPos() const override { return tagPos; }
  Vector3 getTagAddPos() const override { return {}; }
  void onPicked(bool show) override { picked = show; }
};

struct PickTest : PanelTest {
  PickTest() {
    auto& eye = create("eye");
    eye.setPos({0, 0, -10});
    eye.add<Camera>();
    // The instance is global, so the destructor resets it before the camera's node is gone. The
    // camera stands 10 units behind the origin and the targets are placed on its axis, one behind
    // the other.
    BattleCamera::instance = eye.add<BattleCamera>();
    BattleCamera::instance->setEnabled(false);  // keeps the camera in place
  }
  ~PickTest() override { BattleCamera::instance = nullptr; }
  // A smaller distance means nearer to the camera: 1 is 11 units away and 3 is 13.
  Passer& add(const char* name, PickingTarget::TargetType type, float far) {
    auto& node = create(name);
    node.setPos({0, 0, far});
    auto& passer = node.add<Passer>();
    passer.type = type;
    PickingTarget::AddTo(node, {}, Vector3::one * 2, passer);
    return passer;
  }
  // Lists the visible tags in display order, each followed by a space, or tells that the list is
  // closed.
  std::string tags() const {
    std::string names;
    if (!panel->pickHUD->isOpened()) return "closed";
    for (auto& tag : panel->pickHUD->tags)
      if (tag->node().active()) names += tag->target()->getTagName().str() + " ";
    return names;
  }
};

TEST_F(PickTest, TapPicksTheNearestTargetAndOffersTheOthers) {
  using enum PickingTarget::TargetType;
  auto &rival = add("rival", Player, 1), &keeper = add("keeper", NPCShop, 3);
  tap(Vector2(640, 360));
  EXPECT_EQ(rival.clicks, 1);
  EXPECT_EQ(keeper.clicks, 0);
  // The keeper is listed first although the rival is nearer, and also when the rival is passed
  // first below. The order thus depends on neither distance nor order of passing.
  EXPECT_EQ(tags(), "keeper rival ");
  EXPECT_TRUE(rival.picked && keeper.picked);
  tap(panel->pickHUD->tags[0]->node());
  EXPECT_EQ(keeper.clicks, 1);
  EXPECT_EQ(tags(), "closed");
  // Choosing a tag closes the list and keeps the mark on the chosen target alone.
  EXPECT_TRUE(keeper.picked && !rival.picked);

  // Opens the list anew, applies one change and expects the list to close within the given time.
  // The rival is restored afterwards, so that the cases don't affect one another.
  auto ends = [&](auto change, float after) {
    panel->pickHUD->Show({rival.node().get<PickingTarget>(), keeper.node().get<PickingTarget>()});
    frame();
    EXPECT_EQ(tags(), "keeper rival ");
    change();
    run(after);
    EXPECT_EQ(tags(), "closed");
    rival.valid = true;
    rival.tagPos = {};
  };
  // Three reasons to close: one of the targets becomes invalid, its tag is 20.1 units away, or
  // nothing happens for 10.2 seconds.
  ends([&] { rival.valid = false; }, 0.05f);
  ends([&] { rival.tagPos = {20.1f, 0, 0}; }, 0.2f);
  ends([] {}, 10.2f);
}

}  // namespace
}  // namespace Kelvo
