/*
 * Plays the story pages with voice and caption while they are still being loaded. The first
 * PlayStep starts Prepare, which puts the pages into loadedObjs_; DoPlayStep waits there for its
 * page, shows it and starts playTextScroll, which moves on by itself through OnRight. Stop ends
 * playback but keeps the pages, while clearStoryObject also destroys them.
 */
#include "Kelvo/login/StoryWindow.h"

#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoryWindow)

static constexpr float fadeTime = 0.5f;

void StoryWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Left, *this, &StoryWindow::OnLeft);
  GUIHelper::AddButtonHandler(Btn_Right, *this, &StoryWindow::OnRight);
}

void StoryWindow::OnLeft() {
  if (stepIdx_ > 0) PlayStep(stepIdx_ - 1);
}
void StoryWindow::OnRight() {
  if (stepIdx_ < datas_.size() - 1) PlayStep(stepIdx_ + 1);
}

// Loads the pages one after another, so that the first one can be shown early.
Routine StoryWindow::Prepare() {
  for (int idx = 0; idx < datas_.size(); ++idx) {
    while (!AssetBundleModule::Instance || !AssetBundleModule::Instance->GetBundleMgr()) co_await nextFrame();
    auto& path = datas_[idx]->templatePath;
    auto loading = AssetBundleModule::Instance->GetBundleMgr()->LoadAssetAsync(BundleName, path.path());
    while (loading && !loading->done()) co_await nextFrame();
    auto sample = AssetBundleModule::Instance->GetBundleMgr()->LoadAsset<Node>(BundleName, path.path());
    Live<Node> page;
    if (sample) {
      page = copy(*sample, &node());
      page->setActive(false);
    }
    // Stored even if the page is missing: DoPlayStep waits for the key, and would wait forever
    // without it.
    loadedObjs_[idx] = page;
  }
}

void StoryWindow::PlayStep(int stepIdx) {
  // True after the first call, so the pages are loaded once until clearStoryObject() resets the
  // flag.
  if (!std::exchange(preparing_, true)) preparation_ = start(Prepare());
  // While a step still waits for its page, further requests are dropped, not queued.
  if (waiting_ && !waiting_->done()) return;
  waiting_ = start(DoPlayStep(stepIdx));
}

Routine StoryWindow::DoPlayStep(int stepIdx) {
  while (!loadedObjs_.contains(stepIdx)) co_await realSeconds(0.1f);
  // Changed only once the page is there, so the buttons count from the page on screen. With three
  // pages and buttons enabled, page 0 offers only right, page 1 both and page 2 only left.
  stepIdx_ = stepIdx;
  SceneHelper::setActive(Btn_Left, showBtns_ && stepIdx > 0);
  SceneHelper::setActive(Btn_Right, showBtns_ && stepIdx < datas_.size() - 1);
  show(loadedObjs_[stepIdx]);
  stop(caption_);
  caption_ = start(playTextScroll(datas_[stepIdx]));
}

void StoryWindow::show(Live<Node> page) {
  SceneHelper::setActive(page_, false);
  SceneHelper::setActive(initImg, false);
  page_ = page;
  SceneHelper::setActive(page_, true);
}

void StoryWindow::fadeText(float to) {
  Live<Label> label = text;
  // Starts from the current alpha, so a fade can begin midway without a jump. From 1 to 0, t =
  // 0.25 gives 0.75.
  float from = label->colour.a;
  Tween([label, from, to](float t) { label->colour.a = from + (to - from) * t; }, fadeTime).boundTo(label->node());
}

// Shows the caption while the page is animated, and fades it in and out.
Routine StoryWindow::playTextScroll(Ptr<const LoginStoryData> data) {
  auto player = page_ ? page_->get<TimelinePlayer>() : nullptr;
  // A page without a timeline has no length to wait for, so it gets no voice or caption and stays
  // until the player moves on.
  if (!player) co_return;
  if (auto sounds = SoundPlayer::Instance) sounds->PlayNomalVoice(data->voicefile, false, data->voiceStartTime);
  player->realTime = true;
  player->holdsEnd = true;
  text->setText(data->msg.GetMsg(supportedLanguage(LocalData::CurNation())));
  text->colour = {1, 1, 1, 0};
  fadeText(1);
  co_await realSeconds(fadeTime);
  // The two fades are part of the page's length: 8 seconds are split into 0.5 + 7 + 0.5. For a
  // timeline under one second this wait is zero, and the fades alone take one second.
  co_await realSeconds(std::max(player->length() - 2 * fadeTime, 0.0f));
  fadeText(0);
  co_await realSeconds(fadeTime);
  // Does nothing on the last page, which then stays on screen.
  OnRight();
}

void StoryWindow::Stop() {
  stop(waiting_);
  stop(caption_);  // otherwise it would continue with the next page
  for (auto& [idx, page] : loadedObjs_) SceneHelper::setActive(page, false);
}

void StoryWindow::clearStoryObject() {
  // Stopped before the pages go, since these routines read and fill loadedObjs_.
  for (auto* running : {&preparation_, &waiting_, &caption_}) stop(*running);
  page_ = nullptr;
  for (auto& [idx, page] : std::exchange(loadedObjs_, {}))
    if (page) destroy(*page);
  preparing_ = false;
}

}  // namespace Kelvo
