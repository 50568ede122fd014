#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class Character;

// The stage on which somebody appears: first it is seen alone, then from close by, and then he stands there.
class SummonEffect : public Component {
 public:
  Live<Node> Camera1, Camera2, modelPlace;
  List<Live<Node>> effects = empty;  // begin anew each time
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

// Shows it over the whole screen. A tap closes it, but not before its end.
class SummonWindow : public WidgetWindow {
 public:
  Text resPath = "effect/summonEff";
  Live<Node> msg;  // seen at the end
  Live<Node> bg;   // takes the tap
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
