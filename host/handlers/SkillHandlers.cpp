/*
 * Changes what a hero can do: which skills lie in its slots, how far skills and masteries are
 * learned, and the reset that takes all of this back. Handlers that can refuse a request do so
 * before they take gold or change a record. Those that change slots, the preset or levels end with
 * refreshHero(), because the hero in play has to follow the changed records. The automatic use of
 * a slot is switched without it.
 */
#include "host/Goals.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"

// Skills, masteries and shortcut slots.
namespace host {

// The hero fights with the skills in these slots.
static Ref<ShortcutSchema> shortcutAt(const TeamInfo& team, ShortcutSlotIdx slot) {
  // Returns null for an empty slot. The first match is enough, because changeShortcut() adds a
  // record only where this finds none.
  return team.shortcuts.getIf([&](auto& shortcut) { return shortcut->slot() == int(slot); });
}

static Ref<ChangeShortcut::Result> changeShortcut(ClientSession& session, const ChangeShortcut& request) {
  if (nameOf(request.addSlot).empty()) throw Refusal("UnknownError");  // the number of slots must be limited
  auto& team = *session.team;
  // Clearing comes before filling, so a request that names the same slot twice works as well: with
  // 3 in both fields and a value of 7, slot 3 is emptied and then filled with 7.
  if (auto removed = shortcutAt(team, request.removeSlot)) team.shortcuts.remove(removed);
  if (request.addSlot != ShortcutSlotIdx::None && request.value != 0) {  // 0 only clears a slot
    auto shortcut = shortcutAt(team, request.addSlot);
    if (!shortcut) shortcut = team.shortcuts.add(make<ShortcutSchema>(team.team->Id, int(request.addSlot)));
    shortcut->value = request.value;
    shortcut->autouse = request.autouse;
  }
  session.refreshHero();
  return make<ChangeShortcut::Result>();
}

static Ref<ChangeShortcutAuto::Result> changeShortcutAuto(ClientSession& session, const ChangeShortcutAuto& request) {
  // Empty slots are passed over without an error. If both fields name the same slot, it ends up
  // switched off, since that line runs last.
  if (auto on = shortcutAt(*session.team, request.onslot)) on->autouse = true;
  if (auto off = shortcutAt(*session.team, request.offslot)) off->autouse = false;
  auto reply = make<ChangeShortcutAuto::Result>();
  reply->onslot = request.onslot;
  reply->offslot = request.offslot;
  return reply;
}

static Ref<ChangeSkillPreset::Result> changeSkillPreset(ClientSession& session, const ChangeSkillPreset& request) {
  auto& team = *session.team;
  team.team->skillPresetNumber = request.skillPresetNumber;
  team.skillPresetChangeTime = request.skillPresetChangeTime;
  session.refreshHero();
  auto reply = make<ChangeSkillPreset::Result>();
  reply->skillPresetNumber = request.skillPresetNumber;
  reply->skillPresetChangeTime = request.skillPresetChangeTime;
  return reply;
}

// --- learning

static Ref<LevelUpSkill::Result> levelUpSkill(ClientSession& session, const LevelUpSkill& request) {
  using enum SkillUpgradeCheckFlag;
  auto& team = *session.team;
  auto skill = Data::table<SkillTable>()->GetSkill(team.raceType, request.skillType);
  // The check for a known skill must come first, as the second part dereferences it. None means
  // that no condition stands in the way.
  if (!skill || Data::table<SkillTreeTable>()->isUpgradable(team, *skill, All) != None) throw Refusal("UnknownError");
  auto reply = make<LevelUpSkill::Result>();
  int level = team.getSkillLevel(request.skillType);
  TeamInfo::PointLog paid = empty;  // not sent, since the reply contains the remaining gold
  // The price follows from the level before this step, while the level after it is stored and
  // sent. Learning level 2 therefore costs what the table lists for level 1.
  team.reducePoint(RewardType::Gold, Data::table<SettingsTable>()->getReqSkillGold(level), paid);
  reply->level = uint8_t(level + 1);
  reply->gold = team.getPoint(RewardType::Gold);
  team.setSkillLevel(request.skillType, reply->level);
  Goals::setProgress(team, AchievementTaskType::MaxSkillLevel, reply->level);
  session.refreshHero();
  return reply;
}

static Ref<LevelUpMastery::Result> levelUpMastery(ClientSession& session, const LevelUpMastery& request) {
  auto& team = *session.team;
  auto mastery = Data::table<MasteryTable>()->GetMasteries(team.raceType).getIf([&](auto& row) {
    return row->masteryType == request.masteryType;
  });
  // The search covers the masteries of the character's own race, so one of another race is null
  // here. Its level then stays 0 and the check below refuses it.
  int level = mastery ? team.skillInfo->GetMasteryLevel(request.masteryType) : 0;
  auto costs = Data::table<SettingsTable>();
  // The order protects the lookups: the maximum is read only for a known mastery, and the cost of
  // a step only for a level below that maximum.
  if (!mastery || level >= mastery->getMaxLevel() || team.getMasteryPoint() < costs->getReqMastery(level))
    throw Refusal("UnknownError");
  auto reply = make<LevelUpMastery::Result>();
  team.reducePoint(RewardType::Gold, costs->getReqMasteryGold(level), reply->points);
  reply->masteryType = request.masteryType;
  reply->level = uint8_t(level + 1);
  team.skillInfo->SetMasteryLevel(request.masteryType, reply->level);
  session.refreshHero();
  return reply;
}

static Ref<ResetSkillPoints::Result> resetSkillPoints(ClientSession& session, const ResetSkillPoints&) {
  auto& team = *session.team;
  auto& price = *Data::table<GameParameters>()->resetSkillPrice;
  // The whole price is checked before the first part of it is taken, so a refused reset costs
  // nothing.
  if (price.Check(team) < 1) throw Refusal("UnknownError");
  auto reply = make<ResetSkillPoints::Result>();
  // A price in materials is left to the loop below. Any other type of payment is taken as points,
  // and the change is noted in the reply.
  if (price.paymentType != RewardType::Material) team.reducePoint(price.paymentType, price.price, reply->points);
  for (auto& material : price.GetPaymentMaterials()) team.inventory->payMaterial(material->itemType, material->reqNum);
  team.resetSkillPoints();
  team.resetMastery();
  // Without this, a forgotten skill would keep its place and the hero could go on using it.
  // Shortcuts outside the skill slots stay.
  team.shortcuts.removeIf([](auto& shortcut) { return ShortcutSlotIdxUtil::IsSkillSlot(shortcut->slot()); });
  session.refreshHero();
  return reply;
}

Handlers skillHandlers() {
  return handlers<changeShortcut, changeShortcutAuto, changeSkillPreset, levelUpSkill, levelUpMastery,
                  resetSkillPoints>();
}

}  // namespace host
