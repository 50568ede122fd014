#pragma once
#include "engine/play/AnimationPlayer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays a clip whenever its node is activated, followed by an idle clip.
class AnimationController : public Component {
 public:
  Live<AnimationPlayer> ani;  // defaults to the nearest one above
  Text clip = "";
  Wrap wrapMode{};
  float fadeTime = 0.1f;
  Text idleclip = "Stand_1";
  float idleFadeTime = 0.1f;
  FIELDS(ani, clip, wrapMode, fadeTime, idleclip, idleFadeTime)

  void onEnable() override;
  void onDisable() override;
};

// Makes an idle figure play one of three clips at random intervals.
class AnimationObjectLoop : public Component {
 public:
  Live<Node> objA;
  float timeCheck = 0;                                   // seconds until the next choice
  float RunRate_2 = 30, RunRate_3 = 20;                  // chances of the second and third clip in percent
  float RandomInterval_Min = 3, RandomInterval_Max = 6;  // seconds between two choices
  FIELDS(objA, timeCheck, RunRate_2, RunRate_3, RandomInterval_Min, RandomInterval_Max)

  int choose(float draw) const;  // returns 1 to 3 for a random number from 0 to 100
  void playAnimation(int p);     // p is 1 to 3
  void onBegin() override { playAnimation(1); }
  void onFrame() override;
};

}  // namespace Kelvo
