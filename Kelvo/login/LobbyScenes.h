/*
 * Declares the two character scenes, which load their music and window in onPreLoad() and report
 * themselves loaded in onPostLoad(), and the animated text for connecting.
 */
#pragma once
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

namespace Kelvo {

class LabelLocalFormat;
class SelectWindow;

// Scene for selecting a character. Its music continues in the CreateScene.
class SelectScene : public UnifiedSceneBase {
 public:
  List<Text> bgmTrack = empty;
  bool randomPlay = false;
  Live<Image> imgBg;
  FIELDS(bgmTrack, randomPlay, imgBg)
  Live<SelectWindow> selectWnd;

  static Live<SelectScene> instance();
  SceneType sceneType() const override { return SceneType::SelectScene; }
  bool autoTeamSelect() const override { return false; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override { setSceneLoaded(); }
  void onBegin() override;
};

// Its own bgmTrack is used only if the shared track isn't playing yet, for example when no
// SelectScene came before.
class CreateScene : public UnifiedSceneBase {
 public:
  List<Text> bgmTrack = empty;
  bool randomPlay = false;
  FIELDS(bgmTrack, randomPlay)

  static Live<CreateScene> instance();
  SceneType sceneType() const override { return SceneType::CreateScene; }
  bool autoTeamSelect() const override { return false; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override { setSceneLoaded(); }
};

// Shows "Connecting" with a changing number of dots.
class LoginSceneConnecting : public Component {
 public:
  Live<LabelLocalFormat> targetUI;
  FIELDS(targetUI)
  void onBegin() override;
  void onFrame() override;

 private:
  // The text without dots, looked up once in onBegin().
  Text targetString_;
  // Seconds until the next change of the dots.
  float checkTime_ = 0;
  // From 0 to 3.
  int dotCount_ = 0;
};

}  // namespace Kelvo
