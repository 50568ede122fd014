// Adds rewards to the character, and shows them on the screen.

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/core/contents/CraftInfoManager.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

namespace {

using Badge = NotifierManager::NotifyType;
using Push = IngamePushManager::PushType;

// The result can be null, so callers test it before they touch the widget.
Live<HeroControlWidget> control() { return MainUI::heroControlWidget(); }
void play(const char* sound) { SoundPlayer::play(sound); }
// Without a push manager the notice is dropped, not queued. The record is optional: level-up
// notices pass none, while collection notices pass the item, vehicle or pet concerned.
void push(Push type, Ref<Record> about = nullptr) {
  if (auto notices = IngamePushManager::Instance) notices->Push(type, std::move(about));
}
void popUp(Ref<GetItemInfo> got) {
  if (MainUI::instance) MainUI::instance->popUpGetItem(std::move(got));
}
// Log must be named by the caller, while Fill is deduced from the lambda. The entry is filled
// before it is added, because listeners of the store may read it at once. Without a store, fill
// never runs, so it must not do work that is needed elsewhere.
template <class Log, class Fill>
void addLogEntry(Fill fill) {
  auto entries = SystemMsgStore::Instance;
  if (!entries) return;
  auto entry = make<Log>();
  fill(*entry);
  entries->Add(entry);
}

// An expiredTick of 0 marks an entry that doesn't expire. Pets and vehicles are not looked at.
bool holdsExpiring(const RewardInfo& reward) {
  auto expires = [](auto& entry) { return entry->expiredTick != 0; };
  return reward.items.any(expires) || reward.materials.any(expires);
}

// Needs a reward that the team has already applied, since isLevelUp and newLevel are read here and
// not worked out. A gain of 0 writes no log entry, but a level-up is still announced.
void showGainedExp(const Ref<TeamInfo>& team, const GainExpInfo& exp, bool showGetPoint) {
  // The log gets its own copy, so later changes to the reward's record don't alter the entry.
  if (exp.gainExp > 0) addLogEntry<LocalGetExpLog>([&](auto& entry) { entry.expGain = make<GainExpInfo>(exp); });
  if (auto widget = control()) {
    if (showGetPoint) widget->addExp(exp.gainExp);
    if (exp.isLevelUp) widget->setInfo(team);
  }
  // Everything below is for a new level: the sound, the statistics, the notices and the badges.
  if (!exp.isLevelUp) return;
  play("levelup");
  // The colours of monsters' names depend on the hero's level.
  if (auto plates = HUDVisibleManager::Instance) plates->SetState(HUDVisibleManager::HudObjectType::monster);
  AdModuleMgr::eventLevelAchieved(exp.newLevel);
  push(Push::Character_SkillPointAvailable);
  push(Push::Character_UnlockSkillSlot);
  NotifierManager::Notify(Badge::Skill);
  NotifierManager::Notify(Badge::Mastery);
  // More entries of the field guide are now within reach.
  if (auto& guide = team->fieldGuideInfo)
    FieldGuideInfo::UpdateSeedData(guide->seasonInfo.phase, team->fieldguideStartLevel());
  NotifierManager::Notify(Badge::Fieldguide);
}

// Pets and vehicles pop up whatever showGetItem says, and the log receives every entry even if
// nothing pops up. The log entries come first, then the sound, the collection notices and finally
// the inventory event.
void showGainedItems(const RewardInfo& reward, bool showGetItem, bool autoFeed) {
  for (auto& pet : reward.pets) {
    popUp(make<GetItemInfo>(pet));
    NotifierManager::Notify(Badge::Pet);
    addLogEntry<LocalGetPetLog>([&](auto& entry) { entry.Pet = pet; });
  }
  for (auto& vehicle : reward.vehicles) {
    popUp(make<GetItemInfo>(vehicle));
    NotifierManager::Notify(Badge::Vehicle);
    addLogEntry<LocalGetVehicleLog>([&](auto& entry) { entry.Vehicle = vehicle; });
  }
  for (auto& item : reward.items) {
    // Stays null unless autoFeed is set and the feed manager returns an eater. The popup and the
    // log entry both receive it, so a fed item is still reported.
    Ref<TeamUniqueElementSchemaBase> eater;
    if (auto feeding = AutoFeedManager::Instance; feeding && autoFeed) eater = feeding->OnGetEquip(item);
    auto row = Data::GetItemData(item->itemType());
    // Among items, just equipment pops up. A type without a row in the item table is logged
    // without a popup.
    if (showGetItem && row && row->isEquip()) popUp(make<GetItemInfo>(item, eater));
    addLogEntry<LocalGetItemLog>([&](auto& entry) {
      entry.item = item;
      entry.feededTo = eater;
    });
  }
  for (auto& material : reward.materials) {
    if (showGetItem) popUp(make<GetItemInfo>(material));
    addLogEntry<LocalGetMaterialLog>([&](auto& entry) { entry.mat = material; });
  }
  // A reward without items ends here, so materials, pets or vehicles alone don't raise the
  // inventory event.
  if (reward.items.isEmpty()) return;
  play("getitem");
  for (auto& item : reward.items)
    if (auto row = Data::GetItemData(item->itemType()); row && row->isCostume()) {
      push(Push::Collection_FullImprintable, item);
      // The key is the Id of this one item, not its type, so two costumes of the same type are
      // marked as new separately.
      LocalSavedNotifier::of<ItemSchema>().AddNew(std::to_string(item->Id));
    }
  for (auto& vehicle : reward.vehicles) push(Push::Collection_FullImprintable, vehicle);
  for (auto& pet : reward.pets) push(Push::Collection_FullImprintable, pet);
  Session::fireInventoryModified();
}

// If the reward contains both Topaz and Gold, shows only Topaz.
void showGainedPoints(const PointReward& points, bool showGetPoint) {
  // The order of the list sets the priority, and the first positive amount ends the function. With
  // 3 Topaz and 5 Gold, one sound plays and 3 Topaz appear, although the team has received the
  // Gold as well. The sound doesn't depend on showGetPoint.
  for (auto type : {RewardType::Topaz, RewardType::Gold}) {
    auto amount = points.Get(type);
    if (amount <= 0) continue;
    play("getmoney");
    if (auto widget = control(); widget && showGetPoint) widget->addPoint(type, amount);
    return;
  }
}

// Changes the character's records directly, so it must run once per reward. team.team must not be
// null, nor may team.craft if there are recipes.
void applyUnlocks(TeamInfo& team, const RewardInfo& reward) {
  auto events = EventDataManager::Instance;
  if (events && reward.contentOpen)
    for (auto& opened : reward.contentOpen->eventSchemas) {
      auto event = events->getEventData(opened->eventId);
      if (!event) continue;
      // The restriction decides who owns the opened event: the character's record is updated here,
      // the account's below. Other restrictions change neither.
      if (event->restrictType == EventRestrictType::Character) team.updateEventDataSchema(opened);
      auto account = Session::eventUserInfo();
      if (event->restrictType != EventRestrictType::User || !account) continue;
      account->updateEventDataSchema(opened);
      // Comes after the account's update, so that the check can see the event that was just
      // opened.
      events->checkStarterPackAble();
    }

  // A reference to the character's own row, so the additions below take effect at once.
  auto& limits = *team.team;
  for (auto& support : reward.systemSupports) {
    bool bought = support->srcTargetType == SystemSupport::SrcType::ItemBuy;
    bool won = support->srcTargetType == SystemSupport::SrcType::Reward;
    // Support from other sources leaves the limits alone. For example, 10 inventory slots with the
    // source Reward add 10 to purchaseInventory and nothing to maxInventory.
    if (!bought && !won) continue;
    if (support->curType == SystemSupport::SupportType::ExpandInventory)
      (bought ? limits.maxInventory : limits.purchaseInventory) += support->supportValueInt;
    if (support->curType == SystemSupport::SupportType::ExpandWarehouse)
      (bought ? limits.maxWarehouse : limits.purchaseWarehouse) += support->supportValueInt;
  }

  for (auto& scroll : reward.questScroll)
    if (auto quest = Data::row<QuestTable>(scroll->subId))
      Toast::ShowMsg(Toast::KeyWithParam("quest.scroll", {QuestDescTool::BuildTitle(*quest)}));
  for (auto recipe : reward.craftRecipes) {
    // The recipe becomes available even if the craft table has no row for it; such a recipe just
    // gets no mark as new.
    team.craft->AddAvailable(int(recipe));
    if (auto row = Data::row<CraftTable>(recipe)) LocalSavedNotifier::of<CraftData>().AddNew(row->notifierId);
    if (auto crafts = CraftInfoManager::Instance) crafts->onAvailableChanged();
  }
}

}  // namespace

