/*
 * Keeps the skills and items in the shortcut slots with their auto-use flags, and uses the items
 * by hand or automatically. Placing or removing a target changes the local slots before the
 * request goes out, whereas the auto-use flag changes only with the server's reply. Item use
 * passes through doUseSlotItem, which checks the conditions and chooses the path by the kind of
 * item; cooldowns are kept in ItemUsageMgr, and onUsed takes the item from the bag once the server
 * has confirmed. onFrame starts a round of automatic use about every 0.1 seconds.
 */
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ItemUsageMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/tasks/FrameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

using UseResult = ShortcutSlotDataMgr::UseResult;

static bool isSkillSlot(ShortcutSlotIdx slot) { return ShortcutSlotIdxUtil::IsSkillSlot(int(slot)); }
// Numbered like skillPresetNumber. setSlot compares it, so the same skill may lie in both presets.
static uint8_t presetOf(ShortcutSlotIdx slot) { return slot >= ShortcutSlotIdx::SkillSlot_2_StartIdx ? 1 : 0; }
static Monster* heroNow() { return WorldProxy::getHero(); }

// --- slots

void ShortcutSlotDataMgr::initShortcutList(const List<Ref<ShortcutSchema>>& shortcuts) {
  apDatas_.clear();
  for (auto& shortcut : shortcuts) {
    // A value of 0 means an empty slot, which gets no entry.
    if (shortcut->value == 0) continue;
    auto unit = make<ShortCutDataUnit>();
    unit->targetId = shortcut->value;
    unit->autoUse = shortcut->autouse;
    apDatas_.set(ShortcutSlotIdx(shortcut->slot()), unit);
  }
}

bool ShortcutSlotDataMgr::IsSlotAutoUse(ShortcutSlotIdx slot) const {
  auto unit = getDataUnit(slot);
  return unit && unit->autoUse;
}

void ShortcutSlotDataMgr::setSlot(ShortcutSlotIdx slot, int targetId) {
  // Newly placed skills start with auto-use on, items with it off. A target that is only moved
  // keeps its flag.
  bool autoUse = isSkillSlot(slot);
  auto removed = ShortcutSlotIdx::None;
  // Looks for the target among slots of the same kind and preset, since placing it again moves it
  // instead of adding a second one. The removal waits until after the loop so that the dictionary
  // doesn't change during the iteration.
  for (auto [other, unit] : apDatas_) {
    if (unit->targetId != targetId || isSkillSlot(other) != isSkillSlot(slot) || presetOf(other) != presetOf(slot))
      continue;
    removed = other;
    autoUse = unit->autoUse;
    break;
  }
  if (removed != ShortcutSlotIdx::None) apDatas_.remove(removed);
  auto& unit = apDatas_.getOrAdd(slot);
  if (unit && unit->targetId == targetId) return;
  unit = make<ShortCutDataUnit>();
  unit->targetId = targetId;
  unit->autoUse = autoUse;
  onShortcutChanged.raise();

  auto request = make<ChangeShortcut>();
  // Moving a target from slot A to slot B sends A as removeSlot and B as addSlot. If it lay
  // nowhere before, removeSlot is None.
  request->removeSlot = removed;
  request->addSlot = slot;
  request->value = targetId;
  request->autouse = autoUse;
  NetMsgExtension::RequestWithLock(request);
}

void ShortcutSlotDataMgr::removeSlotBySlotNum(ShortcutSlotIdx slot, bool refresh) {
  apDatas_.remove(slot);
  // Without refresh the listeners hear nothing, but the request is still sent.
  if (refresh) onShortcutChanged.raise();
  auto request = make<ChangeShortcut>();
  request->removeSlot = slot;
  NetMsgExtension::RequestWithLock(request);
}

