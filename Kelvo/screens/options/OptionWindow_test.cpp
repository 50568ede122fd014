/*
 * Drives the settings window by taps and checks that a change reaches its destination: the stored
 * options for the system page, and the team's options for the game page, where one change is also
 * checked in the request that is sent. Separate tests cover the limits of OptionSlider and the
 * parsing of the credits text.
 */
#include "Kelvo/screens/options/OptionWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "Kelvo/screens/options/CreditsWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

struct OptionWindowTest : ScreenTest {
  OptionWindow& open() { return ScreenTest::open<OptionWindow>("ui/windows/OptionWindow"); }
};

TEST_F(OptionWindowTest, EachPageStoresWhatIsSelected) {
  auto& options = OptionManager::options();
  options.grapicQuality.set(5);
  auto& window = open();
  EXPECT_TRUE(window.info->node().active());

  tap(window.Tab_System->node());
  EXPECT_FALSE(window.info->node().active());
  // The 5 set above lies past the last choice, and opening the page must have lowered it to 2.
  EXPECT_EQ(options.grapicQuality.get(), 2);
  tap(window.system->shadow->btns[0]->node());
  EXPECT_EQ(options.shadow.get(), 0);
  EXPECT_TRUE(window.system->shadow->btns[0]->selected());
  window.system->bgm->node().getAbove<ScrollView>()->setNormalized({});
  // A tap on the slider is expected to land near its middle. Whole numbers from 47 to 53 count as
  // half, which leaves room for rounding and the layout.
  auto isHalf = [](const SystemOption& volume) { return std::abs(volume.get() - 50) < 4; };
  for (auto& [slider, volume] : {std::pair(window.system->bgm, &options.bgm),
                                 {window.system->sfx, &options.sfx},
                                 {window.system->voice, &options.voice}}) {
    // Without this check, a volume that was near 50 from the start would pass even if the tap did
    // nothing.
    EXPECT_FALSE(isHalf(*volume));
    tap(slider->slider->node());
    EXPECT_TRUE(isHalf(*volume));
  }

  tap(window.Tab_Game->node());
  tap(window.gamefunc->allowWhisper->node());
  EXPECT_FALSE(team->options->allowWhisper);
  auto request = sent<ChangeOption>();
  ASSERT_TRUE(request);
  EXPECT_FALSE(request->options->allowWhisper);
  // The request carries the other settings too, and these must keep their values.
  EXPECT_TRUE(request->options->allowFriend);
  auto& page = *window.gamefunc;
  for (auto& [toggle, isAllowed] : {std::pair(page.allowFriend, &team->options->allowFriend),
                                    {page.allowPartyInvite, &team->options->allowInvite},
                                    {page.allowProposeInvite, &team->options->allowPropose},
                                    {page.allowaAdoptInvite, &team->options->allowAdopt},
                                    {page.allowCheckStat, &team->options->allowCheckStat}}) {
    // Copied before the tap, because isAllowed points to the setting that the tap changes.
    bool before = *isAllowed;
    tap(toggle->node());
    EXPECT_NE(*isAllowed, before) << toggle->node().name;
  }

  tap(window.Tab_Nation->node());
  window.info->credits->node().setActive(true);
  tap(window.Tab_Info->node());
  EXPECT_FALSE(window.info->credits->isActive()) << "selecting the tab must close the credits";
  tap(window.info->Btn_LogOut->node());
  EXPECT_TRUE(MessageWindow::isMessageWindowActive()) << "must ask before signing out";
}

TEST_F(OptionWindowTest, SliderStaysWithinItsBounds) {
  auto& slider = *open().system->bgm;
  const struct {
    // The cases are a number above the range, one below it, and a range with a single number. They
    // share one slider, so the range also changes under a number left by the previous case.
    int min, max, set, is;
  } cases[] = {{10, 20, 25, 20}, {10, 20, 5, 10}, {7, 7, 3, 7}};
  for (auto& one : cases) {
    slider.setRange(one.min, one.max);
    slider.setValue(one.set);
    EXPECT_EQ(slider.value(), one.is);
  }
}

TEST(Credits, HaveOneLineEach) {
  auto read = [](std::string_view text) {
    std::string rows;
    for (auto& row : CreditsWindow::GetDatas(text)) rows += format("{0}={1};", row.job, row.name);
    return rows;
  };
  // The heading row is skipped, and the final line break adds no row.
  EXPECT_EQ(read("job,name\r\nDirector,A\r\nArt,B\r\n"), "Director=A;Art=B;");
  // Empty lines stay as empty rows, a third column is ignored, and a missing name becomes empty
  // text.
  EXPECT_EQ(read("job,name\nDirector,A,x\n\n\nArt"), "Director=A;=;=;Art=;");
  EXPECT_EQ(read("job,name"), "");
}

}  // namespace
}  // namespace Kelvo
