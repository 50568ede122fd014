/*
 * Tests the skill window along with its tree, lines, descriptions, slots, masteries, reset and
 * badges. The first tests call static helpers with plain values. The others use the Skills
 * fixture, which loads table data, signs in a hero without learned skills and answers requests in
 * place of a server. They tap nodes, wait for the reply and the redraw, and then compare the hero,
 * the slots or the toast. Where a test changes the hero directly and the window must know, it
 * redraws with InvalidateNow.
 */
#include "Kelvo/screens/characters/skills/SkillWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/Characters.h"
#include "host/World.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/screens/characters/skills/MasteryDescWidget.h"
#include "Kelvo/screens/characters/skills/MasteryWidget.h"
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"
#include "Kelvo/screens/characters/skills/SkillShortcutsWidget.h"
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"
#include "Kelvo/screens/characters/skills/SkillTreeLine2.h"
#include "Kelvo/screens/characters/skills/SkillTreePanelWidget.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {
namespace {

using Check = SkillUpgradeCheckFlag;

TEST(SkillTreeIcon, HasColoursByLevelAndRequirements) {
  auto colours = [](bool can, int level) {
    auto [text, background] = SkillTreeIcon::getLevelColors(can, level, 5);
    // Rounds each channel to a whole number and packs the three as 0xRRGGBB, so that mismatches
    // are readable. A channel of 0.6 becomes 153, which is 0x99.
    auto hex = [](const Colour& c) {
      return int(c.r * 255 + 0.5f) << 16 | int(c.g * 255 + 0.5f) << 8 | int(c.b * 255 + 0.5f);
    };
    return std::pair(hex(text), hex(background));
  };
  // The cases cover a skill that can't be raised, then level 0, a level in between and the maximum
  // of 5.
  EXPECT_EQ(colours(false, 3), std::pair(0x666666, 0x888888));
  EXPECT_EQ(colours(true, 0), std::pair(0x666666, 0xcccc99));
  EXPECT_EQ(colours(true, 3), std::pair(0x0099cc, 0x99ffff));
  EXPECT_EQ(colours(true, 5), std::pair(0x00ccff, 0xffffff));
  // The first argument makes a difference only when the second is true.
  EXPECT_EQ(SkillTreeIcon::getBorderColor(true, false), SkillTreeIcon::getBorderColor(false, false));
  EXPECT_NE(SkillTreeIcon::getBorderColor(true, true), SkillTreeIcon::getBorderColor(false, true));
}

TEST(SkillTreeLine, PointsDependOnTheType) {
  using enum SkillTreeData::LineType;
  // All lines with points start at y 10 and end at 10 - 200 = -190. The rate of 0.5 puts the
  // middle part halfway, at y 10 - 100 = -90 for DownSideDown and at x 50 for SideDownSide.
  const struct {
    SkillTreeData::LineType type;
    std::vector<Vector2> points;
  } cases[] = {
      {None, {}},
      {Direct, {{0, 10}, {100, -190}}},
      {DownSide, {{0, 10}, {0, -190}, {100, -190}}},
      {SideDown, {{0, 10}, {100, 10}, {100, -190}}},
      {DownSideDown, {{0, 10}, {0, -90}, {100, -90}, {100, -190}}},
      {SideDownSide, {{0, 10}, {50, 10}, {50, -190}, {100, -190}}},
  };
  for (auto& [type, points] : cases) {
    auto made = SkillTreeLine2::createPoints(type, {100, -200}, 0.5f);
    EXPECT_EQ(std::vector<Vector2>(made.begin(), made.end()), points) << toText(type);
  }
}

TEST(CorneredLine, HasPointedCornersAndSkipsEmptySegments) {
  // Four points with one duplicate leave three edges. A width of 2 puts each side 1 away from the
  // line, so it starts at {0, 1} and {0, -1}. At the right angle the sides meet at {9, 1} on the
  // inside and {11, -1} on the outside.
  auto edges = CorneredLine::edgesOf({{0, 0}, {10, 0}, {10, 0}, {10, 10}}, 2);
  ASSERT_EQ(edges.size(), 3u);
  EXPECT_EQ(edges[0], (std::array<Vector2, 2>{{{0, 1}, {0, -1}}}));
  EXPECT_EQ(edges[1], (std::array<Vector2, 2>{{{9, 1}, {11, -1}}}));
  EXPECT_EQ(edges[2], (std::array<Vector2, 2>{{{9, 10}, {11, 10}}}));
  // A line that turns straight back has no point where its sides could meet, so the edge there
  // must fall back to the plain width.
  for (auto& [left, right] : CorneredLine::edgesOf({{0, 0}, {10, 0}, {0, 0}}, 2))
    EXPECT_NEAR(Vector2::Distance(left, right), 2, 0.01f);
  // Without two different points there is no direction, and so no edge.
  EXPECT_TRUE(CorneredLine::edgesOf({{3, 3}, {3, 3}}, 2).empty());
}

TEST(SkillDescWidget, ReportsMissingGoldBeforeAllButTheMaximumLevel) {
  // The order of the checks matters here. Without gold, the maximum level still gives its own
  // toast, while a lack of skill points gives way to the shop. With gold, each failed check names
  // itself.
  const struct {
    Check check;
    bool hasGold;
    const char* toast;  // null if the shop is offered
  } cases[] = {
      {Check::MaxLevel, false, "levelupskill.maxlevel"},
      {Check::SkillPoint, false, nullptr},
      {Check::None, false, nullptr},
      {Check::ReqLevel, true, "levelupskill.reqlevel"},
      {Check::ReqSkill, true, "levelupskill.reqskill"},
      {Check::SkillPoint, true, "insufficientSkillPoint"},
  };
  for (auto& [check, hasGold, toast] : cases) {
    auto refusal = SkillDescWidget::refusalOf(check, hasGold, 7);
    ASSERT_TRUE(refusal) << toText(check);
    // A null toast expects an empty key, so a refusal either names a reason or offers gold, but
    // not both.
    EXPECT_EQ(refusal->toast.key, Text(toast)) << toText(check);
    EXPECT_EQ(refusal->offersGold, !toast);
  }
  EXPECT_FALSE(SkillDescWidget::refusalOf(Check::None, true, 7));
}

// The Crusader has the skills shield bash (2), blazing vow (3) and last stand (4), which is passive. The Archer's
// bramble (3) requires long shot (1) at its last level, 5.
struct Skills : ScreenTest {
  Skills() {
    host::loadWorld("build/world", "data/shields.json");
    slots = &module<ShortcutSlotDataMgr>();
    signInAt(20);
    // Plays the server's part with its own record of levels, which goes up by one per request.
    server.on<LevelUpSkill>([this](auto& request) {
      auto reply = make<LevelUpSkill::Result>();
      reply->level = uint8_t(levels[request.skillType] += 1);
      // This is the new balance, not the price: a hero with 100'000 gold has 5000 after the reply.
      reply->gold = 5000;
      return reply;
    });
    server.on<ChangeShortcut>([](auto&) { return make<ChangeShortcut::Result>(); });
  }
  // The drag state and the tables are reached through static calls and would otherwise carry over
  // into the next test.
  ~Skills() override {
    DragHandler::clearAll();
    Data::use(nullptr);
  }
  // Starts over with a new hero and empty slots, so learn has to be called after it. The server's
  // levels are not cleared.
  void signInAt(int level, const char* race = "Crusader") {
    hero = host::newCharacter({}, "Ann", RaceType(race), {});
    hero->team->level = level;
    hero->team->gold = 100'000;
    hero->skillInfo = make<SkillInfo>();
    Session::instance->setTeamInfo(hero, nullptr, nullptr, empty, empty);
    slots->initShortcutList(empty);
  }
  SkillWindow& open() {
    window = ScreenTest::open<SkillWindow>("ui/windows/SkillWindow");
    settle();
    return *window;
  }
  // Writes the level on both sides. If only the hero had level 4, the server would count from 0
  // and reply with 1 instead of 5.
  void learn(int skill, int level) {
    hero->setSkillLevel(skill, uint8_t(level));
    levels[skill] = level;
  }
  // Waits for the reply, since input is locked until then.
  void settle() {
    EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
    // The extra frames let the redraw that follows the reply take place.
    for (int i = 0; i < 3; ++i) frame(fingerFrame);
  }
  void tapAndDraw(const Node& node) {
    tap(node);
    settle();
  }
  void select(int skill) { tapAndDraw(window->panel()->findIcon(skill)->node()); }
  void tapSlot(int i) { tapAndDraw(window->shortcut->skillBtnSlots[i]->node()); }
  // Returns 0 for an empty slot. The hundreds give the set, counted from 1, and the rest gives the
  // slot, counted from 0: 100 is the first slot of the first set, and 201 the second slot of the
  // second set.
  int slotAt(int number) {
    auto unit = slots->getDataUnit(ShortcutSlotIdx(number));
    return unit ? unit->targetId : 0;
  }
  // Destroys the toast after reading it, so that a later check can't find an old one. Without a
  // toast the text is empty.
  static std::string toast() {
    auto toast = engine::find<Toast>();
    std::string text = toast ? toast->tmp_msg->text().str() : "";
    if (toast) destroyNow(toast->node());
    return text;
  }
  static std::string textOf(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }
  // The child is the skill with the requirement, so this asks whether a line leading to the skill
  // is enabled. One such line is enough.
  bool isLit(int skill) {
    for (auto& line : window->node().getBelow<SkillTreeLine2>(true))
      if (line->childIcon()->skillType == skill && line->getState() == SkillTreeLine2::State::Enable) return true;
    return false;
  }