// Changes only the local slots of both presets and, unlike removeSlotBySlotNum, sends no request.
void ShortcutSlotDataMgr::removeSkillSlotsByReset() {
  for (auto [slot, unit] : Slots(apDatas_))
    if (isSkillSlot(slot)) apDatas_.remove(slot);
  onShortcutChanged.raise();
}

// Returns the slot of another item with the same effect that is used automatically. Only one of them may be.
static ShortcutSlotIdx findAutoUsedAlternative(const auto& slots, const ItemData& item) {
  for (auto [slot, unit] : slots) {
    // The item itself is skipped, as it is no alternative to itself.
    if (isSkillSlot(slot) || !unit->autoUse || unit->targetId == 0 || unit->targetId == int(item.id)) continue;
    auto other = Data::GetItemData(ItemType(unit->targetId));
    if (other && other->shortcutType == item.shortcutType) return slot;
  }
  return ShortcutSlotIdx::None;
}

void ShortcutSlotDataMgr::setSlotAutoUse(ShortcutSlotIdx slot, bool autoUse) {
  auto unit = getDataUnit(slot);
  // Nothing is sent if the flag already has this value.
  if (!unit || unit->targetId == 0 || unit->autoUse == autoUse) return;
  auto request = make<ChangeShortcutAuto>();
  request->onslot = autoUse ? slot : ShortcutSlotIdx::None;
  request->offslot = autoUse ? ShortcutSlotIdx::None : slot;
  if (autoUse && !isSkillSlot(slot)) {
    auto item = Data::GetItemData(ItemType(unit->targetId));
    if (!item || !item->isAutoAble()) return;
    // Switches the rival off in the same request: if slot B already uses an item of this
    // shortcutType, turning on slot A sends A as onslot and B as offslot. Items in NotAutoGroup
    // don't exclude each other, so offslot stays None.
    if (item->shortcutType != ShortcutType::NotAutoGroup) request->offslot = findAutoUsedAlternative(apDatas_, *item);
  }
  NetMsgExtension::RequestWithLock(request, *this, &ShortcutSlotDataMgr::onAutoUseChanged);
}

// Applies the slots named in the reply, not those of the request.
void ShortcutSlotDataMgr::onAutoUseChanged(ChangeShortcutAuto::Result& reply) {
  auto change = [this](ShortcutSlotIdx slot, bool on) {
    auto unit = getDataUnit(slot);
    if (!unit) return;
    unit->autoUse = on;
    // Gives an item that was refused for its level another chance after the player switches it on
    // again.
    unit->refused = false;
  };
  if (reply.onslot != ShortcutSlotIdx::None) {
    change(reply.onslot, true);
    // Uses the item at once instead of waiting for the next round. For a skill slot this does
    // nothing, as useSlotItem rejects those.
    useSlotItem(reply.onslot, true, false, 1);
  }
  if (reply.offslot != ShortcutSlotIdx::None) change(reply.offslot, false);
  onShortcutChanged.raise();
}

// --- skills

uint8_t ShortcutSlotDataMgr::SkillPresetNumber() const {
  auto team = Session::getTeamInfo();
  // Without a character, preset 0 counts as the current one.
  return team && team->team ? team->team->skillPresetNumber : 0;
}
void ShortcutSlotDataMgr::setSkillPresetNumber(uint8_t number) {
  if (auto team = Session::getTeamInfo(); team && team->team) team->team->skillPresetNumber = number;
}
void ShortcutSlotDataMgr::LoadSkillPreset() { setSkillPresetNumber(SkillPresetNumber()); }

std::pair<bool, UnlockParamType> ShortcutSlotDataMgr::SkillPresetUnlock() const {
  auto team = Session::getTeamInfo();
  auto table = Data::table<ContentsUnlockTable>();
  // Without a character or the table the answer is false, with UnderDevelop as the reason.
  return team && table ? table->getSkillPresetUnlock(team) : std::pair(false, UnlockParamType::UnderDevelop);
}

