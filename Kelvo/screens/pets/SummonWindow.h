#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class Character;

// The animated stage on which a summoned unit appears. The first camera shows the stage, the second one shows it from
// close up, and then the unit appears.
class SummonEffect : public Component {
 public:
  Live<Node> Camera1, Camera2, modelPlace;
  List<Live<Node>> effects = empty;  // restarted each time
  float cam1duration = 5.75f, cam2duration = 2, summonduration = 1;
  Text seq = "basicseq1";
  FIELDS(Camera1, Camera2, modelPlace, effects, cam1duration, cam2duration, summonduration, seq)

  void Set(const MonsterInfo& who);
  void Play(Callback<> onEnd);

  void onFrame() override;
  void onDestroy() override;

 private:
  Routine DoPlay();
  Ref<Character> model_;
  Callback<> onEnd_;
  Handle playing_;
};

// Shows the SummonEffect on the whole screen. A tap closes it, but only after the animation.
class SummonWindow : public WidgetWindow {
 public:
  Text resPath = "effect/summonEff";
  Live<Node> msg;  // shown at the end
  Live<Node> bg;   // receives the tap
  FIELDS(base<WidgetWindow>(this), resPath, msg, bg)

  void Set(const MonsterInfo& who);
  void OnClick();
  void Show(bool show) override;
  void onWake() override;

 private:
  Live<SummonEffect> summonEff_;
  bool playing_ = false;
};

}  // namespace Kelvo
