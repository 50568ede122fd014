#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class HeroPortraitWidget;
class HPBarWidget;
class LobbyNpc;
class MonsterAttributeIcon;

// A fixed panel about a unit.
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
  bool paused() const;  // also without a battle

  void onWake() override;

 protected:
  void take(Ref<Monster> monster, Ref<BattleSimulation> simul);
  void SetTargetInfo();
  void deselect();
  virtual void OnTargetInfoShow();
  static void plainPanel(TargetHud& hud, Node& panel);

 private:
  Ref<Monster> target_;
  Ref<BattleSimulation> simul_;
};

// Plate of the hero's target, a unit or an NPC. He loses it when it is too far away.
class MainTargetHud : public TargetHud {
 public:
  ENUM(MainTargetType, None, Monster, Npc);

  Live<Node> root, bottom;
  Live<Button> Btn_Close;
  Live<Node> objTargetInfo;
  Live<Label> tmp_remainTime;  // of somebody who stays only for a while
  FIELDS(base<TargetHud>(this), root, bottom, Btn_Close, objTargetInfo, tmp_remainTime)
  static void plain(Node& node);

  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul, bool inBossHud);  // none to hide it
  void Set(Live<LobbyNpc> npc);
  void follow(Ref<Monster> monster, Ref<BattleSimulation> simul);  // wherever the hero goes and whomever he fights
  void TargetClear();
  void OnClose();
  void CheckOnOffOtherChrWindow();
  bool isMonsterTarget() const { return curTargetType_ == MainTargetType::Monster; }

  void onWake() override;
  void onFrame() override;

 private:
  void OnTargetInfoShow() override;
  void showParts(bool shown);
  bool isOutOfSight(const Vector3& pos);

  MainTargetType curTargetType_{};
  Live<LobbyNpc> targetNpc_;
  float distanceCheckDelay_ = 0;  // seconds
  bool isBoss_ = false;           // the boss's own panel shows the rest
  bool follows_ = false;
};

// The boss of a dungeon.
class BossTargetHud : public TargetHud {
 public:
  Live<Label> tmp_Gauge;  // how many bars are left
  FIELDS(base<TargetHud>(this), tmp_Gauge)
  static void plain(Node& node);

  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul);  // none to hide it
  void onWake() override;
  void onFrame() override;

 private:
  int shownGauge_ = -1;
};

}  // namespace Kelvo
