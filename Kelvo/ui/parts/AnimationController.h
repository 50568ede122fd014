#pragma once
#include "engine/play/AnimationPlayer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays a clip whenever it is switched on, and an idle one after it.
class AnimationController : public Component {
 public:
  Live<AnimationPlayer> ani;  // the nearest one above when there is none
  Text clip = "";
  Wrap wrapMode{};
  float fadeTime = 0.1f;
  Text idleclip = "Stand_1";
  float idleFadeTime = 0.1f;
  FIELDS(ani, clip, wrapMode, fadeTime, idleclip, idleFadeTime)

  void onEnable() override;
  void onDisable() override;
};

// Lets a figure that stands about do one of three things now and then.
class AnimationObjectLoop : public Component {
 public:
  Live<Node> objA;
  float timeCheck = 0;                                   // seconds to the next choice
  float RunRate_2 = 30, RunRate_3 = 20;                  // of a hundred choices; the others are for the first
  float RandomInterval_Min = 3, RandomInterval_Max = 6;  // seconds between them
  FIELDS(objA, timeCheck, RunRate_2, RunRate_3, RandomInterval_Min, RandomInterval_Max)

  int choose(float draw) const;  // by a number from 0 to 100
  void playAnimation(int p);     // 1 to 3
  void onBegin() override { playAnimation(1); }
  void onFrame() override;
};

}  // namespace Kelvo