void ShortcutSlotDataMgr::ChangeSkillPreset(Callback<> callback) {
  auto request = make<KelvoBattleLib::ChangeSkillPreset>();
  // Switches between 0 and 1. The current preset changes only with the reply, and the callback
  // runs after that, so it sees the new number.
  request->skillPresetNumber = SkillPresetNumber() == 0 ? 1 : 0;
  request->skillPresetChangeTime = localNow();
  NetMsgExtension::RequestWithLock(request, *this, [callback](auto&, auto& reply) {
    auto team = Session::getTeamInfo();
    if (!team) return;
    team->skillPresetChangeTime = reply.skillPresetChangeTime;
    team->team->skillPresetNumber = reply.skillPresetNumber;
    if (callback) callback();
  });
}

ShortcutSlotIdx ShortcutSlotDataMgr::GetSlotDataIndex(ShortcutSlotIdx button, std::optional<uint8_t> preset) const {
  // Buttons carry the slot numbers of preset 0, and those of the other preset lie 100 higher:
  // button 3 stands for slot 103 there.
  return ShortcutSlotIdx(int(button) + (preset.value_or(SkillPresetNumber()) == 0 ? 0 : 100));
}

List<ShortcutSlotIdx> ShortcutSlotDataMgr::slotsOf(int skillType, std::optional<uint8_t> preset) const {
  // Without a given preset, the current one is searched.
  List<ShortcutSlotIdx> found = empty;
  for (auto [slot, unit] : apDatas_)
    if (isSkillSlot(slot) && presetOf(slot) == preset.value_or(SkillPresetNumber()) && unit->targetId == skillType)
      found.add(slot);
  return found;
}

bool ShortcutSlotDataMgr::IsSkillAutoEnabled(int skillType, std::optional<uint8_t> preset) const {
  auto slots = slotsOf(skillType, preset);
  // The first slot found speaks for the skill, while SetSkillAutoEnabled switches all of its slots
  // in the preset.
  return !slots.isEmpty() && IsSlotAutoUse(slots[0]);
}
void ShortcutSlotDataMgr::SetSkillAutoEnabled(int skillType, bool on, std::optional<uint8_t> preset) {
  for (auto slot : slotsOf(skillType, preset)) setSlotAutoUse(slot, on);
}
bool ShortcutSlotDataMgr::IsSkillRegistered(int skillType, std::optional<uint8_t> preset) const {
  return !slotsOf(skillType, preset).isEmpty();
}

// --- using an item

UseResult ShortcutSlotDataMgr::useSlotItem(ShortcutSlotIdx slot, bool buffCheck, bool showToast, int count) {
  auto unit = getDataUnit(slot);
  if (isSkillSlot(slot) || !unit || unit->targetId == 0) return UseResult::UseFail;
  auto result = useSlotItem(ItemType(unit->targetId), {}, buffCheck, showToast, count);
  // An item that doesn't fit the level would fail in each round, so its auto-use is switched off.
  // The flag changes only with the reply; until then `refused` keeps checkAutoUse from trying
  // again and sending more requests.
  if (result == UseResult::ReqLevel && unit->autoUse && !unit->refused) {
    setSlotAutoUse(slot, false);
    unit->refused = true;
  }
  return result;
}

static void toast(UseResult result) {
  switch (result) {
    case UseResult::Cooltime:
      return Toast::ShowMsg(Toast::Key("shortcut.cooltime"));
    case UseResult::NotEnough:
      return Toast::ShowMsg(Toast::Key("shortcut.notenough"));
    case UseResult::UseFail:
      return Toast::ShowMsg(Toast::Key("shortcut.usefail"));
    case UseResult::Success:
    case UseResult::ReqLevel:
      return;  // the player has already seen the reason
  }
}

