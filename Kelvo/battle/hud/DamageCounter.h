#pragma once
#include "Kelvo/battle/hud/HUDTextEntry.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"

namespace KelvoBattleLib {
struct DamageInfo;
}

namespace Kelvo {

class ClientProxy;
class Combatant;
class HUDText;

// Shows texts above a unit: damage, healing, misses, and states that are added or removed.
class DamageCounter : public Component {
 public:
  static constexpr Colour myColor{248 / 255.f, 24 / 255.f, 13 / 255.f, 1};

  struct TextConfig {
    Colour color;
    FIELDS(color)
  };
  struct GradeTextConfig : TextConfig {
    int limit = 0;  // applies to damage below this value
    FIELDS(color, limit)
  };
  struct AttrSpriteConfig {
    AttributeType attr{};
    Asset<Sprite> sprite;
    FIELDS(attr, sprite)
  };
  // Returns the config for an amount of damage: the last one if it exceeds all limits, or null if the list is empty.
  static const GradeTextConfig* getConfig(const List<GradeTextConfig>& configs, float dmg);

  Colour BufUpColor, BufDownColor, StateAddColor, StateRemoveColor;
  Colour ShieldAllColor, ShieldPhysicalColor, ShieldMagicColor;
  Live<HUDText> centerText;
  TextConfig myDamageConfig;  // damage taken by the player's side
  TextConfig criticalDamageConfig, normalDamageConfig;
  TextConfig lowLevelDamageConfig;  // damage of at least the unit's maximum HP
  TextConfig petDamageConfig;       // damage without a visible attacker
  TextConfig healConfig, enemyHealConfig;
  List<AttrSpriteConfig> attrSpriteConfigs = empty;
  List<Asset<Sprite>> digitSprites = empty, digitSpritesCriticals = empty;
  FIELDS(BufUpColor, BufDownColor, StateAddColor, StateRemoveColor, ShieldAllColor, ShieldPhysicalColor,
         ShieldMagicColor, centerText, myDamageConfig, criticalDamageConfig, normalDamageConfig, lowLevelDamageConfig,
         petDamageConfig, healConfig, enemyHealConfig, attrSpriteConfigs, digitSprites, digitSpritesCriticals)
  void plain(Node& node);

  void init(Combatant& owner);
  void onEnable() override;
  void Clear();

  void showDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void showFriendDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void showEnemyDamage(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void showHeal(int amt, bool isFriend);

  // Shows several lines together. Call begin(), then the functions that add lines, then end().
  void begin() {}
  void showBuf(MonsterAbilityType type, bool buf);
  void showState(MonsterStateType state, bool added);
  void showShield(const Combatant& who, ShieldType shieldType);
  void AddTextToBuilding(Text txt, const Colour& color) { _building.add({std::move(txt), color}); }
  void AddKeyToBuilding(const Text& key, const Colour& color);
  void end();

  void addText(const TextConfig& config, AttributeType attr, float num, bool isCritical);
  void addText(const Text& key, const Colour& color);
  void addTexts(const ColouredLines& lines);

 private:
  ColouredLines _building = empty;
  Live<Combatant> _owner;
};

}  // namespace Kelvo