// Notes the state before the reward, adds it, and then shows it part by part from the reward that
// was passed in. The team must apply it first, because the steps below read the changed character.
Ref<RewardInfo> Session::applyReward(Ref<RewardInfo> reward, const RewardOptions& options) {
  auto team = getTeamInfo();
  if (!reward || !team) return nullptr;
  // Created before the reward is added and destroyed on return, so its lifetime spans the whole
  // change.
  BattlePowerUpHelper strength(false);
  auto waiting = team->tempInventory;
  // Must be worked out before the reward is applied, while the temporary inventory still shows its
  // old content. A missing inventory counts as an empty one.
  bool firstExpiring = (!waiting || waiting->belongs.isEmpty()) && holdsExpiring(*reward);
  auto applied = team->applyReward(reward);
  if (firstExpiring) MainUI::OnTempInventoryActivated();
  InfoBar::Refresh();
  if (auto widget = control()) widget->refresh();
  if (reward->exp) showGainedExp(team, *reward->exp, options.showGetPoint);
  showGainedItems(*reward, options.showGetItem, options.autoFeed);
  if (reward->points) showGainedPoints(*reward->points, options.showGetPoint);
  applyUnlocks(*team, *reward);
  // Raised after the unlocks, so listeners find the character complete.
  onApplyReward.raise(reward);
  if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_Reward(reward);
  return applied;
}

}  // namespace Kelvo
