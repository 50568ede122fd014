/*
 * Decides which hint opens when something new happens in the game. The constructor fills
 * checkUnits_ in order of priority, and Init() removes the hints stored as shown. A judge function
 * passes its event to the matching kind of condition, and the first hint that accepts it goes to
 * showGameGuide(). Closing a hint takes it out of checkUnits_, stores it, and then judges again,
 * so that one hint can lead to the next.
 */
#include "Kelvo/quests/GameGuideMgr.h"

#include <algorithm>

#include "engine/Settings.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Split.h"

namespace Kelvo {

// --- conditions

// A hint and its condition. Only one of the conditions is set.
struct GameGuideMgr::Checker {
  GameGuideType type;
  bool (*quest)(const QuestInfo&) = nullptr;
  bool (*reward)(const RewardInfo&) = nullptr;
  bool (*field)(const BattleParam&) = nullptr;
  bool (*closed)(GameGuideType) = nullptr;
  bool (*named)() = nullptr;       // for judgeGameGuide_EtcAction()
  void (*linkAction)() = nullptr;  // opens the related screen; not set for any hint yet
};

namespace {

bool hasLevel(int level) {
  // Without a team the answer is false, so level hints don't open before one exists.
  auto team = Session::getTeamInfo();
  return team && team->level() >= level;
}

template <int id>
bool isBeyond(const QuestInfo& quest) {
  // The comparison is strict: isBeyond<1> first holds for quest 2.
  return quest.questId > id;
}
// Within quest 4 this begins at task index 2, and from quest 5 on it holds for any task.
bool asksToGather(const QuestInfo& quest) { return quest.questId > 4 || (quest.questId == 4 && quest.taskIdx > 1); }

template <int level>
bool reaches(const RewardInfo& reward) {
  auto& exp = reward.exp;
  // Without a level-up, gained experience is enough if the team already has the level. A hint that
  // couldn't open at the level-up itself thus gets another chance: reaches<20> accepts a rise to
  // 22, and also 10 points gained at level 25.
  return exp && (exp->isLevelUp ? exp->newLevel >= level : exp->gainExp > 0 && hasLevel(level));
}
template <ItemKindType kind>
bool brings(const RewardInfo& reward) {
  auto isIt = [](auto& entry) {
    auto row = entry->data();
    // An entry without a table row doesn't match.
    return row && row->kindType == kind;
  };
  // Option stones are looked for among the materials, the other kinds among the items.
  return kind == ItemKindType::OptionStone ? reward.materials.any(isIt) : reward.items.any(isIt);
}
bool bringsPet(const RewardInfo& reward) { return !reward.pets.isEmpty(); }
bool bringsVehicle(const RewardInfo& reward) { return !reward.vehicles.isEmpty(); }
bool bringsSkillPoint(const RewardInfo& reward) {
  auto team = Session::getTeamInfo();
  if (!reward.exp || !reward.exp->isLevelUp || !team) return false;
  auto skills = Data::table<SkillTable>()->GetSkills(team->raceType);
  // Default skills are taken out first, so they can't make the hint open by themselves.
  skills.removeIf([](auto& skill) { return skill->isDefault; });
  return Data::table<SkillTreeTable>()->hasUpgradable(*team, skills, SkillUpgradeCheckFlag::All);
}

bool isFishingPlace(const BattleParam& battle) { return battle.fieldId == "forest2"; }
bool isWeapons(GameGuideType closed) { return closed == GameGuideType::Weapons; }
// For hints whose caller has already decided that the moment is right.
bool always() { return true; }
bool isBeforeCrafts() { return hasLevel(5) && GameGuideMgr::Instance->checkGuidePassed(GameGuideType::ItemCraft); }

}  // namespace

// In order of priority: the first match is shown.
GameGuideMgr::GameGuideMgr() {
  using enum GameGuideType;
  // Must be static, because checkUnits_ keeps pointers to these entries after the constructor has
  // returned.
  static constexpr Checker checkers[] = {
      {.type = Collect, .quest = asksToGather},
      {.type = Mining, .named = isBeforeCrafts},
      {.type = Fishing, .field = isFishingPlace},
      {.type = ItemStrength, .closed = isWeapons},
      {.type = ItemOption, .reward = brings<ItemKindType::OptionStone>},
      {.type = Weapons, .quest = isBeyond<1>},
      {.type = Costume, .reward = brings<ItemKindType::Costume>},
      {.type = Collection, .reward = reaches<20>},
      {.type = ItemCraft, .reward = reaches<5>},
      {.type = Shortcut, .named = always},
      {.type = Skills, .reward = bringsSkillPoint},
      {.type = Party, .named = always},
      {.type = FieldBoss, .named = always},
      {.type = InfTower, .quest = isBeyond<300>},
      {.type = Arena, .quest = isBeyond<200>},
      {.type = DailyDungeon, .quest = isBeyond<500>},
      {.type = ChaosDungeon, .named = always},
      {.type = WorldBossDungeon, .reward = reaches<50>},
      {.type = NormalDungeon, .quest = isBeyond<300>},
      {.type = ResourceDungeon, .quest = isBeyond<500>},
      {.type = Guild, .reward = reaches<7>},
      {.type = GuildRaid, .reward = brings<ItemKindType::GuildRaidStone>},
      {.type = GuildStore, .named = always},
      {.type = Pet, .reward = bringsPet},
      {.type = Vehicle, .reward = bringsVehicle},
  };
  for (auto& checker : checkers) checkUnits_.push_back(&checker);
}

template <class Check, class... Event>
void GameGuideMgr::judge(Check Checker::* check, bool repeatable, const Event&... event) {
  // The member pointer chooses the kind of condition, and hints without that kind are skipped.
  // Nothing is queued: if a reward brings both an option stone and a costume, ItemOption opens and
  // Costume has to wait for another event.
  auto& popUp = MainUI::popups.gameGuide;
  if (!popUp || popUp->curType() != GameGuideType::None) return;
  for (auto* unit : checkUnits_)
    if (unit->*check && (unit->*check)(event...)) return showGameGuide(unit->type, unit->linkAction, repeatable);
}

void GameGuideMgr::judgeGameGuide_Quest(const Ref<QuestInfo>& quest) {
  if (quest) judge(&Checker::quest, false, *quest);
}
void GameGuideMgr::judgeGameGuide_Reward(const Ref<RewardInfo>& reward) {
  if (reward) judge(&Checker::reward, false, *reward);
}
void GameGuideMgr::judgeGameGuide_Field(const BattleParam& battle) { judge(&Checker::field, false, battle); }
void GameGuideMgr::judgeGameGuide_PrevGuide(GameGuideType closed) { judge(&Checker::closed, false, closed); }
void GameGuideMgr::judgeGameGuide_EtcAction(GameGuideType type, bool repeatable) {
  // A hint already marked as shown is no longer in checkUnits_, so even a repeatable call doesn't
  // open it.
  auto* unit = find(type);
  if (unit && unit->named && unit->named()) showGameGuide(type, unit->linkAction, repeatable);
}

// --- opening and closing

const GameGuideMgr::Checker* GameGuideMgr::find(GameGuideType type) const {
  // Compares the type of each entry through its pointer. Returns null for a hint that has been
  // shown as well as for a type without an entry.
  auto found = std::ranges::find(checkUnits_, type, &Checker::type);
  return found == checkUnits_.end() ? nullptr : *found;
}

void GameGuideMgr::showGameGuide(GameGuideType type, bool haveAction, bool repeatable) {
  auto& popUp = MainUI::popups.gameGuide;
  // Repeated here because callers can come directly, without passing through judge().
  bool isFree = popUp && popUp->curType() == GameGuideType::None;
  if (isFree && type != GameGuideType::None && (repeatable || !shown_.has(type)))
    popUp->Show(type, haveAction, repeatable);
}

void GameGuideMgr::processClose(GameGuideType type, bool repeatable) {
  // Repeatable hints stay in checkUnits_ and out of the settings, so they can open again.
  if (!DevMode && !repeatable && find(type)) {
    std::erase(checkUnits_, find(type));
    if (shown_.add(type)) saveGameGuideTypes();
  }
  // Has to come before the next call, since judge() opens nothing while the pop-up still has a
  // current hint. Closing Weapons can then lead straight to ItemStrength.
  if (auto& popUp = MainUI::popups.gameGuide) popUp->Hide();
  judgeGameGuide_PrevGuide(type);
}

void GameGuideMgr::processAction(GameGuideType type, bool repeatable) {
  // Looked up before processClose() removes the entry. The entry itself stays valid, because it
  // belongs to the static table.
  auto* unit = find(type);
  if (!unit) return;
  if (unit->linkAction) unit->linkAction();
  processClose(type, repeatable);
}

// A hint that is still open isn't marked as shown, so it opens again later.
void GameGuideMgr::OnLogOut() {
  if (auto& popUp = MainUI::popups.gameGuide) popUp->Hide();
}

// --- stored state

Routine GameGuideMgr::Init() {
  loadGameGuideTypes();
  co_return;
}

void GameGuideMgr::loadGameGuideTypes() {
  shown_.clear();
  auto stored = settings().get(setting, Text(""));
  for (auto part : split(stored, ";")) {
    GameGuideType type{};
    // Names that can't be parsed are ignored, and a repeated name has no further effect because
    // add() reports it as present.
    if (tryParseEnum(part, false, type) && shown_.add(type)) std::erase(checkUnits_, find(type));
  }
}

void GameGuideMgr::saveGameGuideTypes() const {
  // The separator must remain the one at which loadGameGuideTypes() splits.
  settings().set(setting, Text(join(shown_, ";")));
  settings().flush();
}

}  // namespace Kelvo
