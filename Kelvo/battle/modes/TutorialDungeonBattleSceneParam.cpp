/*
 * Runs the tutorial dungeon as a chain of coroutines. doInit starts the opening cut-scenes, and
 * doStartArea holds each lesson back until their callback has set beforeTimelineEnded_. Area 0
 * teaches moving and attacking, later areas teach skills. The result message starts the closing
 * cut-scenes, after which onAfterEnds asks to go back to the field; the skip button goes straight
 * to that request. Lessons and cut-scenes hide parts of the shared screen, so each way out has to
 * bring them back through restoreScreen.
 */
#include "Kelvo/battle/modes/TutorialDungeonBattleSceneParam.h"

#include "engine/platform/Input.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Control.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/battle/widgets/PathData.h"
#include "Kelvo/battle/widgets/TutorialDungeonUI.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/quests/TutorialOverlayWindow.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TutorialDungeonBattleSceneParam, TutorialDungeonBattleSceneParam::TimelineSetting)

using SceneHelper::setActive;
using Mode = TutorialDungeonBattleSceneParam;

template <class... A>
static void log(std::string_view pattern, const A&... args) {
  MYLOG::Log("BattleScene", format(pattern, args...));
}

// --- visibility of screen elements

static void showScreen(bool on) {
  // onFrame recognises a cut-scene by this root being inactive, so hiding it also changes how the
  // back key is handled.
  if (auto manager = WindowManager::instance()) setActive(manager->root, on);
}
static void showBattle(bool on) { setActive(BattleCamera::instance, on); }

// If `all` is false, shows only the basic attack.
static void showSkills(bool all) {
  if (auto control = MainUI::heroControlWidget())
    for (auto& button : control->heroSkillBtns)
      if (button) setActive(button, all || button->slotUIUnlock == ShortcutSlotIdx::SkillSlotDefAttack);
}
// Takes all three states at once, so that no switch keeps what an earlier lesson left.
static void showSwitches(bool vehicle, bool autoBattle, bool autoCollect) {
  auto control = MainUI::heroControlWidget();
  if (!control) return;
  setActive(control->vehicle, vehicle);
  setActive(control->autoBattle, autoBattle);
  setActive(control->autoCollect, autoCollect);
}
static void showChat(bool on) {
  auto menu = MainUI::mainMenuWindow();
  if (menu) setActive(menu->chatMini, on);
}

// Undoes what lessons and cut-scenes hide. It uses no member of the mode, so it can still run as a
// callback after the mode is gone.
static void restoreScreen() {
  showChat(true);
  showSkills(true);
  showSwitches(true, true, true);
  showScreen(true);
  showBattle(true);
}

// --- lifecycle

void Mode::onWake() {
  // The timeline nodes stay inactive until playOne turns on the one whose turn it is.
  for (auto* scenes : {&befores, &afters})
    for (auto& scene : *scenes) setActive(scene.obj, false);
}

void Mode::doInit() {
  ui_ = makeUI<TutorialDungeonUI>();
  addMsgHandler<TutorialDungeon_Result::Result>(*this, &Mode::OnGameResult);
  overlay_ = WindowManager::getOverlay<TutorialOverlayWindow>(true);
  if (overlay_) {
    overlay_->Show(true);
    overlay_->onSkip = whileAlive(*this, &Mode::OnSkip);
  }
  if (ui_) ui_->ClearTutorialText();
  bool isReconnected = curArea() >= 0;  // then the player has already seen the opening
  // On a reconnect the list is empty, but PlayTimelines still runs to its end: it brings back the
  // screen and calls the callback, without which the lessons would wait forever. The callback
  // holds a Live handle because the mode can be destroyed in the meantime.
  C(PlayTimelines(0, true, true, isReconnected ? empty : befores, [self = Live(*this)] {
    if (self) self->beforeTimelineEnded_ = true;
  }));
}

