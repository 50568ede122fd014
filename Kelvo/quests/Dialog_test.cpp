/*
 * Tests the dialog against a small table of conversations built by the fixture, where a step's
 * text is usually the row's id plus the step's index, such as talk0. Most tests start a
 * conversation with play(), drive it with clicks, frames or cut-scene times, and then compare the
 * visible text and the counter ended, which the callback raises. Stop() with false as its first
 * argument leaves that counter alone, so tests use it to tidy up between conversations. The last
 * test goes through DialogQueue instead and covers the change between box and edge.
 */
#include "Kelvo/quests/Dialog.h"

#include "engine/ui/Label.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

// Counts voices begun and voices still open. The count of open voices stops at zero, so ending a
// step that has no voice can't hide a voice left open later.
struct Listener : SilentPlayer {
  int begun = 0, open = 0;
  float PlayQuestVoice(const List<SoundPath>&, DialogType) override { return ++begun, ++open, 0.5f; }
  void EndQuestStep() override { open = std::max(open - 1, 0); }
  void StopCurVoice(DialogType) override { EndQuestStep(); }
  void StopVoiceAll() override { open = 0; }
};

struct DialogTest : UiTest {
  DialogTest() {
    auto table = make<DialogTable>();
    auto add = [&](const char* id, std::initializer_list<DialogType> types, const char* btn = "") {
      auto row = make<DialogData>();
      row->id = id;
      for (auto type : types) {
        auto step = make<DialogData::Step>();
        step->dialogType = type;
        step->btn = btn;
        // The index serves as the time, so in a cut-scene step 0 begins at 0 and step 1 at 1.
        step->time = float(row->steps.size());
        step->msg.msg_eng = format("{0}{1}", id, row->steps.size());
        row->steps.add(step);
      }
      table->Add(row);
    };
    using enum DialogType;
    add("talk", {Left, Balloon});
    add("edge", {RightTop, RightTop_});
    add("press", {Left}, "Target");
    add("smith", {Left});
    auto& smith = asMutable(table->Get("smith")->steps[0]);
    smith.msg.msg_eng = "I am $name.";
    smith.talkerName = "Smith";
    smith.talkerL = TexturePath("smith");
    smith.talkerL.sprite.set(make<Sprite>(make<Texture>(1, 1)));
    add("gate", {Left});
    asMutable(table->Get("gate")->steps[0]).waitfor = "Gate";
    LocalData::setTable(typeName<DialogTable>(), table);
    dialog.node().setActive(false);
  }
  ~DialogTest() { dialog.Stop(false, true); }  // destroying its node would otherwise call onDlgEnded
  std::string seen() const { return dialog.tmp_text->text().str(); }
  void play(const List<Text>& names) {
    dialog.Play(names, [this] { ++ended; }, true);
  }
  void run(float duration) {
    // Calls frame() about ten times per unit of duration, so run(0.5f) makes about five calls.
    for (float t = 0; t < duration; t += 0.1f) frame();
  }
  Dialog& dialog = addPlainCopy<Dialog>(canvas.node());
  int ended = 0;
};

TEST_F(DialogTest, FirstTapCompletesTheTextAndSecondTheStep) {
  play({"talk"});
  EXPECT_TRUE(dialog.isPlaying());
  frame();
  tap(*dialog.bg);
  EXPECT_EQ(seen(), "talk0");
  // The text is complete by now, so this click moves on to step 1, which is of type Balloon and
  // therefore swaps the windows.
  dialog.onDlgClicked();
  frame();
  EXPECT_TRUE(dialog.wnd_balloon->active() && !dialog.wnd->active());
  play({"talk"});  // ignored while the conversation is running
  dialog.onDlgClicked();
  dialog.onDlgClicked();
  frame();
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(dialog.isPlaying() || dialog.node().active());
}

TEST_F(DialogTest, ContinuesAutomaticallyAndEndsWhenSkipped) {
  play({"talk"});
  run(0.5f + dialog.defaultautoskip + 0.3f);
  EXPECT_TRUE(dialog.wnd_balloon->active());
  dialog.onSkip();
  frame();
  EXPECT_EQ(ended, 1);
  // The second name has no row in the table. The counter must rise from 1 to 2 inside play()
  // itself, before another frame runs.
  play({"talk", "nobody knows this"});
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(dialog.isPlaying());
  // Asks for the callback, but no conversation is running, so the counter must stay at 2.
  dialog.Stop(true, true);
  EXPECT_EQ(ended, 2);
}

