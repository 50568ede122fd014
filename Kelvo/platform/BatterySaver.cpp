/*
 * Switches from the game to a dim power-saving screen after a time without touches, and back.
 * onFrame either measures the idle time or, in the power-saving mode, handles the star first and
 * then the darkening. EnterSaveMode and leave() are counterparts that change the frame rate, the
 * overlay and the game's cameras together, and whatever ends the mode goes through leave(). The
 * star's track and the shade belong to BatterySaveModeOnUI, which gets only rates.
 */
#include "Kelvo/platform/BatterySaver.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/platform/Device.h"
#include "engine/platform/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/platform/BatterySaveModeOnUI.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

static constexpr int idleSeconds = 300;
static constexpr int savingFrameRate = 15;
static constexpr float brightSeconds = 10;

Routine BatterySaver::Init() {
  controlUI_ = AssetLoader::Instance->LoadUI<BatterySaveModeOnUI>(ResourcePath("Ui/Templates/BatterySaveModeOnUI"),
                                                                  node(), false);
  if (controlUI_) controlUI_->setShow(false);
  lastTouchedSec_ = TimeUtil::GetCurrentUSec();
  Engine::get().onPause.add(*this, [](BatterySaver& self, bool paused) {
    // Time spent in the background would otherwise count as idle, and the mode could start right
    // after the return.
    if (!paused) self.resetBatterSaver();
  });
  co_return;
}

void BatterySaver::Release() {
  if (controlUI_) destroy(controlUI_->node());
}

void BatterySaver::OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) {
  fieldData_ = nextField;
  // Going from one battle to another keeps the mode, while any other scene ends it. Without a next
  // field, onFrame can't start it again.
  if (next != SceneType::Battle) resetBatterSaver();
}

void BatterySaver::setOptionEnabled(int option) {
  option_ = option;
  leave();
}

void BatterySaver::resetBatterSaver() {
  leave();
  lastTouchedSec_ = TimeUtil::GetCurrentUSec();
}

// Shows or hides the battle and the main screen. The latter may have no camera of its own.
static void showGame(bool on) {
  if (auto camera = BattleCamera::instance) camera->cameraEnable(on);
  auto ui = MainUI::instance;
  if (ui && ui->uiCamera)
    ui->uiCamera->setEnabled(on);
  else if (ui && ui->mainCanvas)
    ui->mainCanvas->setEnabled(on);
}

void BatterySaver::EnterSaveMode() {
  if (!controlUI_) return;  // without the star, the player couldn't return to the game
  // Neither the option nor the field is checked here, so a direct call works even if the automatic
  // start is disabled.
  saveMode_ = true;
  dragging_ = false;
  application().frameRate = savingFrameRate;
  controlUI_->setShow(true);
  setBright();
  showGame(false);
}

void BatterySaver::leave() {
  // Makes repeated calls harmless. The mode can only be on if EnterSaveMode found controlUI_, so
  // the code for the running mode uses it without a check.
  if (!std::exchange(saveMode_, false)) return;
  showGame(true);
  SoundPlayer::play("awake");
  OptionManager::options().refreshRate.Apply();
  controlUI_->setShow(false);
  // The last touch may be over 300 seconds old, and the next frame would enter the mode again.
  lastTouchedSec_ = TimeUtil::GetCurrentUSec();
}

void BatterySaver::onFrame() {
  if (saveMode_) {
    BackButtonHandler::setBackButtonPressed(false);  // the player can't see what the back key would close
    drag();
    // drag() may just have left the mode, so it is tested again. The brightness doesn't fall
    // during a drag.
    if (saveMode_ && !dragging_) darken();
  } else if (option_ == 0 || !fieldData_) {
    return;
  } else if (input().pointer().held) {
    lastTouchedSec_ = TimeUtil::GetCurrentUSec();
  } else if (TimeUtil::GetElapsedUSec(lastTouchedSec_) > idleSeconds) {
    EnterSaveMode();
  }
}

// Dragging the star along its whole track returns to the game, which is rendered again from the first touch on.
void BatterySaver::drag() {
  auto& finger = input().pointer();
  // A touch anywhere on the screen starts the drag, and only its horizontal way from there counts.
  if (finger.wentDown && !dragging_) {
    dragging_ = true;
    startPos_ = finger.pos;
    showGame(true);
    setBright();
  } else if (dragging_ && finger.held) {
    float track = controlUI_->getStarMoveDistance();
    // On a track of 400 pixels, 100 to the right give 0.25. Moves to the left give 0, and so does
    // a track without length, which avoids a division by zero.
    float rate = track > 0 ? std::max(finger.pos.x - startPos_.x, 0.f) / track : 0;
    controlUI_->setStarRate(rate);
    if (rate >= 1) leave();
  } else if (dragging_) {
    // Released too early: the star goes back and the game is hidden again. The 10 bright seconds
    // start to run only now.
    dragging_ = false;
    controlUI_->setStarRate(0);
    showGame(false);
  }
}

void BatterySaver::setBright() {
  brightRate_ = 1;
  brightCheckTime_ = brightSeconds;
  controlUI_->setBrightRate(1);
}

void BatterySaver::darken() {
  brightCheckTime_ -= frameTime.unscaledDelta;
  if (brightCheckTime_ >= 0) return;
  constexpr float perSecond = 0.5f;
  // From 1, the lower limit of 0.2 is reached after 1.6 seconds, or complete darkness after 2 with
  // option 2.
  brightRate_ = std::max(brightRate_ - perSecond * frameTime.unscaledDelta, option_ == 2 ? 0 : 0.2f);
  controlUI_->setBrightRate(brightRate_);
}

}  // namespace Kelvo
