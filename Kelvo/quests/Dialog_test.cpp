#include "Kelvo/quests/Dialog.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/quests/DialogQueue.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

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
    LocalData::setTable(typeName<DialogTable>(), table);
    dialog.node().setActive(false);
  }
  std::string seen() const { return dialog.tmp_text->text().str(); }
  void play(const List<Text>& names) {
    dialog.Play(names, [this] { ++ended; }, true);
  }
  void run(float duration) {
    for (float t = 0; t < duration; t += 0.1f) frame();
  }
  Dialog& dialog = addPlainCopy<Dialog>(canvas.node());
  int ended = 0;
};

TEST_F(DialogTest, TapsCompleteTheTextAndThenTheStep) {
  play({"talk"});
  EXPECT_TRUE(dialog.isPlaying());
  frame();
  dialog.onDlgClicked();
  EXPECT_EQ(seen(), "talk0");
  dialog.onDlgClicked();
  frame();
  EXPECT_TRUE(dialog.wnd_balloon->active() && !dialog.wnd->active());
  play({"talk"});  // ignored
  dialog.onDlgClicked();
  dialog.onDlgClicked();
  frame();
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(dialog.isPlaying() || dialog.node().active());
}

TEST_F(DialogTest, GoesOnByItselfAndEndsWhenItIsSkipped) {
  play({"talk"});
  run(0.5f + dialog.defaultautoskip + 0.3f);
  EXPECT_TRUE(dialog.wnd_balloon->active());
  dialog.onSkip();
  frame();
  EXPECT_EQ(ended, 1);
  play({"talk", "nobody knows this"});
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(dialog.isPlaying());
  dialog.Stop(true, true);
  EXPECT_EQ(ended, 2);
}

TEST_F(DialogTest, WaitsForTheButtonThatItNames) {
  auto& target = addButton("Target", canvas.node());
  play({"press"});
  run(9);
  EXPECT_TRUE(dialog.isPlaying());
  dialog.onDlgClicked();
  EXPECT_TRUE(dialog.isPlaying());
  target.onClick.raise();
  frame();
  EXPECT_EQ(ended, 1);
  target.onClick.raise();  // it is nobody's any more
  play({"talk"});
  target.onClick.raise();
  frame();
  EXPECT_TRUE(dialog.isPlaying());
}

TEST_F(DialogTest, ACornerLetsItsCallerGoOn) {
  play({"edge"});
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(dialog.isPlaying());
  run(2 * dialog.defaultautoskip + 0.5f);
  EXPECT_FALSE(dialog.node().active());
  EXPECT_EQ(ended, 1);
}

TEST_F(DialogTest, FollowsTheClockOfACutScene) {
  dialog.PlayByTimeline("talk", false, true, [this] { ++ended; });
  dialog.OnTimelineUpdated(0.5f);
  EXPECT_EQ(seen(), "talk0");
  dialog.OnTimelineUpdated(1.5f);
  EXPECT_EQ(seen(), "talk1");
  dialog.OnTimelineUpdated(0.2f);
  EXPECT_EQ(seen(), "talk0");
  EXPECT_TRUE(dialog.wnd_timeline->active());
  dialog.Stop(false, true);
  play({"talk"});  // the table's own steps are as they were
  EXPECT_TRUE(dialog.wnd->active());
}

}  // namespace
}  // namespace Kelvo
