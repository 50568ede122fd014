/*
 * Tests the balloon's size, lifetime and emoticons, and which NPC types get a hud. The fixture
 * loads a balloon that follows the world's origin, and the tests pass time with frame().
 */
#include "Kelvo/battle/hud/ChatBalloon.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/battle/hud/NpcHud.h"

namespace Kelvo {
namespace {

struct ChatBalloonTest : HudTest {
  ChatBalloonTest() {
    balloon->init();
    UIFollowTarget::StartFollow(Vector3(), *balloon);
  }
  // Initialized before the constructor's body runs, so the balloon exists when init() is called on
  // it.
  Live<ChatBalloon> balloon =
      AssetLoader::Instance->LoadUI<ChatBalloon>(ResourcePath("UI/ChatBalloon.template"), canvas.node(), true);
};

TEST(ChatBalloon, FitsItsText) {
  ChatBalloon balloon;
  struct {
    float text;
    // 160 just fills one line, 161 needs a second and 321 a third.
    Vector2 size;
  } cases[] = {{0, {50, 78}}, {100, {150, 78}}, {160, {210, 78}}, {161, {210, 141}}, {321, {210, 204}}};
  for (auto& [text, size] : cases) EXPECT_EQ(balloon.sizeFor(text), size) << text;
}

TEST_F(ChatBalloonTest, HidesAfterItsShowTime) {
  balloon->Show("");
  EXPECT_FALSE(balloon->isActive());
  balloon->Show("Hello");
  for (int i = 0; i < 9; ++i) frame(1);
  EXPECT_TRUE(balloon->isActive());
  // Starts the ten seconds afresh, so nine more seconds leave the balloon visible and the tenth
  // hides it.
  balloon->Show("Who is there?");
  for (int i = 0; i < 9; ++i) frame(1);
  EXPECT_TRUE(balloon->isActive());
  frame(1);
  EXPECT_FALSE(balloon->isActive());

  balloon->Show("Off the screen");  // where onFrame() isn't called
  eye.setPos({0, 0, 10});
  // Twelve seconds exceed showTime, so update() has to hide the balloon by game time.
  for (int i = 0; i < 12; ++i) frame(1);
  eye.setPos({0, 0, -10});
  frame(1);
  EXPECT_FALSE(balloon->isActive());

  balloon->Show("Hello");
  withTexts();  // changes the language
  EXPECT_FALSE(balloon->isActive());
  balloon->destroy();
}

TEST_F(ChatBalloonTest, PlaysTheFramesOfAnEmoticon) {
  List<TexturePath> frames = {TexturePath("a.png"), TexturePath("b.png"), TexturePath("c.png")};
  List<Ref<Sprite>> sprites = empty;
  // Gives each path a sprite of its own, by whose index the loop below recognises the picture on
  // show.
  for (auto& path : frames) path.sprite.set(sprites.add(make<Sprite>(make<Texture>(1, 1))));
  balloon->showEmoticon(empty, 0.1f, 64, 64);
  EXPECT_FALSE(balloon->isActive());
  balloon->showEmoticon(std::move(frames), 0.1f, 64, 32);
  EXPECT_EQ(balloon->img->rect().size(), Vector2(64, 32));
  std::string seen;
  // A step of 0.05 is half a picture's time, so each index is seen twice before the series starts
  // over.
  for (int i = 0; i < 9; ++i, frame(0.05f)) seen += std::to_string(sprites.indexOf(balloon->img->sprite()));
  EXPECT_EQ(seen, "001122001");
  EXPECT_FALSE(balloon->bg->node().active());
  balloon->Show("Words again");
  EXPECT_FALSE(balloon->img->node().active());
}

TEST(NpcHud, IsOnlyForCertainNpcTypes) {
  std::string with;
  for (int i = 0; i <= int(NpcType::FamilyShop); ++i)
    if (NpcHud::Check(NpcType(i))) with += std::to_string(i) + " ";
  EXPECT_EQ(with, "1 2 8 9 13 14 20 25 26 27 ");
}

}  // namespace
}  // namespace Kelvo
