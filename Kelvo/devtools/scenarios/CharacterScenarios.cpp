/*
 * Brings an account into a known state for tests: replaces its characters with a new one, raises
 * its level and points, and spends the skill points in a fixed order. Creation passes through the
 * selection scene, the create scene, the selection scene again and then the world, and waits at
 * each change of scene before it touches the next window. Preparation sets the level first, then
 * the skills, then the gear, which is chosen by level. The scenarios communicate through the
 * context, which holds the wanted race, level and gear as well as flags for the steps that follow.
 */
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "Kelvo/battle/modes/TutorialDungeonBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/devtools/scenarios/ItemScenarios.h"
#include "Kelvo/login/CreateWindow.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/options/OptionPages.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/random/RandomPicks.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

// --- creating a character

Routine TestScenario_CreateChr::DoTest(Ref<Context> context, Ref<Config> config) {
  auto hero = WorldProxy::instance ? WorldProxy::instance->heroInfo() : nullptr;
  // With testLevel 50, a hero of the right race is kept at level 30 or 50 and replaced at level
  // 51. Without a world there is no hero, so a new character is created.
  if (hero && hero->raceType == context->raceType && context->testLevel >= hero->level) co_return;
  co_await GoToCreate();
  co_await WaitForScene(SceneType::CreateScene);
  co_await SubTest<TestScenario_DoCreateChr>(context, config);
  co_await WaitForScene(SceneType::SelectScene);
  co_await DoSelectChr();
  if (!context->testSkipTutorial) co_await SkipTutorial();
}

// The window can exist before its slots do, so both are tested. Free slots count as shown too.
static bool isChoiceShown() {
  auto window = find<SelectWindow>();
  return window && !window->slots().empty();
}
// Null can mean that there is no window or that all slots are free. Wait for isChoiceShown() first
// to tell the two apart.
static Live<SelectChrSlot> takenSlot() {
  if (auto window = find<SelectWindow>())
    for (auto& slot : window->slots())
      if (slot->teamInfo) return slot;
  return nullptr;
}

Routine TestScenario_CreateChr::GoToCreate() {
  if (CurSceneType() == SceneType::CreateScene) co_return;
  if (CurSceneType() != SceneType::SelectScene) OptionInfoWindow::DoGoToChrSelect();
  co_await WaitForScene(SceneType::SelectScene);
  // Without this wait, takenSlot() could return null just because the slots aren't there yet, and
  // the create scene would be loaded with the old characters still in place.
  co_await WaitFor("SelectWindow", isChoiceShown);
  if (takenSlot())
    co_await DeleteAll();  // deleting the last character opens the create scene
  else
    SceneLoader::instance().Load(SceneType::CreateScene);
}

Routine TestScenario_CreateChr::DeleteAll() {
  // Searches again in each round, because the slots change with every deletion.
  while (auto slot = takenSlot()) {
    auto window = find<SelectWindow>();
    // The id and name are copied now, since the slot may be gone or hold another character by the
    // time they are needed below.
    uint64_t id = slot->teamInfo->teamId;
    Text name = slot->teamInfo->teamName;
    co_await Click(slot->node().get<Button>(), 3);
    co_await Click(window->Btn_Delete, 3);
    co_await Input(window->deletenameInput, name);
    co_await Click(window->Btn_DeleteConfirm, 3);
    // With characters 7 and 9, the wait for 7 ends once the first taken slot shows 9. The wait for
    // 9 ends when no taken slot is found, which is also the case when the window has vanished with
    // its scene.
    co_await WaitFor("the end of " + name.str(), [id] {
      auto next = takenSlot();
      return !next || next->teamInfo->teamId != id;
    });
    co_await seconds(3);
  }
}

// Clicks no slot, so the character that the window has selected by itself enters the world.
Routine TestScenario_CreateChr::DoSelectChr() {
  co_await WaitFor("SelectWindow", isChoiceShown);
  co_await Click(find<SelectWindow>()->Btn_Confirm, 1);
}

