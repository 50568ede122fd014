#include "engine/view/Window.h"

#include "engine/ui/Label.h"
#include "engine/ui/TestFinger.h"
#include "engine/view/Shoot.h"

namespace engine {
namespace {

struct WindowTest : FingerTest {
  static Colour at(const Texture& picture, int x, int y) {
    auto* pixel = picture.pixels().data() + ((picture.height() - 1 - y) * picture.width() + x) * 4;
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
  }
};

TEST_F(WindowTest, ShowsCanvasesWithTheirMasksAndTexts) {
  constexpr Colour blue{0, 0, 1}, yellow{1, 1, 0}, black{0, 0, 0};
  auto& box = plate("box", canvas.node(), {300, 200});
  box.get<Graphic>()->colour = blue;
  box.add<Mask>();
  auto& wide = plate("wide", box, {1000, 40});
  wide.get<Graphic>()->colour = yellow;
  auto& text = create("text", &box).add<Label>();
  text.rect().fill();
  text.height = TextHeight::Top;
  text.setText("Mail");

  auto shown = picture();
  EXPECT_EQ(at(*shown, 640, 360), yellow);
  EXPECT_EQ(at(*shown, 640, 300), blue);
  EXPECT_EQ(at(*shown, 485, 360), black);
  int bright = 0;
  for (int x = 490; x < 540; ++x)
    for (int y = 430; y < 460; ++y) bright += at(*shown, x, y).r > 0.9f;
  EXPECT_GT(bright, 50) << "the text";
  EXPECT_EQ(at(*picture(720, 1280), 360, 640), yellow);
}

TEST_F(WindowTest, ReadsItsOptions) {
  auto read = [](std::vector<const char*> args) {
    args.insert(args.begin(), "game");
    return WindowOptions::read(int(args.size()), const_cast<char**>(args.data()));
  };
  auto options = read({"other", "--size", "720x1280", "--headless", "--shot", "a.png", "--after", "2.5"});
  EXPECT_EQ(options.width, 720);
  EXPECT_EQ(options.height, 1280);
  EXPECT_EQ(options.shot, "a.png");
  EXPECT_EQ(options.after, 2.5f);
  EXPECT_TRUE(options.headless && !options.times);
  for (auto& wrong : {std::vector{"--size"}, {"--size", "720"}, {"--size", "0x100"}, {"--after", "-1"}})
    EXPECT_THROW(read(wrong), Error) << wrong.back();
}

}  // namespace
}  // namespace engine
