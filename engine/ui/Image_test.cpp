/*
 * Checks images by asking which texture pixel they would draw at a given point. at() lets a
 * graphic draw into a Finder, a pen that paints nothing but looks for the triangle covering the
 * point and interpolates its texture position. An empty result means that nothing is drawn there,
 * which is how the tests for loading, proportions and filling tell hidden points from visible
 * ones.
 */
#include "engine/ui/Image.h"

#include "engine/scene/SceneTest.h"
#include "engine/ui/Pen.h"

namespace engine {
namespace {

struct ImageTest : SceneTest {
  // Finds which texture position is drawn at a position of the image, in pixels from the lower left corner.
  struct Finder : Pen {
    explicit Finder(const Vector2& p) : pos(p) {}
    void glyph(const Glyph&, const Vector2&, float, const Colour&) override {}
    void shape(const Texture* texture, std::span<const Corner> corners) override {
      auto cross = [](const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; };
      // A shape is read as a fan of triangles around its first corner. s and t are the weights of
      // the other two corners; dividing by the signed area makes them independent of the winding.
      for (size_t i = 2; i < corners.size(); ++i) {
        auto a = corners[0].pos, b = corners[i - 1].pos - a, c = corners[i].pos - a, p = pos - a;
        float area = cross(b, c), s = cross(p, c) / area, t = cross(b, p) / area;
        // The negated form also skips triangles without area, whose weights are NaN or infinite.
        if (!(s >= 0 && t >= 0 && s + t <= 1)) continue;
        // A point on an edge shared by two triangles counts twice, so tests must choose points off
        // the edges and diagonals.
        EXPECT_FALSE(found) << "no point may be drawn twice";
        auto from = corners[0].picture;
        found = from + (corners[i - 1].picture - from) * s + (corners[i].picture - from) * t;
        if (texture) *found = *found * Vector2(float(texture->width()), float(texture->height()));
      }
    }
    Vector2 pos;
    std::optional<Vector2> found;
  };
  static std::optional<Vector2> at(Graphic& graphic, const Vector2& pos) {
    Finder finder(pos);
    graphic.draw(finder);
    return finder.found;
  }
  Image& image = create("image").add<Image>();
};

TEST_F(ImageTest, BordersKeepTheirSizeAndTheRestIsStretched) {
  // On a sheet of 100 by 100 pixels, 20 from the left and 30 from the top.
  SpriteShape shape{.x = 20, .y = 30, .width = 30, .height = 20, .left = 10, .bottom = 4, .right = 5, .top = 8};
  image.setSprite(make<Sprite>(make<Texture>(100, 100), shape));
  image.rect().setPivot({0, 0});
  image.rect().setSize({200, 100});
  auto expect = [&](Vector2 pos, Vector2 pixel) {
    auto found = at(image, pos);
    ASSERT_TRUE(found);
    EXPECT_LT(Vector2::Distance(*found, pixel), 0.01f) << pos.x << " " << pos.y << ": " << found->x << " " << found->y;
  };
  // The sprite covers x from 20 to 50 and, counted from below, y from 50 to 70. Points in a border
  // keep their distance from the corner, so 3 and 2 give 23 and 52.
  expect({3, 2}, {23, 52});
  expect({198, 97}, {48, 67});
  expect({10 + 185 / 3.f, 50}, {35, 54 + 8 * 46 / 88.f});
  image.rect().setSize({6, 100});  // narrower than both borders together
  // The borders of 10 and 5 shrink by 6 / 15 to 4 and 2, so x = 2 is the middle of the left one,
  // at 20 + 5 = 25.
  expect({2, 1}, {25, 51});
  expect({5, 1}, {47.5f, 51});
}

TEST_F(ImageTest, NodeFollowsTheSizeOfTheSprite) {
  auto& fit = image.node().add<FitContent>();
  for (auto axis : {Axis::Horizontal, Axis::Vertical}) fit.setFit(axis, Fit::Preferred);
  for (auto [width, height] : {std::pair(40, 20), {10, 30}}) {
    image.setSprite(make<Sprite>(make<Texture>(width, height)));
    frame();
    EXPECT_EQ(image.rect().size(), Vector2(float(width), float(height)));
  }
}

TEST_F(ImageTest, ShowsNothingWhileItsAtlasIsLoading) {
  image.setSprite(make<Sprite>("icons", "sword"));
  EXPECT_FALSE(at(image, {20, 10}));
}

TEST_F(ImageTest, RawImageShowsOnlyItsPartOfTheTexture) {
  auto& frames = create("frames").add<RawImage>();
  frames.rect().setSize({100, 100});
  frames.texture = make<Texture>(80, 40);
  frames.part = {0.5f, 0, 0.25f, 1};
  // x = 30 lies at 80% of the width, which is 0.5 + 0.8 * 0.25 = 0.7 of 80 pixels.
  EXPECT_EQ(at(frames, {30, 0}), Vector2(56, 20));
}

TEST_F(ImageTest, CanKeepTheProportionsOfItsSprite) {
  image.setSprite(make<Sprite>(make<Texture>(40, 20)));
  image.rect().setSize({100, 100});
  EXPECT_TRUE(at(image, {0, 40}));
  image.keepsShape = true;
  // The sprite now covers 100 by 50 in the centre, from y = -25 to 25.
  EXPECT_FALSE(at(image, {0, 40}));
  EXPECT_TRUE(at(image, {40, 10}));
  image.fillKind = FillKind::Vertical;
  image.fill = 0.5f;
  EXPECT_TRUE(at(image, {40, -10}));
  EXPECT_FALSE(at(image, {40, 10}));
}

TEST_F(ImageTest, ShowsOnlyTheFilledPart) {
  image.rect().setSize({100, 100});
  struct Case {
    FillKind kind;
    float fill;
    bool upperRight, lowerRight, lowerLeft, upperLeft;
  };
  // A radial fill of 0.3 spans 108 degrees: past the upper right point at about 34, but short of
  // the lower right one at about 146. Without a fill kind the fraction is ignored, so 0 still
  // shows everything.
  for (auto& c :
       {Case{FillKind::None, 0, true, true, true, true}, Case{FillKind::Horizontal, 0.5f, false, false, true, true},
        Case{FillKind::Vertical, 0.5f, false, true, true, false}, Case{FillKind::Radial, 0, false, false, false, false},
        Case{FillKind::Radial, 0.3f, true, false, false, false}, Case{FillKind::Radial, 0.5f, true, true, false, false},
        Case{FillKind::Radial, 0.8f, true, true, true, false}, Case{FillKind::Radial, 1, true, true, true, true}}) {
    image.fillKind = c.kind;
    image.fill = c.fill;
    EXPECT_EQ(bool(at(image, {20, 30})), c.upperRight) << nameOf(c.kind) << c.fill;
    EXPECT_EQ(bool(at(image, {20, -30})), c.lowerRight) << nameOf(c.kind) << c.fill;
    EXPECT_EQ(bool(at(image, {-20, -30})), c.lowerLeft) << nameOf(c.kind) << c.fill;
    EXPECT_EQ(bool(at(image, {-20, 30})), c.upperLeft) << nameOf(c.kind) << c.fill;
  }
}

}  // namespace
}  // namespace engine
