#include "Kelvo/login/PatchWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Threads.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LoginMessageWindow.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/StoryWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(PatchWindow)

using SceneHelper::setActive;

static constexpr auto timing = "PatchWindow";

void PatchWindow::onWake() {
  GUIHelper::AddButtonHandler(btnClose, *this, &PatchWindow::OnClose);
  GUIHelper::AddButtonHandler(btnGotoLogin, *this, &PatchWindow::OnGotoLogin);
  GUIHelper::AddButtonHandler(Btn_PatchConfirm, *this, &PatchWindow::OnPatchConfirm);
  GUIHelper::AddButtonHandler(btnMiniGame, *this, [](PatchWindow& self) {
    if (self.miniGame) self.miniGame->Show(true);
    if (self.storyWindow) self.storyWindow->Stop();
  });
  setActive(storyWindow, false);
  for (auto& hidden : {storyLoading, btnGotoLogin, patchConfirmWnd}) setActive(hidden, false);
  setActive(btnClose, false);
  setActive(btnMiniGame, false);
  setActive(objDownInfo, true);
  if (tmp_speed) tmp_speed->setText("");
  showProgress(0);
}

void PatchWindow::onBegin() {
  if (imgBg && imgBg->sprite()) imgBg->setNativeSize();
}
void PatchWindow::onEnable() { setActive(patchGauge, true); }
void PatchWindow::onDisable() { setActive(patchGauge, false); }

// --- the patch

void PatchWindow::StartPatch(bool testShowStory) {
  setActive(storyLoading, false);
  setActive(btnClose, false);
  if (testShowStory && storyWindow) storyWindow->ShowBtns();
  Logger::log("PatchWindow.Refresh()");
  StepTime::start(timing);
  StepTime::check(timing, "refresh");
  if (Inited) ModuleManager::ReleaseModule<DataModule>();
  int64_t size = AssetBundleModule::Instance->CalcDownloadSize();
  if (size == 0 && !testShowStory) {
    setActive(miniGame, false);
    start(patch(false));
    return;
  }
  tmp_patchSize->setText(SizeSuffix(size, 2));
  showMiniGame(false);
  setActive(objDownInfo, false);
  setActive(patchConfirmWnd, true);
}

void PatchWindow::showMiniGame(bool withExits) {
  if (!miniGame) return;
  if (!withExits) miniGame->Show(true);
  setActive(miniGame->btnExit, withExits);
  setActive(miniGame->btnMoviePlay, withExits);
}

void PatchWindow::OnPatchConfirm() {
  setActive(btnMiniGame, bool(miniGame));
  setActive(patchConfirmWnd, false);
  showMiniGame(true);
  setActive(objDownInfo, true);
  start(patch(true));
}

void PatchWindow::OnPatchClose() { AppHelper::Quit(); }

Routine PatchWindow::patch(bool download) {
  autoClose_ = !download;  // after a download, the player continues by a button
  if (download) {
    setActive(storyLoading, true);
    co_await AssetBundleModule::Instance->DownloadStoryBundle();
    setActive(storyLoading, false);
    auto story = LocalData::GetTable<LoginStoryTable>();
    if (storyWindow && story) {
      setActive(storyWindow, true);
      List<Ptr<const LoginStoryData>> pages = empty;
      for (auto [id, row] : story->GetAll()) pages.add(row.get());
      storyWindow->Init(pages);
    }
  }
  co_await AssetBundleModule::Instance->DownloadAssetBundles();
  if (auto modules = ModuleManager::AddDefaultModules()) co_await modules;
  if (ModuleManager::HasError()) {
    auto scene = LoginScene::instance();
    // Waits until the player has read the error.
    while (scene && scene->messageWnd->node().active()) co_await nextFrame();
    SceneLoader::instance().Load(SceneType::LoginScene);
    co_return;
  }
  StepTime::check(timing, "step ends");
  Inited = true;
  showProgress(1);
  setActive(objDownInfo, false);
  setActive(btnGotoLogin, !autoClose_);
  setActive(btnClose, !autoClose_);
  if (autoClose_)  // in the same frame as the login window opens, since the title is in both
    postToMain([self = Live(*this)] {
      if (self) self->node().setActive(false);
    });
  else
    setActive(status, false);
  if (miniGame) miniGame->DownloadComplete();
}