static Live<TutorialDungeonBattleSceneParam> lesson() {
  auto proxy = WorldProxy::instance;
  return proxy ? dynamic_cast<TutorialDungeonBattleSceneParam*>(proxy->sceneParam().get()) : nullptr;
}

// The server decides whether a new character starts in the tutorial dungeon.
Routine TestScenario_CreateChr::SkipTutorial() {
  // Accepts any stage, since the new hero may start in the tutorial dungeon or elsewhere. Before a
  // stage is there, lesson() could be null too early and the tutorial would stay.
  co_await WaitForBattleStage(60, [](auto&) { return true; });
  // Repeats the skip until the scene is no longer the tutorial. If the hero started elsewhere, the
  // body doesn't run at all.
  while (auto mode = lesson()) {
    mode->OnSkip();
    co_await seconds(1);
    co_await nextFrame();
  }
}

Routine TestScenario_DoCreateChr::DoTest(Ref<Context> context, Ref<Config>) {
  if (CurSceneType() != SceneType::CreateScene) co_return;
  co_await WaitFor("CreateWindow", [] { return bool(find<CreateWindow>()); });
  auto window = find<CreateWindow>();
  window->skipTutorial = context->testSkipTutorial;
  auto race = context->raceType;
  // An absent race stands for a random one among the heroes of the table.
  if (race.isAbsent()) race = Pick(Data::table<ChrTable>()->heroDatas, MersenneTwister::instance());
  window->selectCharacter(race);
  co_await nextFrame();  // the clothes to choose from appear in the next frame
  auto clothes = window->preview->previewGrid->getFirstActivated();
  co_await Click(clothes ? clothes->get<Button>() : nullptr, 1);
  co_await Click(window->Btn_ShowNamePopup, 1);
  // The name is "C" and the digits of a unique number, cut to the allowed length: a limit of 8 and
  // the number 1234567890 would give C1234567.
  co_await Input(window->teamnameInput,
                 ("C" + std::to_string(Uid::genUnique())).substr(0, CreateWindow::maxNameLength));
  co_await Click(window->Btn_Confirm, 1);
}

// --- preparing a character

Ref<TestScenarioBase::Config> TestScenario_GetReady::CreateTestConfig() {
  auto config = TestScenarioBase::CreateTestConfig();
  auto* hero = WorldProxy::getHero();
  config->AddSlider("Level", 1, 150, hero ? hero->Level() : 1);
  config->AddSlider("Strengthen", 1, 15, 0);
  config->AddSlider("Tier", 0, 10, 0);
  config->AddToggle("SkipSkillSetting", false);
  return config;
}

TestScenarioBase::Contexts TestScenario_GetReady::CreateTestContexts(const Ref<Config>& config) {
  auto context = make<Context>();
  context->testLevel = config->GetSlider("Level");
  // The sliders end at 15 and 10, so both values fit into a uint8_t.
  context->testCheatItemStrenthen = uint8_t(config->GetSlider("Strengthen"));
  context->testCheatItemTier = uint8_t(config->GetSlider("Tier"));
  return {context};
}

Routine TestScenario_GetReady::DoTest(Ref<Context> context, Ref<Config> config) {
  co_await CheatPoint(RewardType::Level, context->testLevel);
  co_await CheatPoint(RewardType::Gold, 10'000'000);
  co_await CheatPoint(RewardType::Crystal, 1000);
  co_await CheatPoint(RewardType::WarpPoint, 100);
  co_await ResetOptions();
  auto points = [] { return teamInfo() ? teamInfo()->getSkillPoint() : 0; };
  bool skips = config->GetToggle("SkipSkillSetting");
  // `before` starts at 0, so the first round runs whenever there are points. If 12 points are free
  // and 3 of them can't be spent, a round runs for 12 and another for 3, then the count is
  // unchanged and the loop ends. Without a team, points() is 0 and nothing runs.
  for (int before = 0; !skips && points() > 0 && points() != before;) {  // stops if the remaining points can't be spent
    before = points();
    co_await SubTest<TestScenario_UpgradeSkill>(context, config);
    context->levelUp = false;
  }
  if (!context->testCheatEquips) co_return;
  co_await SubTest<TestScenario_CheatEquips>(context, config);
  // Makes the next DoPlayTask() run the auto equip scenario once. The early return above leaves
  // the flag as it was.
  context->equip = true;
}