TEST_F(DialogTest, ShowsWhoTalksAndTheNameOfTheHero) {
  withTexts({{"characternames", "Smith", "Old Smith"}});
  signIn()->team->teamName = "Ann";
  play({"smith"});
  frame();
  dialog.onDlgClicked();
  EXPECT_NE(seen().find("Ann"), std::string::npos) << seen();
  EXPECT_EQ(dialog.tmp_name->text(), "Old Smith");
  EXPECT_TRUE(dialog.talkerL->img->sprite());
  EXPECT_FALSE(dialog.talkerR->img->sprite());
}

TEST_F(DialogTest, NotifiesItsCallerHoweverItEnds) {
  auto& parent = *dialog.node().parent();
  // The order matters: the last case leaves the parent hidden, which would disturb a case placed
  // after it.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"its screen was hidden", [&] { dialog.node().setActive(false); }},
      {"the field has ended", [&] { dialog.ClearAndStop(); }},
      {"skipped in another language",
       [&] {
         LocalData::onNationChanged.raise(LanguageType::Spanish);
         frame();
         dialog.onSkip();
       }},
      {"its parent is hidden",
       [&] {
         // Silently ends the conversation that the loop began, so that the single count comes from
         // the play() below the hidden parent.
         dialog.Stop(false, true);
         parent.setActive(false);
         play({"talk"});
       }},
  };
  int count = 0;
  for (auto& [how, end] : ends) {
    play({"talk"});
    frame();
    end();
    frame();
    EXPECT_EQ(ended, ++count) << how;
    EXPECT_FALSE(dialog.isPlaying()) << how;
  }
}

TEST_F(DialogTest, StepCanWaitForAnObject) {
  play({"gate", "talk"});
  run(1);
  dialog.onDlgClicked();
  // The step waits for an object named Gate, so neither time nor a click may bring up its text
  // before create() adds one.
  EXPECT_EQ(seen(), "");
  create("Gate");
  run(1);
  EXPECT_EQ(seen(), "gate0");
  dialog.onSkipBalloon();
  run(0.5f);
  EXPECT_EQ(seen(), "talk0") << "only one step must be skipped";
}

TEST_F(DialogTest, WaitsForAClickOnTheNamedButton) {
  auto& target = addButton("Target", canvas.node());
  PlainParts::pin(target.node(), {1, 1}, {});
  play({"press"});
  run(9);
  EXPECT_TRUE(dialog.isPlaying());
  dialog.onDlgClicked();
  EXPECT_TRUE(dialog.isPlaying());
  // The highlight is expected to be the last child of the canvas. The assertion below catches the
  // case where none was added and the last child is the target itself.
  auto* highlight = canvas.node().children().back();
  ASSERT_NE(highlight, &target.node());
  // Compares both orientations, because the highlight has to follow the button when the layout
  // changes.
  for (auto turned : {Screen{720, 1280}, Screen{1280, 720}}) {
    screen = turned;
    frame();
    EXPECT_LT(Vector2::Distance(screenPlace(*highlight), screenPlace(target.node())), 1) << turned.width;
  }
  target.onClick.raise();
  frame();
  EXPECT_EQ(ended, 1);
  play({"press", "talk"});
  frame();
  // One click completes the text and the other must not end the step, because that is left to the
  // target button.
  for (int tap = 0; tap < 2; ++tap) dialog.onDlgClicked();
  target.onClick.raise();
  frame();
  EXPECT_TRUE(dialog.bg->active()) << "the next step must receive taps";
  dialog.Stop(false, true);
  target.onClick.raise();  // must no longer affect the dialog
  play({"talk"});
  target.onClick.raise();
  frame();
  EXPECT_TRUE(dialog.isPlaying());
}

TEST_F(DialogTest, ContinuesWithoutTheNamedButton) {
  play({"press", "talk"});
  frame();
  // This test adds no button named Target, so here the clicks must not leave the conversation
  // stuck.
  for (int tap = 0; tap < 2; ++tap) dialog.onDlgClicked();
  run(0.5f);
  EXPECT_EQ(seen(), "talk0");
}

TEST_F(DialogTest, CornerDialogDoesNotBlockItsCaller) {
  play({"edge"});
  // No frame has run since play(), so the callback must have come from within it, although the
  // edge dialog stays visible until its two steps have run out.
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(dialog.isPlaying());
  run(2 * dialog.defaultautoskip + 0.5f);
  EXPECT_FALSE(dialog.node().active());
  EXPECT_EQ(ended, 1);
}

