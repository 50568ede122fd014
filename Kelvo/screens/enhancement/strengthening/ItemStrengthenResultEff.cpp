/*
 * Shows the outcome of one strengthening attempt along the timeline pd. Play stores the result and
 * starts doPlay, which fills in the texts, icons and abilities, reveals resultRoot a frame later
 * and waits until pd has reached its end. Meanwhile onFrame watches for presses of the pointer,
 * which move pd to its end or close the window. Without pd, runs is false from the start and
 * doPlay doesn't wait for an animation.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenResultEff.h"

#include "engine/platform/Input.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/PlainItemHead.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemStrengthenResultEff)

void ItemStrengthenResultEff::plain(Node& node) {
  node.name = "StrengthenedWindow";  // the name gives it the plain look of a window
  for (auto& [label, effect, key] : {std::tuple(&tmp_success, &successEff, "success"),
                                     {&tmp_fail, &failEff, "fail"},
                                     {&tmp_damaged, &damagedEff, "destroyed"}}) {
    auto& text = addPlain<Label>(node, key);
    text.setSize(look.large);
    PlainParts::localize(text, "itemstrengthen", key);
    *label = text;
    *effect = text.node();
  }
  // Wide enough for the icon to show the item's name.
  auto& thing = PlainParts::addPart(node, "thing", {}, {look.column, 80});
  thing.add<FitContent>();
  icon = addPlain<ItemIconWidget>(thing, "icon");
  Rect::of(icon->node()).fill();
  abilAfter = addAbilityLines<ItemAbilityWidget>(node, "ability");
  skipPlainFields(node, {"pd", "resultRoot", "mat0", "mat1", "abilBefore", "modelViewer"});
}

// The value of the result is the index, so the sounds must keep the order of the EResult values,
// and a new value needs an entry of its own. ItemStrengthenWindow also calls this for its short
// results, without opening this window.
Live<SfxHandle> ItemStrengthenResultEff::playSound(EResult success) {
  static constexpr const char* sounds[] = {"reinforce_result_success", "reinforce_result_failure",
                                           "reinforce_result_damaged"};
  return SoundPlayer::play(sounds[int(success)]);
}

// The end itself no longer counts as running, so setting the time to the length in onFrame also
// ends the wait in doPlay.
bool ItemStrengthenResultEff::runs() const { return pd && pd->time() < pd->length(); }

Handle ItemStrengthenResultEff::Play(EResult success, int before, const Ref<ItemSchema>& after, ItemType stoneType) {
  success_ = success;
  if (modelViewer) modelViewer->LoadNull();
  SceneHelper::setActive(resultRoot, false);
  // An earlier doPlay could still be waiting and would go on to change the model viewer during the
  // new animation.
  stop(playing_);
  return playing_ = start(doPlay(before, after, stoneType));
}

// The item is taken by value because the routine outlives the call to Play, whose argument is a
// reference.
Routine ItemStrengthenResultEff::doPlay(int before, Ref<ItemSchema> after, ItemType stoneType) {
  // After an attempt from level 4 to 5, the texts for failure and breaking name 5, the level that
  // was tried, although the item didn't reach it.
  GUIHelper::setParamToLocalString(tmp_success, {int(after->strengthen.value)});
  GUIHelper::setParamToLocalString(tmp_fail, {before + 1});
  GUIHelper::setParamToLocalString(tmp_damaged, {before + 1, int(after->strengthen.value)});
  if (pd) {
    pd->setTime(0);
    pd->play();
  }
  bool isStronger = success_ == EResult::Success;
  SceneHelper::setActive(successEff, isStronger);
  SceneHelper::setActive(abilBefore, isStronger);
  SceneHelper::setActive(abilAfter, isStronger);
  SceneHelper::setActive(failEff, success_ == EResult::Failed);
  SceneHelper::setActive(damagedEff, success_ == EResult::Destroyed);

  // The item before the attempt no longer exists as such. A copy gets the old level, so that the
  // item shown as the result keeps its own.
  auto old = ItemSchema::createTmp(after->itemType());
  old->CopyFrom(*after);
  old->strengthen = uint8_t(before);
  if (mat0) mat0->Set(old);
  if (mat1) mat1->Set(stoneType, true);
  if (icon) icon->Set(after);
  // A press anywhere already skips or closes in onFrame, so the icons take no clicks of their own.
  for (auto& each : {mat0, mat1, icon})
    if (each) each->clickable = false;
  auto& team = *Session::getTeamInfo();
  if (abilBefore) abilBefore->SetItem(team.level(), *old, team.raceType);
  if (abilAfter) abilAfter->SetItem(team.level(), *after, team.raceType);
  sfxResult_ = playSound(success_);
  co_await nextFrame();

  SceneHelper::setActive(resultRoot, true);
  while (runs()) co_await nextFrame();
  if (modelViewer) modelViewer->changeStandAnimation();
}

// This member hides SceneHelper's function of the same name inside the class, which is why the
// calls in this file are qualified.
void ItemStrengthenResultEff::setActive(bool on) { SceneHelper::setActive(pd, on); }

void ItemStrengthenResultEff::OnDisolve() {
  if (success_ == EResult::Destroyed && icon) icon->Clear(ItemIconWidget::State::Empty2);
}

void ItemStrengthenResultEff::onFrame() {
  if (!input().pointer().wentDown) return;
  // runs is true only if pd exists, so pd needs no further check here.
  if (runs())
    pd->setTime(pd->length());
  else
    Close();
}

bool ItemStrengthenResultEff::Close() {
  SfxHandle::StopSafe(sfxResult_);
  // ItemStrengthenWindow sets up the lesson for this trigger before it opens this window, so the
  // lesson follows once the result is closed.
  if (TutorialMgr::Instance) TutorialMgr::Instance->activateTriggerTutorial(TutorialInfoType::Info_09_3);
  return WidgetWindow::Close();
}

}  // namespace Kelvo