void PatchWindow::playStory() {
  if (storyWindow && storyWindow->node().active()) storyWindow->PlayStep(0);
}

void PatchWindow::OnClose() {
  if (storyWindow) storyWindow->clearStoryObject();
  if (SoundPlayer::Instance) SoundPlayer::Instance->StopVoiceAll();
  node().setActive(false);
  setActive(btnGotoLogin, false);
  if (AssetBundleModule::Instance) AssetBundleModule::Instance->UnloadAssetBundle("story");
}

void PatchWindow::OnGotoLogin() {
  if (miniGame && miniGame->node().active()) miniGame->Show(false);
  if (auto scene = LoginScene::instance()) scene->resetPlayBgmTrack();
  OnClose();
}

void PatchWindow::setError(const Text& text) {
  tmp_msg->setText(text);
  GUIHelper::SetInteractable(btnClose, true);
}

void PatchWindow::hideSpeed() { setActive(tmp_speed, false); }

// --- events of modules

void PatchWindow::OnPreload(ModuleBase& module) {
  // Shows a localized name instead of the name of the class.
  constexpr auto category = "modulenames";
  Text name(module.Name());
  tmp_msg->setText(LocalStringMgr::getString(category, LocalStringMgr::hasString(category, name) ? name : "any", true));
  setActive(progress, true);
  setActive(aniHandle, true);
}

void PatchWindow::OnLoadStep(ModuleBase& module, const Text& step, float weight, float curRate, float speed) {
  if (tmp_speed && speed > 0) tmp_speed->setText(SizeSuffix(int64_t(speed), 1) + "/s");
  GUIHelper::setValue(progress2, curRate);
  setActive(progress2, curRate < 1);
  if (step.isAbsent()) return;
  tmp_msg->setText(step);
  if (dynamic_cast<AssetBundleModule*>(&module)) addProcessed(int64_t(weight));
}

void PatchWindow::OnPostload(ModuleBase& module) {
  if (auto* check = dynamic_cast<VersionCheckModule*>(&module)) {
    auto assets = check->assets();
    beginPhase(assets.isAbsent() ? 1 : assets.size());
  } else if (auto* archives = dynamic_cast<AssetBundleModule*>(&module)) {
    beginPhase(archives->CalcDownloadSize());
  } else {
    addProcessed(1);
    setActive(aniHandle, false);
  }
}

void PatchWindow::OnLog(const Text& line) { tmp_msg->setText(line); }

void PatchWindow::beginPhase(int64_t weight) {
  totalWeight_ = std::max<int64_t>(weight, 1);
  processed_ = 0;
  showProgress(0);
}

void PatchWindow::addProcessed(int64_t weight) {
  processed_ += weight;
  showProgress(std::clamp(float(processed_) / float(totalWeight_), 0.0f, 1.0f));
}

void PatchWindow::showProgress(float rate) {
  if (!progress) return;
  progress->setValue(rate);
  if (tmp_progressRate) {
    setActive(tmp_progressRate, rate > 0);
    tmp_progressRate->setText(format("{0:D}%", int(rate * 100)));
  }
  if (!aniHandle) return;
  constexpr float margin = 13.5f;
  float width = Rect::of(progress->node()).size().x - aniHandle->size().x;
  float x = std::clamp(width * (rate - 0.5f), margin - width / 2, std::max(width / 2 - margin, margin - width / 2));
  aniHandle->setAnchoredPos({x, aniHandle->anchoredPos().y});
}

// Uses the next unit from 1000 on, so that there are at most three digits before the point. Each unit is 1024 times the
// previous one.
Text PatchWindow::SizeSuffix(int64_t value, int decimalPlaces) {
  static constexpr const char* suffixes[] = {"bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"};
  if (value < 0) return "-" + SizeSuffix(-value, 1);
  double size = double(value), places = std::pow(10, decimalPlaces);
  int step = 0;
  for (; std::round(size * places) / places >= 1000; ++step) size /= 1024;
  return format("{0:N" + std::to_string(decimalPlaces) + "} {1}", size, suffixes[step]);
}

}  // namespace Kelvo