TEST_F(DialogTest, ShowsStepsByTheTimeOfACutScene) {
  dialog.PlayByTimeline("talk", false, true, [this] { ++ended; });
  dialog.OnTimelineUpdated(0.5f);
  EXPECT_EQ(seen(), "talk0");
  dialog.OnTimelineUpdated(1.5f);
  EXPECT_EQ(seen(), "talk1");
  // Time may also run backwards: 0.2 lies before the start of step 1, so step 0 must return.
  dialog.OnTimelineUpdated(0.2f);
  EXPECT_EQ(seen(), "talk0");
  EXPECT_TRUE(dialog.wnd_timeline->active());
  dialog.Stop(false, true);
  play({"talk"});  // the steps in the table are unchanged
  EXPECT_TRUE(dialog.wnd->active());
  dialog.OnTimelineUpdated(1.5f);  // a late update from a cut-scene is ignored
  EXPECT_TRUE(dialog.wnd->active());
}

TEST_F(DialogTest, PlaysEachVoiceOnceAndThenRestoresTheVolume) {
  auto& sounds = create("sounds").add<Listener>();
  SoundPlayer::Instance = sounds;
  dialog.PlayByTimeline("talk", true, true, {});
  // About ninety updates pass over two steps, yet each step may begin its voice just once.
  for (float time = 0; time < 9; time += 0.1f) {
    dialog.OnTimelineUpdated(time);
    frame();
  }
  EXPECT_EQ(sounds.begun, 2);
  EXPECT_EQ(seen(), "talk1");
  dialog.Stop(false, true);
  EXPECT_EQ(sounds.open, 0);
  play({"edge"});
  run(3 * dialog.defaultautoskip);
  // The two voices from the cut-scene plus one for each of the two edge steps make 4.
  EXPECT_EQ(sounds.begun, 4);
  EXPECT_EQ(sounds.open, 0);
}

TEST_F(DialogTest, StoppingWhileTypingLeavesNothingBehind) {
  play({"talk"});
  frame();
  dialog.Stop(false, true);
  // Gives typing left over from the stopped conversation a chance to reopen a window, which it
  // must not do.
  run(0.5f);
  EXPECT_FALSE(dialog.wnd->active() || dialog.wnd_balloon->active());
  play({"press"});
  frame();
  dialog.onDlgClicked();
  run(1);
  EXPECT_EQ(seen(), "press0");
  // Stop() was silent, and the single click only completed the text of press, so nothing has been
  // reported.
  EXPECT_EQ(ended, 0);
}

TEST_F(DialogTest, KeepsTheTextWhenClicksAreDisabled) {
  dialog.Play({"talk"}, {}, false);
  run(9);
  EXPECT_EQ(seen(), "talk0");
}

TEST_F(DialogTest, AlternatesBetweenBoxAndEdgeAndReportsTheEndOnce) {
  auto& screen = create("screen");
  screen.setActive(false);
  auto& ui = screen.add<MainUI>();
  ui.dialog = dialog;
  ui.dialogRightTop = addPlainCopy<DialogRightTop>(canvas.node());
  ui.dialogRightTop->node().setActive(false);
  EXPECT_FALSE(make<DialogQueue>(List<Text>{"talk"}, Callback<>(), true)->show(ui)) << "a window covers the field";
  // Passing false for onlyInMain lets this queue start although the main screen counts as covered.
  auto queue = make<DialogQueue>(List<Text>{"edge", "talk", "press"}, [this] { ++ended; }, false);
  ASSERT_TRUE(queue->show(ui));
  EXPECT_TRUE(ui.dialogRightTop->isBusy());
  // Refused, since the edge dialog would ignore it.
  EXPECT_FALSE(make<DialogQueue>(List<Text>{"edge"}, Callback<>(), false)->show(ui));
  // This call also advances the queue: the edge dialog no longer counts as playing, so show()
  // starts talk and press as one batch. The list is then empty, but the box is playing, so the
  // result is still false.
  EXPECT_FALSE(queue->isCompleted(ui));
  EXPECT_TRUE(dialog.isPlaying());
  EXPECT_EQ(ended, 0);
  // Stops the box with notification. The callback went out with the last batch, so the counter
  // becomes 1 here.
  queue->hide(ui);
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(queue->isCompleted(ui));
}

}  // namespace
}  // namespace Kelvo
