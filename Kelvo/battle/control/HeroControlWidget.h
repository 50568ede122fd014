#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/battle/control/HeroController.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
class Entity;
class Skill;
struct RewardInfo;
struct TeamInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class HeroSkillBtn;

// Stick, skill buttons, gauges and switches: what the player's thumbs touch.
class HeroControlWidget : public Component {
 public:
  void init(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
            Ref<HeroController> heroController);
  Live<Node> makeClickEffect();  // where the player sent the hero; none without a template
  void clear();
  const Ref<SkillUseHandler>& getUseHandler() const { return useHandler_; }
  const Ref<HeroController>& getHeroController() const { return heroController_; }

  void setInfo(const Ref<TeamInfo>& teamInfo);
  void refresh();
  void refreshSkillBtns();
  void updateExp();
  void addExp(int64_t exp);
  void addPoint(RewardType type, int64_t amount);

  void moveTo(const Text& fieldId, const Vector3& worldPos, float dist);
  void stopMove();
  void moveToNpc(Live<ClientProxy> proxy);
  void OnOperateByWorldevent(Live<ClientProxy> proxy);
  void onHeroTakeDamage(Monster* attacker);
  void onHeroDied();
  void onMoveStarted();
  void onBattleEnd();

  bool useSkill(HeroSkillBtn& btn, const SkillTargetInfo& targetInfo);
  void onSkillExecuted(Skill& skill, const SkillTarget& target);
  void onSkillCanceled(Skill& skill);

  void rideVehicle(bool ride);
  void ApplyAutoBattle(bool on);
  void ApplyAutoCollect(bool on);
  void resetAutoBattle();
  void resetAutoCollect();

  struct Harvest {
    float time = 0;
    Entity* target = nullptr;
    int questId = 0, taskId = 0;
  };
  void showHarvest(const Harvest& harvest);
  void hideHarvest(bool finished, bool success);
  void setHarvestReward(Ref<RewardInfo> reward);
  void recallPet();

 private:
  Ref<SkillUseHandler> useHandler_;
  Ref<HeroController> heroController_;
};

}  // namespace Kelvo
