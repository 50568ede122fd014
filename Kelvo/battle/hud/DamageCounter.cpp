/*
 * Turns hits, heals and state changes into coloured texts that one HUDText shows for a unit. A hit
 * enters at showDamage, which leads either to a number, coloured by side, critical hit and
 * attacker, or to a word that tells why there is no number. Buffs, states and shields take another
 * path: their lines gather in _building and appear together when end() is called. init() has to
 * come first, because it stores the owner and prepares centerText.
 */
#include "Kelvo/battle/hud/DamageCounter.h"

#include <cmath>

#include "engine/ui/Rect.h"
#include "Kelvo/battle/hud/HUDText.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DamageCounter, DamageCounter::TextConfig, DamageCounter::GradeTextConfig, DamageCounter::AttrSpriteConfig)

namespace {
constexpr Colour white;
Text said(const Text& key) { return LocalStringMgr::getString("damagecounter", key); }
}  // namespace

// Leaves normalDamageConfig out, so normal damage keeps the default colour.
void DamageCounter::plain(Node& node) {
  auto& emitter = create("centerText", &node);
  emitter.add<Rect>();
  centerText = emitter.add<HUDText>();
  HUDText::plain(emitter);

  const Colour green{0.45f, 1, 0.4f}, red{1, 0.35f, 0.3f}, blue{0.5f, 0.8f, 1};
  BufUpColor = green;
  BufDownColor = StateAddColor = red;  // nearly all states with a name harm the unit
  StateRemoveColor = {0.75f, 0.78f, 0.82f};
  ShieldAllColor = ShieldPhysicalColor = ShieldMagicColor = blue;
  myDamageConfig = {red};
  criticalDamageConfig = {{1, 0.75f, 0.1f}};
  lowLevelDamageConfig = {{0.75f, 0.78f, 0.82f}};
  petDamageConfig = {{0.8f, 0.7f, 1}};
  healConfig = {green};
  enemyHealConfig = {{0.4f, 0.7f, 0.4f}};
}

// Takes the first limit above the damage, so the list must be sorted by ascending limit. With
// limits 100 and 1000, damage of 99 gets the first config and damage of exactly 100 the second.
const DamageCounter::GradeTextConfig* DamageCounter::getConfig(const List<GradeTextConfig>& configs, float dmg) {
  for (auto& config : configs)
    if (float(config.limit) > dmg) return &config;
  return configs.isEmpty() ? nullptr : &configs.last();
}

void DamageCounter::init(Combatant& owner) {
  // The sprites are shared by all entries and are filled by the first counter that gets here.
  // Later counters skip this block, so their own sprite lists have no effect.
  if (HUDTextEntry::attrSprites.isAbsent()) {
    HUDTextEntry::attrSprites = empty;
    for (auto& config : attrSpriteConfigs) HUDTextEntry::attrSprites.set(config.attr, config.sprite);
    HUDTextEntry::digitSprites = digitSprites;
    HUDTextEntry::digitSpritesCritical = digitSpritesCriticals;
  }
  _owner = owner;
  centerText->init();
  centerText->node().setActive(true);
}

void DamageCounter::onEnable() {
  if (centerText) centerText->node().setActive(true);
}

void DamageCounter::Clear() { centerText->Clear(); }

void DamageCounter::showDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo) {
  if (!_owner || !_owner->monster()) return;
  auto& monster = *_owner->monster();
  // Damage taken by a shield counts too: a hit of 0 with 30 on the shield still shows 30.
  if (dmgInfo.dmg + dmgInfo.shieldDmg > 0) {
    bool isFriend = WorldProxy::instance && WorldProxy::instance->isOnMySide(*_owner);
    return isFriend ? showFriendDamage(attacker, dmgInfo) : showEnemyDamage(attacker, dmgInfo);
  }
  // From here on there is no number to show. The order matters: a miss on an immortal unit reads
  // as a miss, not as invincible.
  auto& color = attacker && attacker->isUser() ? white : myColor;
  if (dmgInfo.miss) return addText("miss", color);
  if (monster.immortal || monster.checkState(MonsterStateType::Immune)) return addText("invincible", color);
  // A negative amount is not close to zero, so dmg = -3 without shield damage shows nothing at
  // all.
  if (std::abs(dmgInfo.dmg) < 1e-5f) addText("nodamage", color);
}