Routine TestScenario_GetReady::ResetOptions() {
  auto team = teamInfo();
  if (!team) co_return;
  auto request = make<ChangeOption>();
  // The team gets the same new options as the request, without waiting for the reply.
  request->options = team->options = make<OptionSchema>(team->Id());
  co_await Ask(request, [](auto&) {});
}

// --- skills

const std::vector<TestScenario_UpgradeSkill::SkillSetting>& TestScenario_UpgradeSkill::settingsOf(RaceType race) {
  // `slot` ranks a skill in CalcPriority(), while FillSlots() follows the order of the list, so
  // keep each list sorted by slot. Gaps are allowed: Panacea has no slot 4.
  static const std::pair<const char*, std::vector<SkillSetting>> settings[] = {
      {"Babarian", {{1, 4}, {2, 10}, {3, 6}, {4, 9}, {5, 13}, {6, 14}}},
      {"Panacea", {{1, 12}, {2, 16}, {3, 13}, {5, 11}}},
      {"DarkWizard", {{1, 16}, {2, 7}, {3, 5}, {4, 8}, {5, 14}, {6, 17}}},
      {"DarkMage", {{1, 3}, {2, 4}, {3, 6}, {4, 8}, {5, 9}, {6, 7}}},
      {"ShadowArrow", {{1, 6}, {2, 8}, {3, 4}, {4, 7}, {5, 14}, {6, 17}}},
      {"Crusader", {{1, 13}, {2, 4}, {3, 14}, {4, 5}, {5, 6}, {6, 8}}},
  };
  // Static because a reference is returned. With this empty list, CalcPriority() falls back to the
  // skillType for all skills.
  static const std::vector<SkillSetting> none;
  for (auto& [name, list] : settings)
    if (race.rtype() == name) return list;
  return none;
}

// Ranks skills in three bands. A wanted skill gets 90,000 for slot 1 down to 40,000 for slot 6,
// and a skill that leads to a wanted one gets 9,000 down to 4,000. The rest get their own
// skillType, which has to stay below 4,000 to rank last.
int TestScenario_UpgradeSkill::CalcPriority(RaceType race, const std::vector<SkillSetting>& settings,
                                            const SkillData& skill) {
  auto leadingTo = [&](int skillType) {  // finds the wanted skill that requires this one, or is the same
    auto tree = Data::table<SkillTreeTable>();
    return std::ranges::find_if(settings,
                                [&](auto& setting) { return tree->IsParentOf(race, skillType, setting.skillType); });
  };
  // A passive skill that reinforces a wanted skill, or one leading to it, ranks as high as the
  // wanted skill itself. The reinforced type is the first entry of triggerSubInfo, or 0 if there
  // is none.
  if (skill.isPassive() && skill.triggerType == MonsterSkillTriggerType::OnOtherSkill) {
    auto reinforced = leadingTo(int(skill.triggerSubInfo.get(0, 0.f)));
    if (reinforced != settings.end()) return 100'000 - 10'000 * reinforced->slot;
  }
  // Has to come before the search for prerequisites, which also matches the wanted skill itself
  // and could give it 9,000 instead of 90,000.
  auto wanted = std::ranges::find(settings, skill.skillType, &SkillSetting::skillType);
  if (wanted != settings.end()) return 100'000 - 10'000 * wanted->slot;
  auto needed = leadingTo(skill.skillType);
  return needed != settings.end() ? 10'000 - 1'000 * needed->slot : skill.skillType;
}