  ShortcutSlotDataMgr* slots = nullptr;
  Ref<TeamInfo> hero;
  Live<SkillWindow> window;
  std::map<int, int> levels;  // levels on the server
};

TEST_F(Skills, MaximumLevelUnlocksTheNextSkill) {
  signInAt(20, "Archer");
  // One level short of the 5 that bramble requires, so a single raise has to light its line.
  learn(1, 4);
  open();
  EXPECT_FALSE(isLit(3));
  tapAndDraw(window->skillDesc_active->Btn_LevelUp->node());
  EXPECT_EQ(hero->getSkillLevel(1), 5);
  EXPECT_EQ(hero->team->gold, 5000);
  EXPECT_TRUE(isLit(3));
  EXPECT_EQ(window->skillDesc_active->icon->tmp_level->text(), "5");
  EXPECT_FALSE(window->skillDesc_active->Btn_ShowNextLevel->node().active());

  // Bramble goes from 0 to 1 here, which is the step that puts an active skill into a slot.
  select(3);
  tapAndDraw(window->skillDesc_active->Btn_LevelUp->node());
  EXPECT_EQ(slotAt(100), 3) << "a new skill must take the first free slot";
  EXPECT_EQ(sent<ChangeShortcut>()->value, 3);
}

TEST_F(Skills, ShowWhyTheyCantBeRaised) {
  // Each case leaves one obstacle: the last level is reached, the gold is missing, long shot isn't
  // learned, or a hero of level 6 has no point left after four levels of the same skill.
  const struct {
    int skill, level, heroLevel;
    int64_t gold;
    const char* toast;  // null if the shop is offered
  } cases[] = {
      {1, 5, 20, 100'000, "levelupskill.maxlevel"},
      {1, 4, 20, 0, nullptr},
      {3, 0, 20, 100'000, "levelupskill.reqskill"},
      {1, 4, 6, 100'000, "insufficientSkillPoint"},
  };
  for (auto& [skill, level, heroLevel, gold, text] : cases) {
    signInAt(heroLevel, "Archer");
    hero->team->gold = gold;
    learn(skill, level);
    open();
    select(skill);
    tapAndDraw(window->skillDesc_active->Btn_LevelUp->node());
    if (text)
      EXPECT_EQ(toast(), textOf(text));
    else
      EXPECT_TRUE(MessageWindow::isMessageWindowActive());
    MessageWindow::CloseWnd();
    // The next round signs in another hero and opens a new window, so the old one must not stay
    // around.
    destroyNow(window->node());
  }
  // The refusals have to happen before a request is sent.
  EXPECT_TRUE(server.take<LevelUpSkill>().empty());

  // At this low hero level the test taps the lock itself, which has its own toast, instead of the
  // button for raising.
  signInAt(3, "Archer");
  open();
  select(3);
  tapAndDraw(*window->skillDesc_active->LevelLock);
  EXPECT_EQ(toast(), textOf("skillwindow.levellock"));
}

TEST_F(Skills, ClickingASlotPlacesTheSelectedSkill) {
  learn(2, 5);
  learn(3, 1);
  learn(4, 1);
  open();
  // No skill was tapped before this, because opening the window already selects the first icon and
  // picks up its skill, here 2.
  tapSlot(0);
  tapSlot(1);
  EXPECT_EQ(slotAt(100), 0) << "the skill must have moved to the selected slot";
  EXPECT_EQ(slotAt(101), 2);
  select(4);  // passive, so clicking a slot doesn't place it
  tapSlot(0);
  EXPECT_EQ(toast(), textOf("registerskillfirst"));
  // Slot 1 still holds skill 2. With nothing picked up, tapping a filled slot selects its skill in
  // the tree.
  tapSlot(1);
  EXPECT_EQ(window->panel()->selected->skillType, 2);

  // From here on, taps go to the slots of the second set, which are numbered from 200.
  tapAndDraw(window->shortcut->Tab_Add->node());
  select(3);
  tapSlot(1);
  EXPECT_EQ(slotAt(201), 3);
  EXPECT_EQ(slotAt(101), 2) << "the other preset must not change";
  EXPECT_EQ(slots->SkillPresetNumber(), 0) << "editing a preset must not activate it";

  // Skill 3 is still the selected one, so its missing level is what refuses the slot.
  hero->setSkillLevel(3, 0);
  tapSlot(2);
  EXPECT_EQ(toast(), textOf("changeskill.insufficient_skilllevel"));
  hero->setSkillLevel(3, 1);
  // With the skill learned again, the refusal now has to come from the slot, which a hero of level
  // 6 hasn't unlocked.
  hero->team->level = 6;
  tapSlot(5);
  EXPECT_EQ(toast(), textOf("changeskill.insufficient_slotlevel"));
}

TEST_F(Skills, SecondSetIsUnlockedByLevel) {
  // One level below the 10 that unlocks the second set.
  signInAt(9);
  open();
  tapAndDraw(window->shortcut->Tab_Add->node());
  EXPECT_EQ(window->shortcut->SkillPresetNumber(), 0);
  EXPECT_EQ(toast(), textOf("contents.locked.bylevel"));
  hero->team->level = 10;
  tapAndDraw(window->shortcut->Tab_Add->node());
  EXPECT_EQ(slots->shownSkillPreset(), 1);
  // The shown set belongs to the open window: it is gone once the window is destroyed, and
  // reopening starts with the first set instead of the one shown last.
  destroyNow(window->node());
  EXPECT_EQ(slots->shownSkillPreset(), std::nullopt);
  open();
  EXPECT_EQ(slots->shownSkillPreset(), 0);
}

TEST_F(Skills, NextLevelIsShownOnRequest) {
  learn(2, 3);
  auto& next = *open().skillDesc_activenext;
  EXPECT_FALSE(next.isActive());
  auto& raise = window->skillDesc_active->Btn_LevelUp->node();
  auto place = screenPlace(raise);
  tapAndDraw(window->skillDesc_active->Btn_ShowNextLevel->node());
  EXPECT_TRUE(next.isActive());
  EXPECT_EQ(screenPlace(raise), place) << "the button must not move";
  EXPECT_EQ(next.icon->tmp_level->text(), "4");
  // Leaving the tab and coming back must end the view of the next level.
  tapAndDraw(window->Tab_Mastery->node());
  tapAndDraw(window->Tab_Skill->node());
  EXPECT_FALSE(next.isActive());
  window->ShowNextLevel();
  frame(fingerFrame);
  // The skill itself stays at 3, so the refresh below would show its next level again if closing
  // the description hadn't cleared the window's flag.
  next.Set(*next.icon->skillData(), 6);  // the last level is 5
  window->Invalidate();
  frame(fingerFrame);
  EXPECT_FALSE(next.isActive());
}

TEST_F(Skills, ResetCostsATicketAndClearsEverything) {
  learn(2, 5);
  hero->skillInfo->SetMasteryLevel(0, 2);
  slots->setSlot(ShortcutSlotIdx::SkillSlot_2_1, 2);
  // Uses up whatever tickets the hero starts with, so that the price can't be paid and the shop is
  // offered.
  hero->inventory->payMaterial(ItemType::Ticket_ResetSkillpoints,
                               int(hero->inventory->countMaterial(ItemType::Ticket_ResetSkillpoints)));
  open();
  tapAndDraw(window->Btn_ResetSkillpoints->node());
  EXPECT_EQ(MessageWindow::GetMessageWindow()->tmp_msg->text(),
            LocalStringMgr::getString("messagewindow", "gotoshop_consumption_1"));
  MessageWindow::CloseWnd();

  hero->inventory->addMaterial(ItemType::Ticket_ResetSkillpoints, 1);
  // The button's checks are made during a refresh, so it has to be redrawn to notice the new
  // ticket.
  window->InvalidateNow();
  hero->inventory->payMaterial(ItemType::Ticket_ResetSkillpoints, 1);  // lost before the reply arrives
  server.on<ResetSkillPoints>([](auto&) { return make<ResetSkillPoints::Result>(); });
  tapAndDraw(window->Btn_ResetSkillpoints->node());
  tapAndDraw(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  // The levels and slots must be cleared even though the ticket can no longer be paid.
  EXPECT_EQ(hero->getSkillLevel(2), 0);
  EXPECT_EQ(hero->skillInfo->GetMasteryLevel(0), 0);
  EXPECT_EQ(slotAt(201), 0);

  // The ticket is back, but nothing is learned, so the button must still refuse.
  hero->inventory->addMaterial(ItemType::Ticket_ResetSkillpoints, 1);
  window->InvalidateNow();
  tapAndDraw(window->Btn_ResetSkillpoints->node());
  EXPECT_FALSE(MessageWindow::isMessageWindowActive()) << "a second reset would only use up a book";
  // With a learned skill and a ticket the reset goes through, and this time the ticket is used up.
  learn(2, 5);
  window->InvalidateNow();
  tapAndDraw(window->Btn_ResetSkillpoints->node());
  tapAndDraw(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  EXPECT_EQ(hero->inventory->countMaterial(ItemType::Ticket_ResetSkillpoints), 0);
}

TEST_F(Skills, MasteriesCostPointsAndGold) {
  learn(2, 0);
  // Spends the points on another mastery, so that the selected one, still at level 0, can't be
  // raised.
  hero->skillInfo->SetMasteryLevel(1, 10);
  open();
  tapAndDraw(window->Tab_Mastery->node());
  auto& desc = *window->masteryDesc;
  EXPECT_EQ(desc.tmp_priceCoin->text(), "500");
  EXPECT_FALSE(desc.tmp_level->node().active());
  tapAndDraw(desc.Btn_LevelUp->node());
  EXPECT_EQ(toast(), textOf("insufficient_masterypoint")) << "the other mastery has used all points";
  EXPECT_EQ(MasteryNotifier().check(), 0);

  // Giving the points back is all it takes to light the badge.
  hero->skillInfo->SetMasteryLevel(1, 0);
  EXPECT_EQ(MasteryNotifier().check(), 1);
  window->InvalidateNow();
  server.on<LevelUpMastery>([](const LevelUpMastery& request) {
    auto reply = make<LevelUpMastery::Result>();
    reply->masteryType = request.masteryType;
    reply->level = 1;
    return reply;
  });
  tapAndDraw(desc.Btn_LevelUp->node());
  EXPECT_EQ(hero->skillInfo->GetMasteryLevel(0), 1);

  // At the last level there is nothing to buy, so the button disappears and a dash replaces the
  // price.
  hero->skillInfo->SetMasteryLevel(0, 10);
  window->InvalidateNow();
  EXPECT_FALSE(desc.Btn_LevelUp->node().active());
  EXPECT_EQ(desc.tmp_priceCoin->text(), "-");
  // Now a further level exists but the gold is missing, which opens a message window where missing
  // points gave a toast.
  hero->team->gold = 0;
  hero->skillInfo->SetMasteryLevel(0, 1);
  window->InvalidateNow();
  tapAndDraw(desc.Btn_LevelUp->node());
  EXPECT_TRUE(MessageWindow::isMessageWindowActive());
}

// Gold doesn't matter.
TEST_F(Skills, BadgeShowsThatPointsCanBeSpent) {
  hero->team->gold = 0;
  EXPECT_EQ(SkillNotifier().check(), 1);
  // The gold stays at 0, so it is the learned levels and the lower hero level that turn the badge
  // off.
  learn(2, 5);
  learn(3, 10);
  hero->team->level = 12;
  EXPECT_EQ(SkillNotifier().check(), 0);
}

}  // namespace
}  // namespace Kelvo