UseResult ShortcutSlotDataMgr::useSlotItem(ItemType itemType, Callback<> useSuccess, bool buffCheck, bool showToast,
                                           int count) {
  auto item = Data::GetItemData(itemType);
  if (!item) return UseResult::UseFail;
  auto parameters = Data::table<GameParameters>();
  // Asks only when the caller wants messages, so automatic use is never held up by a window.
  if (showToast && parameters && item->itemSkill == parameters->eternalBlessingItemSkillId) {
    MessageWindow::ask("useitem.confirmeternalblessing", *this, [=](ShortcutSlotDataMgr& self) {
      toast(self.doUseSlotItem(itemType, useSuccess, buffCheck, count));
    });
    // Means only that the question is open. The real result comes from doUseSlotItem after the
    // player agrees, and the handler shows it.
    return UseResult::Success;
  }
  auto result = doUseSlotItem(itemType, useSuccess, buffCheck, count);
  if (showToast) toast(result);
  return result;
}

// Shows the reason if the level doesn't fit.
static bool hasLevel(const ItemData& item, int level) {
  // A minimum of 0 sets no lower limit, but the maximum is always compared. With limits of 10 and
  // 20, levels 9 and 21 fail and 20 still fits.
  if (item.reqLvMin > 0 && level < item.reqLvMin)
    Toast::ShowMsg(Toast::KeyWithParam("useitem.reqlv", {item.reqLvMin}));
  else if (level > item.reqLvMax)
    Toast::ShowMsg(Toast::KeyWithParam("useitem.reqlvmax", {item.reqLvMax}));
  else
    return true;
  return false;
}

UseResult ShortcutSlotDataMgr::doUseSlotItem(ItemType type, const Callback<>& useSuccess, bool buffCheck, int count) {
  auto* hero = heroNow();
  auto team = Session::getTeamInfo();
  auto item = Data::GetItemData(type);
  // An item with no entry in the bag fails here, while an entry with a count of 0 gives NotEnough
  // below. The level comes after both because hasLevel shows a message itself.
  if (!hero || hero->IsDead() || !team || !item || !team->inventory->findMaterial(type)) return UseResult::UseFail;
  if (team->inventory->countMaterial(type) < 1) return UseResult::NotEnough;
  if (!hasLevel(*item, team->level())) return UseResult::ReqLevel;
  if (auto field = WorldProxy::getFieldData(); field && item->canUsePotion() && !field->CanUsePotion())
    return UseResult::UseFail;
  // Comes before the switch, so a temporary object takes this path whatever its kindType is.
  if (item->isTempObject()) return useTempObject(type, useSuccess);
  switch (item->kindType) {
    case ItemKindType::ExpPotion:
      if (team->level() < Data::table<LevelTable>()->GetMaxLevel(Data::table<GameParameters>()->monsterExpTableId)) {
        // Only this kind passes on the count; the other paths use one item at a time. It starts no
        // cooldown either.
        sendUse(type, count, useSuccess, {});
        return UseResult::Success;
      }
      Toast::ShowMsg(Toast::Key("useexppotion.maxlevel"));
      // ReqLevel keeps toast() silent, as the reason was just shown, and makes useSlotItem switch
      // off auto-use for the slot.
      return UseResult::ReqLevel;
    case ItemKindType::FatiguePotion:
      return useFatiguePotion(type, useSuccess);
    default:
      return useSkillItem(*item, *hero, useSuccess, buffCheck);
  }
}

UseResult ShortcutSlotDataMgr::useTempObject(ItemType type, const Callback<>& useSuccess) {
  auto waits = ItemUsageMgr::Instance;
  auto row = Data::row<ItemTempObjectTable>(type);
  if (!row || !waits) return UseResult::UseFail;
  // Tests and starts the cooldown in one step, so a second press is stopped before the server has
  // answered the first.
  if (!waits->insertCoolTime(type, row->reuseTime)) return UseResult::Cooltime;
  auto request = make<UseTempObject>();
  request->itemType = type;
  NetMsgExtension::Request(request, *this, [=](auto& self, auto&) { self.onUsed(type, 1, useSuccess); });
  return UseResult::Success;
}

