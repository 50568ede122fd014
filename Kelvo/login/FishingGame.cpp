/*
 * Runs fishing rounds until the player leaves. CoStartGame() waits for a bite and shows the gauge,
 * a press of objGameActionTrigger ends that routine and judges the cursor, and OpenResult() pays
 * out before CoEndWait() starts the next round. turn_ holds the handle of CoStartGame(), so that
 * ResetGame() and the press can stop it.
 */
#include "Kelvo/login/FishingGame.h"

#include <algorithm>

#include "engine/play/AnimationPlayer.h"
#include "engine/play/Sound.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace Kelvo {

RECORDS(FishingGame, FishingGame::FishData)

using SceneHelper::setActive;

void FishingGame::Init() {
  // Show() calls this each time, but the handlers must be added only once.
  if (std::exchange(isInit_, true)) return;
  GUIHelper::AddButtonHandler(btnMoviePlay, *this, [](FishingGame& self) { self.leave(true); });
  GUIHelper::AddButtonHandler(btnExit, *this, [](FishingGame& self) { self.leave(false); });
  GUIHelper::AddButtonHandler(btnDownloadComplete, *this, [](FishingGame& self) { self.leave(false); });
  GUIHelper::AddButtonHandler(objGameActionTrigger, *this, &FishingGame::OnClickGameAction, "");
  GUIHelper::AddButtonHandler(btnFullPopup, *this, [](FishingGame& self) {
    SceneHelper::setActive(self.btnFullPopup, false);
    self.turn_ = self.start(self.CoStartGame(5));
  });
  // DownloadComplete() may have been called before the first Show().
  setActive(objDownloadComplete, isDownloadComplete_);
  // Reached only at the first Show(), so closing and reopening the game keeps the gold.
  accumgold = 0;
}

void FishingGame::Show(bool active) {
  Init();
  auto scene = LoginScene::instance();
  bool hasMusic = audioSource_bgm && audioSource_bgm->clip;
  if (scene && hasMusic) scene->setBgmOn(!active);  // otherwise the music of the login scene continues
  node().setActive(active);
  if (active) {
    ResetGame();
    SceneHelper::setActive(btnFullPopup, true);
    if (hasMusic) {
      audioSource_bgm->loop = true;
      audioSource_bgm->play();
    }
  }
  if (scene) scene->RefreshBgm();
}

void FishingGame::ResetGame() {
  stop(std::exchange(turn_, {}));
  animate("wait", -1, false);
  // objDownloadComplete isn't in this list, since the notice must outlast the round.
  for (auto& hidden : {gaugeBar, objBalloonText, objGameActionTrigger, objFail, objCool, objRewardItem, objJudgmentPos})
    setActive(hidden, false);
  showGold();
}

// Scales the picture to fill the screen, and the angler with it.
void FishingGame::BgSetting() {
  if (!bg || !bg->sprite()) return;
  auto screen = Rect::of(node()).size();
  auto& picture = bg->sprite()->shape();
  bool wide = screen.x - picture.width > screen.y - picture.height;
  float scale = wide ? screen.x / picture.width : screen.y / picture.height;
  bg->rect().setSize({picture.width * scale, picture.height * scale});
  if (animNPC) animNPC->node().setScale(Vector3{scale, scale, scale});
}

void FishingGame::showGold() {
  auto text = format("{0} / {1}", accumgold, maxGold);
  for (auto& label : {tmp_gold, tmp_fullPopupGold})
    if (label) label->setText(text);
}

void FishingGame::animate(const char* state, int sound, bool loop) {
  if (animNPC) animNPC->play(state);
  // An index without a clip, such as the -1 of "wait", changes only the animation.
  if (!audioSource_effect || !audioClips.has(sound)) return;
  audioSource_effect->clip = audioClips[sound];
  audioSource_effect->loop = loop;
  audioSource_effect->play();
}

// --- a round

Routine FishingGame::CoStartGame(float starttime) {
  co_await seconds(starttime);
  // genrand_real2() is at least 0 and below 1, which gives 2 to 5 seconds. The first bite thus
  // comes 7 to 10 seconds after the pop-up is pressed.
  co_await seconds(float(2 + 3 * MersenneTwister::instance().genrand_real2()));
  animate("hit", 0, false);
  for (auto& shown : {objBalloonText, gaugeBar, objJudgmentPos, objGameActionTrigger}) setActive(shown, true);
  co_await seconds(1);
  setActive(objBalloonText, false);
  animate("attack", 1, true);
}

void FishingGame::OnClickGameAction() {
  // In the first second after the bite, the routine still waits to play "attack", which would
  // replace "finish".
  stop(std::exchange(turn_, {}));
  auto score = JudgmentScore();
  for (auto& hidden : {objBalloonText, objJudgmentPos, objGameActionTrigger, gaugeBar}) setActive(hidden, false);
  animate("finish", 2, false);
  OpenResult(score);
}

// A cursor exactly on an inner mark is a miss.
FishingGame::Score FishingGame::JudgmentScore() const {
  if (objJudgments.size() < 4) return Score::Miss;
  auto at = [](const Live<Node>& node) { return node->worldPos().x; };
  float x = at(objJudgmentPos);
  float marks[] = {at(objJudgments[0]), at(objJudgments[1]), at(objJudgments[2]), at(objJudgments[3])};
  // With marks at 10, 20, 30 and 40, a cursor at 10 or 35 is Good, 25 is Perfect, and 20, 30 or 41
  // is a Miss.
  if ((x >= marks[0] && x < marks[1]) || (x > marks[2] && x <= marks[3])) return Score::Good;
  return x > marks[1] && x < marks[2] ? Score::Perfect : Score::Miss;
}

void FishingGame::OpenResult(Score score) {
  List<const FishData*> caught = empty;
  // The entries in fishDatas decide whether there is a catch: a Miss can have a fish too, and a
  // Perfect without an entry shows objFail.
  for (auto& fish : fishDatas)
    if (fish.score == int(score)) caught.add(&fish);
  setActive(objCool, !caught.isEmpty());
  setActive(objRewardItem, !caught.isEmpty());
  setActive(objFail, caught.isEmpty());
  if (!caught.isEmpty()) {
    auto& fish = *caught[int(MersenneTwister::instance().genrand_int32() % caught.size())];
    if (imgItem) imgItem->setSprite(fish.icon);
    if (tmp_rewardGold) tmp_rewardGold->setText(std::to_string(fish.gold));
    // With 4800 collected, a fish of 500 raises the total only to 5000, though its label shows
    // 500.
    accumgold = std::min(accumgold + fish.gold, maxGold);
    showGold();
  }
  start(CoEndWait());
}

Routine FishingGame::CoEndWait() {
  co_await seconds(2);
  // Must come before the next start, since it stops whatever turn_ holds.
  ResetGame();
  turn_ = start(CoStartGame(0));
}

// --- the end

void FishingGame::DownloadComplete() {
  isDownloadComplete_ = true;
  setActive(objDownloadComplete, true);
}

void FishingGame::leave(bool toStory) {
  Show(false);
  if (auto scene = LoginScene::instance()) scene->resetPlayBgmTrack();
  if (!patchWindow) return;
  patchWindow->playStory();
  // btnMoviePlay leaves the patch window open even after the download; the other two buttons close
  // it then.
  if (!toStory && isDownloadComplete_) patchWindow->OnClose();
}

}  // namespace Kelvo