Routine Mode::initTest(Text fieldId) {
  auto request = make<TutorialDungeon_StartBattle>();
  request->fieldId = fieldId;
  co_await NetMsgExtension::RequestCoroutine(request);
}

// The back key only sets flags here. playOne polls skipTimeline_ and PlayTimelines clears it
// again, while skipTutorial_ stays set until onAfterEnds reports it.
void Mode::onFrame() {
  if (!input().key(Key::Back).wentDown) return;
  skipTimeline_ = skipTutorial_ = true;
  auto manager = WindowManager::instance();
  bool isCutScene = manager && manager->root && !manager->root->node().active();
  // With a message window open, the key press is left to that window.
  if (isCutScene && !MessageWindow::isMessageWindowActive())
    BackButtonHandler::setBackButtonPressed(false);  // it would also offer to close the game
}

void Mode::onDestroy() {
  // The hidden elements belong to MainUI and WindowManager, not to the mode, and would stay hidden
  // after it.
  restoreScreen();
  // The mode may be destroyed during a cut-scene.
  if (auto sounds = SoundPlayer::Instance) sounds->endControlWithTimeline();
  if (overlay_) destroy(overlay_->node());
}

// --- cut-scenes

void Mode::SetLight(bool timeline) {
  setActive(timelineLight, timeline);
  setActive(playLight, !timeline);
}

// Plays one timeline from startFrame to endFrame and returns when it is over or skipped. Without a
// player or a timeline it returns at once, and PlayTimelines goes on to the next entry.
Routine Mode::playOne(TimelineSetting timeline) {
  SetLight(true);
  log("## {0} {1} {2}", timeline.obj->name, timeline.startFrame, timeline.endFrame);
  timeline.obj->setActive(true);
  auto player = timeline.obj->get<TimelinePlayer>();
  if (!player || !player->timeline) co_return;
  float rate = player->timeline->frameRate;
  // Frames become seconds through the frame rate: at 30 frames per second, startFrame 90 begins at
  // 3 s. A startFrame of 0 leaves the player's time alone.
  if (timeline.startFrame > 0) {
    player->setTime(float(timeline.startFrame) / rate);
    player->evaluate();
  }
  player->play();
  if (auto sounds = SoundPlayer::Instance) sounds->volumeControlWithTimeline(*player);
  // The battle is hidden again at each check, in case something else turned the camera on. An
  // endFrame of 0 or less, such as the default -1, sets no limit, so the timeline runs until the
  // player stops; endFrame 150 at 30 frames per second ends it at 5 s. The player is tested each
  // time because its node may vanish during the wait.
  co_await until([this, timeline, player, rate] {
    showBattle(false);
    bool isOver = timeline.endFrame > 0 && player && player->time() >= float(timeline.endFrame) / rate;
    return skipTimeline_ || isOver || !player || !player->isPlaying();
  });
}

// Plays the timelines in order with the screen and the battle hidden, then restores the battle,
// and the screen only if mainUIShow is set. The list is taken by value, so the coroutine owns its
// copy while it is suspended. With closeLast false, the last timeline is spared from destroyNow
// and stays until the final clean-up.
Routine Mode::PlayTimelines(float delay, bool mainUIShow, bool closeLast, List<TimelineSetting> timelines,
                            Callback<> callback) {
  if (delay > 0) co_await seconds(delay);
  if (auto sounds = SoundPlayer::Instance) sounds->StopBgmAndAmbient();
  showScreen(false);
  showBattle(false);
  for (int i = 0; i < timelines.size(); ++i) {
    // A skip drops all remaining timelines, not just the current one. An entry without a node ends
    // the loop as well.
    if (skipTimeline_ || !timelines[i].obj) break;
    co_await playOne(timelines[i]);
    bool stays = TestTimeline || (!closeLast && i == timelines.size() - 1);
    if (!stays && timelines[i].obj) destroyNow(*timelines[i].obj);
  }
  while (TestTimeline) co_await nextFrame();
  if (auto sounds = SoundPlayer::Instance) sounds->endControlWithTimeline();
  // Cleared after the loop, so that skipping the opening doesn't skip the ending too.
  skipTimeline_ = false;
  // Also removes the timelines that a skip kept from being played, and a last one that was left
  // open.
  for (auto& timeline : timelines)
    if (timeline.obj) destroy(*timeline.obj);
  if (auto ui = MainUI::instance; ui && ui->dialog) ui->dialog->Stop(true, false);
  showScreen(mainUIShow);
  showBattle(true);
  SetLight(false);
  // Comes last, so that whoever waits for it finds the battle and its light restored.
  if (callback) callback();
}