Routine TestScenario_UpgradeSkill::DoTest(Ref<Context>, Ref<Config>) {
  auto window = WindowManager::open<SkillWindow>();
  if (!window || !WorldProxy::getHero()) {
    fail("there is no hero, or no skill window");
    co_return;
  }
  // The ticket has to be in the bag before the reset button is clicked.
  co_await CheatItem(ItemType::Ticket_ResetSkillpoints, 1);
  co_await Click(window->Btn_ResetSkillpoints, 1);
  co_await ClickYes();
  // Spending must not begin before the reset has arrived. A team of level 1 may have no points to
  // get back, so it passes without any.
  co_await WaitFor("free skill points", [] {
    auto team = teamInfo();
    return team && (team->getSkillPoint() > 0 || team->level() == 1);
  });
  co_await LevelUpAll();
  co_await FillSlots();
  // Fetches the hero again, because he may have changed during the waits. Auto use is switched on
  // just for the active skills that don't have it yet.
  if (auto* hero = WorldProxy::getHero())
    for (auto& skill : hero->skillMgr.getActiveSkills())
      if (auto& slots = *ShortcutSlotDataMgr::Instance; !slots.IsSkillAutoEnabled(skill->getData().skillType))
        slots.SetSkillAutoEnabled(skill->getData().skillType, true);
  window->Close();
}

// Takes the upgradable skill with the highest priority, raises it by one level and starts over
// with a new list, since a level can use up the points or open other skills. It ends when the list
// is empty. The caller must have opened the window and made sure that there is a team.
Routine TestScenario_UpgradeSkill::LevelUpAll() {
  auto window = WindowManager::get<SkillWindow>(false);
  auto race = teamInfo()->raceType;
  auto rank = [race, &settings = settingsOf(race)](Ptr<const SkillData> skill) {
    return CalcPriority(race, settings, *skill);
  };
  for (;;) {
    auto skills = window->GetUpgradables();
    if (skills.isEmpty()) co_return;
    auto best = *std::ranges::max_element(skills, {}, rank);
    // Both numbers are copied for the wait below, which compares the new level with the one before
    // the click. Without that wait, the next round would choose from outdated levels.
    int type = best->skillType, level = teamInfo()->getSkillLevel(type);
    window->SelectSkill(*best);
    co_await nextFrame();  // the description and its button appear in the next frame
    auto description = best->isPassive() ? window->skillDesc_passive : window->skillDesc_active;
    co_await Click(description ? description->Btn_LevelUp : nullptr, 1);
    co_await WaitFor(format("the next level of skill {0}", type),
                     [type, level] { return teamInfo() && teamInfo()->getSkillLevel(type) > level; });
  }
}

// Fills the slots in two passes: first the learned skills of the race's list, then other learned
// skills for the slots that are still empty. LevelUpAll() has to run before, as skills of level 0
// are left out.
Routine TestScenario_UpgradeSkill::FillSlots() {
  constexpr int first = int(ShortcutSlotIdx::SkillSlot_1_0), count = 6;
  constexpr float pause = 0.5f;
  auto team = teamInfo();
  auto& slots = *ShortcutSlotDataMgr::Instance;
  int next = first;
  for (auto& setting : settingsOf(team->raceType)) {
    // `next` doesn't advance here, so no gap remains: if the first skill of the list isn't
    // learned, the second one takes the first slot.
    if (team->getSkillLevel(setting.skillType) == 0) continue;
    slots.setSlot(ShortcutSlotIdx(next++), setting.skillType);
    co_await seconds(pause);
  }
  // Asks for registration at each call, so a skill that was put into one slot is no longer offered
  // for the next.
  auto fits = [&](int skillType) {
    auto skill = Data::table<SkillTable>()->GetSkill(team->chrData()->GetSkillId(), skillType);
    return skill && !skill->isPassive() && !skill->isDefault && !slots.IsSkillRegistered(skillType);
  };
  for (int slot = first; slot < first + count; ++slot) {
    auto place = ShortcutSlotIdx(slot);
    // Keeps what a slot already holds, and leaves slots empty that the team's level hasn't
    // unlocked.
    if (slots.getDataUnit(place) || team->level() < Data::table<ContentsUnlockTable>()->getSkillSlotUnlockLevel(place))
      continue;
    for (auto [type, level] : team->skillInfo->skillLevels) {
      if (level == 0 || !fits(type)) continue;
      slots.setSlot(place, type);
      break;
    }
    co_await seconds(pause);
  }
}

}  // namespace Kelvo
