/*
 * Plays a timed scene for a summoned monster and lets a click close the window only when it is
 * over. Set() loads the scene on first use, gives it the monster and starts a routine that
 * switches cameras and reveals the model. The routine's end callback shows the message and allows
 * the click.
 */
#include "Kelvo/screens/pets/SummonWindow.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/world/models/Character.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SummonEffect, SummonWindow)

using SceneHelper::setActive;

void SummonEffect::Set(const MonsterInfo& who) {
  if (model_) model_->destroy();
  model_ = Character::create(who, {.myChr = true, .parent = modelPlace});
}

void SummonEffect::Play(Callback<> onEnd) {
  onEnd_ = std::move(onEnd);
  // Stops a run still in progress, so two routines don't switch the same cameras.
  stop(playing_);
  playing_ = start(DoPlay());
}

Routine SummonEffect::DoPlay() {
  InfoBar::SetActive(false);
  if (model_) model_->StartSequence("idle", {.priority = 30});
  if (model_) setActive(model_->model, false);
  setActive(Camera2, false);
  for (auto& effect : effects) {
    // Switching off and on restarts an effect left active by an earlier run.
    setActive(effect, false);
    setActive(effect, true);
  }
  setActive(Camera1, true);
  co_await seconds(cam1duration);
  setActive(Camera1, false);
  setActive(Camera2, true);
  co_await seconds(summonduration);
  if (model_) setActive(model_->model, true);
  if (model_) model_->StartSequence(seq, {.priority = 30});
  co_await seconds(cam2duration);
  if (auto end = onEnd_) end();
}

void SummonEffect::onFrame() {
  if (model_) model_->update();
}

void SummonEffect::onDestroy() {
  if (model_) model_->destroy();
}

void SummonWindow::onWake() { GUIHelper::AddButtonHandler(bg, *this, &SummonWindow::OnClick); }

void SummonWindow::Set(const MonsterInfo& who) {
  if (!summonEff_ && AssetLoader::Instance)
    summonEff_ = AssetLoader::Instance->LoadUI<SummonEffect>(ResourcePath(resPath), nullptr, false);
  if (!summonEff_) return;
  playing_ = true;
  setActive(msg, false);
  setActive(summonEff_, true);
  summonEff_->Set(who);
  // The window may be gone when the scene ends, so the callback holds a Live reference and tests
  // it first.
  summonEff_->Play([self = Live(*this)] {
    if (!self) return;
    self->playing_ = false;
    setActive(self->msg, true);
  });
}

void SummonWindow::OnClick() {
  if (!playing_) Close();
}

void SummonWindow::Show(bool show) {
  // Hides the scene with the window; Set() shows it again.
  if (!show) setActive(summonEff_, false);
  WidgetWindow::Show(show);
}

}  // namespace Kelvo