// --- lessons

Routine Mode::doStartArea(int area, Ref<AreaStartedNotify> notify) {
  // An area can start while the opening still plays, hence the wait below. Area 0 runs two lessons
  // in a row, any other area only the skill lesson.
  co_await BattleSceneParam::doStartArea(area, notify);
  auto say = [](const Text& dialog) {
    if (MainUI::instance && !dialog.isEmpty()) MainUI::instance->playRightTopDialog({dialog}, {});
  };
  co_await until([this] { return beforeTimelineEnded_; });
  // The opening and a lost connection end the music.
  bool isSilent = SoundPlayer::Instance && !SoundPlayer::Instance->IsPlayingMusic();
  // Music that is already playing is left alone rather than started afresh.
  if (auto field = WorldProxy::getFieldData(); field && isSilent) Soundtrack::PlaySoundTrack(*field);
  if (area != 0) {
    say(area2Dlg);
    co_await TutorialSkill();
    co_return;
  }
  say(startDlg);
  co_await TutorialMove();
  if (curArea() != area) co_return;  // the player has won without going there, so the next area's lesson begins
  say(moveTutorialEndDlg);
  co_await TutorialAttack();
}

// Returns whether the hero is within 1 unit of the marked zone, ignoring the height.
bool Mode::IsPlayerInRect() const {
  auto hero = worldProxy() ? worldProxy()->hero() : nullptr;
  if (!hero || !moveTutorialTarget) return false;
  auto place = hero->node().worldPos();
  // For a hero inside the zone the closest point is his own place, so the distance is 0. Squares
  // are compared: 0.6 and 0.7 outside gives 0.36 + 0.49 = 0.85 and counts as there, 0.8 and 0.8
  // gives 1.28 and doesn't.
  auto away = targetZone.inWorld(*moveTutorialTarget).closestPoint(place) - place;
  return away.x * away.x + away.z * away.z <= 1;
}

Routine Mode::TutorialMove() {
  if (ui_) ui_->SetTutorialText("tutorial", "move");
  setActive(moveTutorialTarget, true);
  showChat(false);
  showSwitches(false, false, false);
  showSkills(false);
  auto hero = worldProxy() ? worldProxy()->hero() : nullptr;
  auto arrows = hero && moveTutorialTarget ? PathIndicator::create(*hero) : nullptr;
  auto goal = moveTutorialTarget ? moveTutorialTarget->worldPos() : Vector3();
  // The goal takes the hero's height, so the height at which the marker was placed has no effect
  // on the arrows.
  if (hero) goal.y = hero->node().worldPos().y;
  GoalPathData way(goal);
  if (arrows) arrows->SetPathData(way);
  // Reaching a later area ends the lesson too, since the player may win without visiting the
  // marker. Without a marker it ends at once.
  co_await until([this] { return curArea() > 0 || !moveTutorialTarget || IsPlayerInRect(); });
  if (arrows) arrows->destroy();
  setActive(moveTutorialTarget, false);
  if (ui_) ui_->ClearTutorialText();
}

