#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class HeroPortraitWidget;
class HPBarWidget;
class LobbyNpc;
class MonsterAttributeIcon;

// Base of panels that show a unit.
class TargetHud : public Component {
 public:
  Live<HeroPortraitWidget> portrait;
  Live<Label> tmp_name;
  Live<HPBarWidget> hpGauge;
  Live<Button> Btn_TargetInfoShow;
  Live<Label> tmp_level;
  Live<MonsterAttributeIcon> monsterAttributeIcon;
  FIELDS(portrait, tmp_name, hpGauge, Btn_TargetInfoShow, tmp_level, monsterAttributeIcon)

  const Ref<Monster>& target() const { return target_; }
  bool paused() const;  // also true without a battle

  void onWake() override;

 protected:
  void take(Ref<Monster> monster, Ref<BattleSimulation> simul);
  void SetTargetInfo();
  virtual void writeName();  // also called when the language changes
  void deselect();
  virtual void OnTargetInfoShow();
  static void plainPanel(TargetHud& hud, Node& panel);

 private:
  Ref<Monster> target_;
  Ref<BattleSimulation> simul_;
};

// Panel of the hero's target, a unit or an NPC. The target is cleared when it is too far away.
class MainTargetHud : public TargetHud {
 public:
  ENUM(MainTargetType, None, Monster, Npc);

  Live<Node> root, bottom;
  Live<Button> Btn_Close;
  Live<Node> objTargetInfo;
  Live<Label> tmp_remainTime;  // remaining time of a temporary unit
  FIELDS(base<TargetHud>(this), root, bottom, Btn_Close, objTargetInfo, tmp_remainTime)
  void plain(Node& node);

  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul, bool inBossHud);  // null hides the panel
  void Set(Live<LobbyNpc> npc);
  // Shows this unit regardless of the hero's position and target.
  void follow(Ref<Monster> monster, Ref<BattleSimulation> simul);
  void TargetClear();
  void OnClose();
  void CheckOnOffOtherChrWindow();
  bool isMonsterTarget() const { return curTargetType_ == MainTargetType::Monster; }

  void onWake() override;
  void onFrame() override;

 private:
  void OnTargetInfoShow() override;
  void writeName() override;
  void showParts(bool shown);
  bool isOutOfSight(const Vector3& pos);

  MainTargetType curTargetType_{};
  Live<LobbyNpc> targetNpc_;
  float distanceCheckDelay_ = 0;  // seconds
  bool isBoss_ = false;           // BossTargetHud shows the remaining information
  bool follows_ = false;
};

// Panel of a dungeon boss.
class BossTargetHud : public TargetHud {
 public:
  Live<Label> tmp_Gauge;  // number of remaining bars
  FIELDS(base<TargetHud>(this), tmp_Gauge)
  void plain(Node& node);

  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul);  // null hides the panel
  void onWake() override;
  void onFrame() override;

 private:
  int shownGauge_ = -1;
};

}  // namespace Kelvo
