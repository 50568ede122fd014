#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/devtools/TestClick.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class Joystick;
}

namespace Kelvo {

class AutoFeedingWidget;
class ChaoMarkWidget;
class CombatantStateHudWidget;
class ExpGainWidget;
class HarvestWidget;
class HeroPortraitWidget;
class HeroSkillBtn;
class HPBarWidget;
class PickedPlayerHUD;
class ShortcutItemWidget;
class TabMenu;
struct AutoFeedSetting;

// The hero's panel: joystick, skill buttons, gauges and switches. It doesn't change the battle itself, but calls
// HeroController. Any of its parts may be missing.
//
// The callback of a switch runs before the switch changes. The switch then follows the actual state of the hero.
class HeroControlWidget : public Component {
 public:
  Live<Node> clickEffect;  // template of the mark at the position that the player tapped
  Live<HPBarWidget> hpGauge;
  Live<Slider> mpGauge;
  Live<Label> tmp_mp;
  Live<Slider> expGauge;
  Live<Label> tmp_exp;
  Live<ExpGainWidget> expGain;
  Live<TabMenu> vehicle, autoBattle, autoCollect, tabPK, skillPresetChange;
  Live<Node> vehicleDisabled;  // replaces the switch in fields where riding isn't possible
  Live<Node> peaceMode, skillPresetChangeDisabled, levelBg;
  Live<Label> tmp_level;
  Live<HeroPortraitWidget> portrait;
  Live<ChaoMarkWidget> chao;
  List<Live<HeroSkillBtn>> heroSkillBtns = empty;
  Live<Joystick> joystick;
  Live<HarvestWidget> harvest;
  Live<CombatantStateHudWidget> stateHud;
  Live<PickedPlayerHUD> pickHUD;
  Live<ShortcutItemWidget> shortcutItemWidget;
  Live<AutoFeedingWidget> autoFeed;
  FIELDS(clickEffect, hpGauge, mpGauge, tmp_mp, expGauge, tmp_exp, expGain, vehicle, autoBattle, autoCollect, tabPK,
         skillPresetChange, vehicleDisabled, peaceMode, skillPresetChangeDisabled, levelBg, tmp_level, portrait, chao,
         heroSkillBtns, joystick, harvest, stateHud, pickHUD, shortcutItemWidget, autoFeed)
  void plain(Node& node);

  void init(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
            Ref<HeroController> heroController);
  Live<Node> makeClickEffect();  // null without the template
  void clear();
  const Ref<SkillUseHandler>& getUseHandler() const { return useHandler_; }
  const Ref<HeroController>& getHeroController() const { return heroController_; }
  uint64_t getMonsterUid() const;
  Ptr<const FieldData> fieldData() const;

  void setInfo(const Ref<TeamInfo>& teamInfo);
  void refresh();
  void refreshSkillBtns();
  void updateExp();
  void addExp(int64_t exp);
  void addPoint(RewardType type, int64_t amount);

  // --- movement and targets

  Vector3 getPadDir();  // in world space; zero if the hero isn't steered
  void moveTo(const Text& fieldId, const Vector3& worldPos, float dist);
  void stopMove();
  void moveToNpc(Live<ClientProxy> proxy);
  void OnOperateByWorldevent(Live<ClientProxy> proxy);
  void onHeroTakeDamage(Monster* attacker);
  void onHeroDied();
  void onMoveStarted();
  void onBattleEnd();

  // --- actions

  bool useSkill(HeroSkillBtn& btn, const SkillTargetInfo& targetInfo);
  void onSkillExecuted(Skill& skill, const SkillTarget& target);
  void onSkillCanceled(Skill& skill);

  void rideVehicle(bool ride);
  void ApplyAutoBattle(bool on);
  void ApplyAutoCollect(bool on);
  // This and the next are called when a battle begins, so that the player selects the areas again. After a lost
  // connection, init() restores those of the automatic battle, since the player may not be there to select them.
  void resetAutoBattle();
  void resetAutoCollect();
  void applyAutoFeed(const Ref<AutoFeedSetting>& setting);
  bool IsSkillPresetChangeCoolTimeEnd() const;
  bool DisableSkillPresetChange() const;

  struct Harvest {
    float time = 0;
    Entity* target = nullptr;
    int questId = 0, taskId = 0;
  };
  void showHarvest(const Harvest& harvest);
  void hideHarvest(bool finished, bool success);
  void setHarvestReward(Ref<RewardInfo> reward);
  void FinishedQuest();
  void recallPet();

  void onWake() override;
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  bool isAtPeace() const;
  void detachController();

  void toggleVehicle(TabMenu& tab);
  void toggleChangeSkillPreset(TabMenu& tab);
  void onSkillPresetChanged();
  void OnPKMode(TabMenu& tab);
  void confirmAutoBattle(TabMenu& tab);
  void toggleAutoBattle();
  void resumeAutoBattle();
  void confirmAutoCollect(TabMenu& tab);
  void filterAutoCollect(HeroController::Points selecteds);
  void OnAutoActionStateChanged(HeroController::AutoActionType action);
  void OnVehicleChanged(Monster& monster, const Text& vehicleId);
  void OnBgClick();
  void onPortrait();

  void updateDeadWindow();
  void updateHpMp();
  void updateSwitches();
  void updatePet(float deltaTime);
  void UpdateAutoFeed();

  Ref<Monster> monster_;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> useHandler_;
  Ref<HeroController> heroController_;
  // What the player has selected for the automatic battle, until it is switched off or the hero enters another field.
  struct {
    Text fieldId;
    HeroController::Points areas;
    Ref<AutoFeedSetting> feeding;
  } selectedBattle_;
  TestClick click_{3, 1};
  float mp_ = 0, maxMp_ = -1;       // values currently displayed
  float petLosingElapsedTime_ = 0;  // seconds since the selected pet has been missing
  float deadTime_ = 0;              // seconds since the hero has died
  uint32_t skillPresetChangeCooltimeEndTime_ = 0;
};

}  // namespace Kelvo