// Ends after a click on one of the buttons, but not before the text could be read. If none of the
// buttons exists, only the reading time passes.
Routine Mode::WaitForButton(List<Live<Button>> buttons) {
  bool clicked = false;
  // Declared after clicked, which the listeners refer to, so it is destroyed before it.
  std::vector<Subscription> ears;
  for (auto& button : buttons)
    if (button) ears.push_back(button->onClick.listen([&clicked] { clicked = true; }));
  double begun = frameTime.game;
  co_await until([&] { return clicked || ears.empty(); });
  // In a fight, players press buttons all the time, and would end the lesson before they can read it.
  constexpr float readable = 3;
  // A click after 1.2 s leaves 1.8 s to wait; one after 5 s leaves nothing.
  if (float left = readable - float(frameTime.game - begun); left > 0) co_await seconds(left);
}

// With `all`, takes the first button found below each skill slot; otherwise every button below the
// basic attack's slot.
static List<Live<Button>> buttonsOf(bool all) {
  List<Live<Button>> found = empty;
  if (auto control = MainUI::heroControlWidget())
    for (auto& skill : control->heroSkillBtns)
      if (skill && (all || skill->slotUIUnlock == ShortcutSlotIdx::SkillSlotDefAttack))
        for (auto& button : skill->node().getBelow<Button>(true)) {
          found.add(button);
          if (all) break;
        }
  return found;
}

Routine Mode::TutorialAttack() {
  if (ui_) ui_->SetTutorialText("tutorial", "attack");
  showSwitches(false, false, false);
  showSkills(false);
  // Winning the fight can start the next area during the wait, and its doStartArea then runs
  // beside this coroutine.
  int area = curArea();
  co_await WaitForButton(buttonsOf(false));
  if (ui_ && curArea() == area) ui_->ClearTutorialText();  // the next area has its own lesson
}

Routine Mode::TutorialSkill() {
  if (ui_) ui_->SetTutorialText("tutorial", "skill");
  // Only auto battle returns here. The vehicle, auto-collect and the chat stay hidden until
  // restoreScreen.
  showSwitches(false, true, false);
  showSkills(true);
  co_await WaitForButton(buttonsOf(true));
  if (ui_) ui_->ClearTutorialText();
}

// --- ending the tutorial

void Mode::OnGameResult(TutorialDungeon_Result::Result&) {
  moveNpcs();
  StartAfterTimeline(5);
}

void Mode::moveNpcs() {
  auto proxy = worldProxy();
  if (!proxy) return;
  for (auto [id, npc] : proxy->npcs())
    if (auto setting = npc ? npc->setting() : nullptr) moves_.add(npc->followPath(setting->getPathPoints()));
}

void Mode::StartAfterTimeline(float delay) {
  // Later calls do nothing, so the ending plays once.
  if (std::exchange(afterTimelineStarted_, true)) return;
  // Reported before the delay and the cut-scene, so it is done even if the player leaves during
  // them.
  if (auto tutorials = TutorialMgr::Instance) tutorials->tutorialPassed(int(TutorialType::TutorialScene));
  if (auto hero = MainUI::heroCombatant()) hero->rideOn({});
  if (MainUI::instance) setActive(MainUI::instance->hudTextRoot, false);
  C(PlayTimelines(delay, false, false, afters, whileAlive(*this, &Mode::onAfterEnds)));
}

// Sends only one request at a time. If it is refused, the player can leave the dungeon by its button, which tries
// again.
void Mode::onAfterEnds() {
  if (std::exchange(returning_, true)) return;
  // Also true if the back key was pressed earlier, for instance to cut the opening short.
  AdModuleMgr::eventTutorialScene(skipTutorial_);
  FieldBattleSceneParam::GoBackToField(restoreScreen, [self = Live(*this)] {
    // The ending leaves the screen hidden, so after a refusal it must come back before the player
    // can go on.
    restoreScreen();
    if (self) self->returning_ = false;
  });
}

// Neither waits for a running cut-scene nor starts the closing one.
void Mode::OnSkip() {
  skipTutorial_ = true;
  onAfterEnds();
}

}  // namespace Kelvo