UseResult ShortcutSlotDataMgr::useFatiguePotion(ItemType type, const Callback<>& useSuccess) {
  auto team = Session::getTeamInfo();
  // Uses are limited per game day; the message names the daily number.
  if (team->GetTicketRemain(ContentType::FatiguePotion, TimeUtil::getGameDay()) < 1) {
    int daily = Data::table<ContentsUnlockTable>()->GetDefaultTicket(ContentType::FatiguePotion);
    Toast::ShowMsg(Toast::KeyWithParam("fatiguepotionlimit.itemuse", {daily}));
    return UseResult::UseFail;
  }
  // Refused only if both values are 0. One above 0 is enough to use the potion.
  if (team->team->battleFatigue == 0 && team->team->resrcFatigue == 0) {
    Toast::ShowMsg(Toast::Key("fatiguepotion.full"));
    return UseResult::UseFail;
  }
  // A second press must not use another potion before the server has answered.
  constexpr float maxLatency = 1;
  // Has to be tested here, because sendUse sends the request even if a cooldown is already
  // running.
  if (auto waits = ItemUsageMgr::Instance; waits && waits->hasItemUsageData(type)) return UseResult::Cooltime;
  sendUse(type, 1, useSuccess, maxLatency);
  return UseResult::Success;
}

UseResult ShortcutSlotDataMgr::useSkillItem(const ItemData& item, Monster& hero, const Callback<>& useSuccess,
                                            bool buffCheck) {
  auto waits = ItemUsageMgr::Instance;
  auto skill = Data::row<ItemSkillTable>(item.itemSkill);
  if (!skill || !waits) return UseResult::UseFail;
  if (waits->hasItemUsageData(item.id)) return UseResult::Cooltime;
  // May run much later, from the question window, so it checks that this module still exists.
  auto use = [=, type = item.id, self = Live(*this)] {
    if (self) self->sendUse(type, 1, useSuccess, skill->cooltime);
  };
  bool isHp = item.kindType == ItemKindType::HPPotion;
  if (isHp || item.kindType == ItemKindType::MPPotion) {
    // A full bar refuses the potion before a sound is played or a request is sent.
    if ((isHp ? hero.getCurHpRatio() : hero.getCurMpRatio()) >= 1) return UseResult::UseFail;
    SoundPlayer::play(isHp ? "potionhp" : "potionmp");
    use();
    return UseResult::Success;
  }
  if (!item.canUse()) return UseResult::UseFail;
  auto* state = hero.states.getItemSkillState(skill->buffType);
  // The effect counts as running while its state has units or a shield. With buffCheck, as in
  // automatic use, the item is then refused; otherwise the player is asked first.
  bool isActive = state && (!state->units().isEmpty() || state->Shield());
  if (isActive && buffCheck) return UseResult::UseFail;
  if (isActive)
    MessageWindow::ask("buffitem.remaineffect", use);
  else
    use();
  return UseResult::Success;
}

// Starts the cooldown of an item skill at once, and removes it if the request fails. A cooldown of 0 lasts until the
// end of the current second, which keeps a potion from being used again before the server has answered.
void ShortcutSlotDataMgr::sendUse(ItemType type, int count, const Callback<>& useSuccess,
                                  std::optional<float> cooltime) {
  auto waits = ItemUsageMgr::Instance;
  // Remembers whether this call started the cooldown, so that a failed request doesn't remove one
  // that was already running.
  bool waiting = cooltime && waits && waits->insertCoolTime(type, *cooltime);
  auto request = make<UseItem>();
  request->itemType = type;
  request->count = count;
  NetMsgExtension::Request(
      request, *this, [=](auto& self, auto&) { self.onUsed(type, count, useSuccess); },
      [=](auto&, auto&) {
        if (waiting && waits) waits->removeCoolTime(type);
      });
}