void DamageCounter::showFriendDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo) {
  // The word is added before the number. Its colours are the reverse of those in showDamage:
  // myColor for the user's own hit, white for others.
  if (dmgInfo.isCritical) addText("critical", attacker && attacker->isUser() ? myColor : white);
  addText(myDamageConfig, dmgInfo.attrType, dmgInfo.dmg + dmgInfo.shieldDmg, dmgInfo.isCritical);
}

void DamageCounter::showEnemyDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo) {
  if (dmgInfo.isCritical) addText("critical", attacker && attacker->isUser() ? myColor : white);
  // Compares dmg alone, without the part the shield took. A critical hit takes precedence over
  // this case, and this case over a missing attacker.
  bool all = _owner && _owner->monster() && dmgInfo.dmg >= _owner->monster()->getMaxHp();
  auto& config = dmgInfo.isCritical ? criticalDamageConfig
                 : all              ? lowLevelDamageConfig
                 : !attacker        ? petDamageConfig
                                    : normalDamageConfig;
  addText(config, dmgInfo.attrType, dmgInfo.dmg + dmgInfo.shieldDmg, dmgInfo.isCritical);
}

void DamageCounter::showHeal(int amt, bool isFriend) {
  if (amt != 0) addText(isFriend ? healConfig : enemyHealConfig, AttributeType::None, float(amt), false);
}

void DamageCounter::addText(const TextConfig& config, AttributeType attr, float num, bool isCritical) {
  if (!_owner) return;
  centerText->Add(_owner->getPos() + _owner->getAddPos(), attr, num, config.color, isCritical, 0);
  // The sound belongs to the number, so the word added beside it doesn't play it a second time.
  if (isCritical) SoundPlayer::play("critical");
}

void DamageCounter::addText(const Text& key, const Colour& color) { centerText->Add(said(key), 0, color); }
void DamageCounter::addTexts(const ColouredLines& lines) { centerText->Add(lines, 0); }

void DamageCounter::showBuf(MonsterAbilityType type, bool buf) {
  auto name = MonsterDescTool::BuildAbilityTypeName(type);
  AddTextToBuilding(LocalStringMgr::getFormat("damagecounter", buf ? "bufup" : "bufdown", {name}),
                    buf ? BufUpColor : BufDownColor);
}

// Adds no line for a state that has no table row or no name. Lines already gathered for its buffs
// are kept.
void DamageCounter::showState(MonsterStateType state, bool added) {
  if (!Data::row<MonsterStateTable>(state)) return;
  auto name = MonsterDescTool::BuildStateName(state, true);
  if (name.isEmpty()) return;
  AddTextToBuilding(LocalStringMgr::getFormat("damagecounter", added ? "stateadd" : "stateremove", {name}),
                    added ? StateAddColor : StateRemoveColor);
}

// Only the user's own unit gets a shield line, and shield types not listed here add none.
void DamageCounter::showShield(const Combatant& who, ShieldType shieldType) {
  if (!who.isUser()) return;
  switch (shieldType) {
    case ShieldType::All:
      return AddKeyToBuilding("shieldAll", ShieldAllColor);
    case ShieldType::Physical:
      return AddKeyToBuilding("shieldPhysic", ShieldPhysicalColor);
    case ShieldType::Magic:
      return AddKeyToBuilding("shieldMagic", ShieldMagicColor);
  }
}

void DamageCounter::AddKeyToBuilding(const Text& key, const Colour& color) { AddTextToBuilding(said(key), color); }

void DamageCounter::end() {
  // Emptying _building here is what starts the next group afresh, since begin() does nothing. An
  // empty group shows nothing.
  auto lines = std::exchange(_building, empty);
  if (!lines.isEmpty()) addTexts(lines);
}

}  // namespace Kelvo
