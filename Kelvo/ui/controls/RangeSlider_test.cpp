/*
 * Checks the conversion between places and indices, the adaptation to a new width, short lists and
 * dragging, all on a plain RangeSlider. The fixture fixes the width of the track so that places
 * can be given as round numbers, and keeps the last notification in notified, where -1 means none
 * so far.
 */
#include "Kelvo/ui/controls/RangeSlider.h"

#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct RangeSliderTest : UiTest {
  RangeSliderTest() {
    // The track leaves out a margin of 16 on both sides.
    Rect::of(slider.node()).setSize({432, 44});  // the track is 400 wide
    slider.onValueChanged.add(slider, [this](RangeSlider&, int start, int end) { notified = {start, end}; });
  }
  Vector2 at(int idx) const {
    auto corners = slider.markerPivot->worldCorners();
    // Corners 0 and 1 have the left edge's x and its two heights, so their mean is the middle of
    // the track.
    return {corners[0].x + slider.CalcLocalPos(idx), (corners[0].y + corners[1].y) / 2};
  }
  RangeSlider& slider = addPlainCopy<RangeSlider>(canvas.node());
  std::pair<int, int> notified{-1, -1};
};

TEST_F(RangeSliderTest, ConvertsBetweenPositionAndNearestValue) {
  slider.Init<int>({10, 20, 30, 40, 50});
  EXPECT_EQ(notified, std::pair(0, 4));
  EXPECT_EQ(slider.CalcLocalPos(3), 300);
  // The border between values 1 and 2 is at 150; the other two places lie beyond the ends of the
  // track.
  for (auto [place, idx] : {std::pair(149.f, 1), {151.f, 2}, {-50.f, 0}, {900.f, 4}})
    EXPECT_EQ(slider.CalcIdx(place), idx) << place;
  slider.SetRangeValue(40, 20);
  // The indices are 3 and 1, and the end is raised to the start, so both values are 40.
  EXPECT_EQ(slider.GetRangeValue<int>(), std::pair(40, 40));
  EXPECT_EQ(notified, std::pair(0, 4));  // not notified by SetRangeValue()
  // The provider holds int values, so asking for float gives a default pair and logs the error
  // expected below.
  EXPECT_EQ(slider.GetRangeValue<float>(), std::pair(0.f, 0.f));
  EXPECT_THAT(log.take(), testing::Contains(testing::HasSubstr("Invalid type conversion float")));
}

TEST_F(RangeSliderTest, AdaptsToTheWidthOfTheTrack) {
  slider.Init<int>({10, 20, 30});
  Rect::of(slider.node()).setSize({232, 44});
  // The slider notices the new width in onFrame(), so a frame has to pass first.
  frame();
  EXPECT_EQ(slider.slideRect->size().x, 200);
  EXPECT_NEAR(slider.markerPivot->node().children().back()->worldPos().x, at(2).x, 0.1f);
}

TEST_F(RangeSliderTest, SingleOrNoValueIsAtTheStart) {
  // Both lists have no interval between values, so the step is 0 and every place maps to index 0.
  for (auto& values : {List<int>{7}, List<int>(empty)}) {
    slider.Init<int>(values);
    EXPECT_EQ(slider.CalcLocalPos(0), 0);
    EXPECT_EQ(slider.CalcIdx(200), 0);
    EXPECT_EQ(slider.slideRect->size().x, 0);
  }
}

TEST_F(RangeSliderTest, DragMovesTheGrabbedHandle) {
  slider.Init<int>({10, 20, 30, 40, 50});
  struct Case {
    std::pair<int, int> before;
    int from, to;
    std::pair<int, int> after;
  };
  // In the third case the start moves to 4 and lifts the end from 3 to 4. In the last one the
  // press at 2 is between the handles, so nothing moves.
  for (auto& c : std::vector<Case>{
           {{2, 2}, 2, 4, {2, 4}},
           {{2, 2}, 2, 0, {0, 2}},
           {{1, 3}, 1, 4, {4, 4}},  // the start handle pushes the end handle along
           {{1, 3}, 3, 2, {1, 2}},
           {{1, 3}, 2, 4, {1, 3}},  // no handle at the start of the drag
       }) {
    slider.SetRange(c.before.first, c.before.second);
    drag(at(c.from), at(c.to));
    EXPECT_EQ(std::pair(slider.startIdx(), slider.endIdx()), c.after) << c.from << " to " << c.to;
  }
}

}  // namespace
}  // namespace Kelvo
