/*
 * Starts the music and the window of the character scenes while they load, and animates the dots
 * of the connecting text.
 */
#include "Kelvo/login/LobbyScenes.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/login/CreateWindow.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

RECORDS(SelectScene, CreateScene, LoginSceneConnecting)

static void playMusic(const List<Text>& clips, bool random) {
  // Both scenes use this one name, so the second finds the track playing and doesn't restart it.
  // The clips of the scene that came first stay in use.
  static constexpr auto track = "SelectAndCreate";
  if (!Soundtrack::IsPlaying(track)) Soundtrack::PlaySoundTrack(track, clips, random);
}

Live<SelectScene> SelectScene::instance() { return find<SelectScene>(); }

void SelectScene::onBegin() { GUIHelper::setNativeSizeWithScale(imgBg, false); }

Routine SelectScene::onPreLoad(Callback<>) {
  InfoBar::SetActive(true);
  playMusic(bgmTrack, randomPlay);
  selectWnd = WindowManager::open<SelectWindow>(true);
  co_return;
}

Live<CreateScene> CreateScene::instance() { return find<CreateScene>(); }

Routine CreateScene::onPreLoad(Callback<>) {
  playMusic(bgmTrack, randomPlay);
  WindowManager::open<CreateWindow>(true);
  co_return;
}

static constexpr float dotTime = 0.5f;

void LoginSceneConnecting::onBegin() {
  targetString_ = LocalStringMgr::getString("LoginScene", "newid.connecting");
  checkTime_ = dotTime;
  dotCount_ = 0;
}

void LoginSceneConnecting::onFrame() {
  checkTime_ -= frameTime.delta;
  if (checkTime_ >= 0) return;
  // Runs through 1, 2, 3 and 0 dots.
  dotCount_ = (dotCount_ + 1) % 4;
  // Adding keeps the overshoot: at -0.1 the next change follows after 0.4 seconds, so the pace
  // doesn't depend on the frame rate.
  checkTime_ += dotTime;
  targetUI->setString(targetString_ + std::string(dotCount_, '.'));
}

}  // namespace Kelvo