void ShortcutSlotDataMgr::onUsed(ItemType type, int count, const Callback<>& useSuccess) {
  auto team = Session::getTeamInfo();
  // The character may have signed out before the reply came.
  if (!team) return;
  // The bag is reduced only after the server has confirmed, so a failed request needs no refund.
  team->inventory->payMaterial(type, count);
  auto item = Data::GetItemData(type);
  if (item && item->itemSkill > 0 && team->inventory->countMaterial(type) < 1 && GameGuideMgr::Instance)
    GameGuideMgr::Instance->judgeGameGuide_EtcAction(GameGuideType::Shortcut, false);
  if (Instance) Instance->onShortcutChanged.raise();
  WindowManager::Invalidate();  // the hero also drinks potions while a window counts them
  // Comes last, so the callback already sees the new count.
  if (useSuccess) useSuccess();
}

// --- automatic use

Routine ShortcutSlotDataMgr::Init() {
  apDatas_.clear();
  Session::onModifiedInventory.add(*this, &ShortcutSlotDataMgr::refreshSlotUI);
  co_return;
}

void ShortcutSlotDataMgr::onFrame() {
  constexpr float period = 0.1f;
  if (!Session::getTeamInfo()) return;
  // The frame that brings the timer to 0 or below still returns, and the next one checks. With
  // frames of 0.04 seconds, 0.1 falls to 0.06, 0.02 and -0.02, and the fourth frame runs the
  // round.
  if (autoUseCheckPeriod_ > 0) {
    autoUseCheckPeriod_ -= frameTime.delta;
    return;
  }
  autoUseCheckPeriod_ = period;
  checkAutoUse();
}

void ShortcutSlotDataMgr::checkAutoUse() {
  auto* hero = heroNow();
  if (!hero) return;
  // onFrame has already made sure that there is a character.
  auto bag = Session::getTeamInfo()->inventory;
  Set<int> used = empty;  // shortcut types that were already used in this round
  for (auto [slot, unit] : Slots(apDatas_)) {
    if (isSkillSlot(slot) || !unit->autoUse || unit->refused) continue;
    auto type = ItemType(unit->targetId);
    auto item = Data::GetItemData(type);
    if (!item || bag->countMaterial(type) < 1 || used.has(item->shortcutType)) continue;
    // Of two items that share a type above NotAutoGroup, the first one used blocks the other until
    // the next round. Items in NotAutoGroup are not recorded and don't block each other.
    if (checkAutoUse(slot, *item, *hero) && item->shortcutType > ShortcutType::NotAutoGroup)
      used.add(item->shortcutType);
  }
}

// Returns true if an item was used, so that no other item of the same type is used in this round.
bool ShortcutSlotDataMgr::checkAutoUse(ShortcutSlotIdx slot, const ItemData& item, Monster& hero) {
  // Uses the potion below the player's threshold, such as at 0.4 with a threshold of 0.5. It
  // returns true even if the use fails, for example during a cooldown, so no other potion of this
  // type is tried in the same round.
  auto drink = [&](float ratio, float threshold) {
    if (ratio >= threshold) return false;
    useSlotItem(slot, true, false, 1);
    return true;
  };
  auto options = Session::getTeamInfo()->options;
  // Without stored options the default thresholds apply.
  if (!options) options = make<OptionSchema>();
  if (item.kindType == ItemKindType::MPPotion) return drink(hero.getCurMpRatio(), options->useMpPotionRate);
  if (item.kindType == ItemKindType::HPPotion) return drink(hero.getCurHpRatio(), options->useHpPotionRate);
  auto waits = ItemUsageMgr::Instance;
  // Here only a real success counts, so if this item can't be used, another one of its type may
  // still be used in this round.
  return item.canUse() && !(waits && waits->hasItemUsageData(item.id)) &&
         useSlotItem(slot, true, false, 1) == UseResult::Success;
}

}  // namespace Kelvo
