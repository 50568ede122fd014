/*
 * Tests the effect components by running frames of chosen lengths and reading back texture
 * offsets, rotations, shader values and active nodes. The fixture provides one visible body and
 * turns its displayed sprite into a digit, so that a whole animation can be compared as a string.
 * frame() without an argument advances by 0.1 seconds, on which the numbers of frames rely.
 * Components that would change the same value are destroyed before the next one is added.
 */
#include "Kelvo/effects/parts/EffectParts.h"

#include "engine/platform/Input.h"
#include "engine/play/AnimationPlayer.h"
#include "engine/play/Particles.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/StandIn.h"
#include "Kelvo/effects/parts/CameraHelper.h"
#include "Kelvo/effects/parts/EffectCtrl.h"
#include "Kelvo/effects/parts/Fades.h"
#include "Kelvo/effects/parts/ShaderAnimations.h"
#include "Kelvo/effects/parts/TextureAnimations.h"
#include "Kelvo/effects/parts/Turning.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct EffectPartsTest : KelvoTest {
  Node& node = create("effect");
  MeshRenderer& body = addStandIn(node, StandIn::Object, {1, 1, 1});
  // Returns the index of the visible sprite in a sheet of 2 x 2.
  int cell() {
    // Offsets are measured from the bottom left: sprite 0 lies at (0, 0.5), 1 at (0.5, 0.5), 2 at
    // (0, 0) and 3 at (0.5, 0).
    auto offset = body.ownMaterial()->get<Material::Picture>(Material::mainPicture).offset;
    return int(offset.x * 2) + (offset.y < 0.5f ? 2 : 0);
  }
  std::string cells(int frames, float seconds) {
    std::string seen;
    for (int i = 0; i < frames; ++i) {
      frame(seconds);
      // Read after the frame, so with frames as long as a sprite the first digit is already 1.
      seen += node.activeInScene() ? char('0' + cell()) : '-';
    }
    return seen;
  }
};

TEST_F(EffectPartsTest, SpritesAreCountedFromTheTopLeft) {
  EXPECT_EQ(cellOfSheet(0, 4, 2), Box(0, 0.5f, 0.25f, 0.5f));
  EXPECT_EQ(cellOfSheet(5, 4, 2), Box(0.25f, 0, 0.25f, 0.5f));
  EXPECT_EQ(cellOfSheet(0, 0, 0), Box(0, 0, 1, 1));

  struct Case {
    int start, end;
    bool loop, keepsLast;
    const char* seen;
  };
  // The second case shows sprites 1 and 2, since `end` is a count. The last one switches the node
  // off in the fourth frame, when the count of 4 is reached.
  for (auto& [start, end, loop, keepsLast, seen] : {Case{0, 4, true, true, "12301230"},
                                                    {1, 2, true, true, "21212121"},
                                                    {0, 4, false, true, "12333333"},
                                                    {0, 4, false, false, "123-----"}}) {
    node.setActive(true);
    auto& sheet = node.add<EffectCtrl>();
    sheet.UseSpriteAnimation = true;
    sheet.uvsprite_StartFrame = start;
    sheet.uvsprite_EndFrame = end;
    sheet.uvsprite_Loop = loop;
    sheet.uvsprite_LastFrameView = keepsLast;
    EXPECT_EQ(cells(8, 1), seen);
    destroyNow(sheet);
  }
}

TEST_F(EffectPartsTest, SpritesAreShownForTheirDuration) {
  auto& tiles = node.add<UVTileAnimation>();
  tiles.uvTieX = tiles.uvTieY = 2;
  // Four cells in 2 seconds make 0.5 seconds for each, one frame of the first check.
  tiles.duration = 2;
  EXPECT_EQ(cells(5, 0.5f), "12301");
  EXPECT_EQ(cells(3, 5), "230") << "at most one cell per frame";
  tiles.customLength = true;
  // Cell 0 lasts 0.25 seconds and cell 1 a whole second, which gives four frames of 1 below. Cells
  // without an entry keep 0.5 seconds, thus two frames of 2.
  tiles.length = {0.25f, 1};
  EXPECT_EQ(tiles.GetIndexFromTime(0.3f), 1);
  EXPECT_EQ(tiles.GetIndexFromTime(9), 4);
  tiles.Play();
  EXPECT_EQ(cells(7, 0.25f), "1111223");
  tiles.loop = false;
  EXPECT_EQ(cells(4, 0.5f), "3333");
  EXPECT_FALSE(tiles.isPlaying());

  auto& image = create("image").add<RawImage>();
  auto& frames = image.node().add<UI_ImageTileAnimation>();
  frames.totalCount = 7;
  frames.playTime = 7;
  frames.reverse = true;
  std::string seen;
  for (int i = 0; i < 4; ++i) {
    // Seven pictures in 7 seconds change once per second; the extra 0.01 keeps rounding from
    // delaying a change.
    frame(1.01f);
    // Rebuilds the index in a 3 x 3 sheet. y is the lower edge, so 1 - y is 1/3 for the top row,
    // and 1/3 * 3 - 0.5 is cut to 0.
    seen += std::to_string(int(image.part.x * 3 + 0.5f) + 3 * int((1 - image.part.y) * 3 - 0.5f)) + " ";
  }
  EXPECT_EQ(seen, "6 5 4 3 ");

  auto& scroll = node.add<UVScrollAnimation1>();
  frame(0.5f);
  auto noise = [&] { return body.ownMaterial()->get<Material::Picture>("_DisTexture"); };
  EXPECT_EQ(noise().offset, Vector2(0.5f, 0));
  EXPECT_EQ(noise().scale, Vector2(0.2f, 1));
  scroll.Stop();
  EXPECT_EQ(noise().offset, Vector2());
}

TEST_F(EffectPartsTest, RotateByAnAngleOrTowardsTheCamera) {
  auto& turning = node.add<EffectCtrl>();
  turning.rotationAngle = 90;
  turning.maxRotationAngle = 180;
  for (int i = 0; i < 6; ++i) frame(1);
  // The steps reach 90, 180 and 270; 180 doesn't exceed the limit yet, so a third step follows.
  EXPECT_NEAR(node.rot().eulerAngles().y, 270, 0.1f) << "must stop after the step that exceeds maxRotationAngle";
  destroyNow(turning);

  auto& spinning = node.add<AutoRotation_p>();
  spinning.rotationSpeed = 100;
  for (int i = 0; i < 2; ++i) frame(1);
  EXPECT_NEAR(node.rot().eulerAngles().y, 180, 0.1f);
  input().fingerDown(0, {100, 0});
  frame(1);
  input().fingerMove(0, {70, 0});
  frame(1);
  // The drag by 30 to the left adds 30 degrees, while the rotation of 100 degrees per second
  // pauses under the finger.
  EXPECT_NEAR(node.rot().eulerAngles().y, 210, 0.1f);
  destroyNow(spinning);

  auto& eye = create("Main Camera").add<Camera>();
  eye.node().setPos({10, 0, 0});
  auto& board = node.add<Billboard>();
  board.axis = Billboard::Axis::YMinus;
  frame();
  EXPECT_LT((node.rot() * Vector3::down - Vector3::right).magnitude(), 0.001f);
}

TEST_F(EffectPartsTest, FadeAndFitTheScreen) {
  auto& fade = create("fade").add<DissolveFadeEffect>();
  auto& gone = create("gone");
  fade.dissolveTargets = {gone, node};
  // Leaves an empty entry in the targets, which the fade has to skip.
  destroyNow(gone);
  SignalMarker begin;
  begin.signal = "Dissolve_Play";
  fade.onMarker(create("film").add<TimelinePlayer>(), begin);
  auto dissolved = [&] { return body.ownMaterial()->get<float>("_Dissolved"); };
  for (int i = 0; i < 3; ++i) frame(0.5f);
  EXPECT_GT(dissolved(), 0.4f);
  EXPECT_LT(dissolved(), 1);
  for (int i = 0; i < 3; ++i) frame(0.5f);
  EXPECT_EQ(dissolved(), 1);

  auto before = screen;
  for (auto& [width, height, expected] : {std::tuple(1600, 900, Box{0, 0, 1, 1}),
                                          {400, 300, Box{0, 0.125f, 1, 0.75f}},
                                          {1440, 720, Box{1 / 18.f, 0, 8 / 9.f, 1}}}) {
    screen = {width, height};
    auto film = CameraHelper::RetainAspectRatio(16, 9);
    EXPECT_LT((film.min() - expected.min()).magnitude() + (film.size() - expected.size()).magnitude(), 1e-5f);
  }
  screen = before;
}

TEST_F(EffectPartsTest, EndByThemselves) {
  auto& click = create("click").add<ClickEffect>();
  auto& sparks = click.node().add<Particles>();
  sparks.loop = sparks.playsAtOnce = false;
  // Emission and lives of 0.5 seconds are over after 1 second at most; the loop below waits for 2.
  sparks.length = sparks.minLife = sparks.maxLife = 0.5f;
  frame();
  EXPECT_FALSE(click.node().active());
  click.Play({1, 2, 3});
  frame(0.2f);
  EXPECT_TRUE(click.node().active());
  EXPECT_EQ(click.node().worldPos(), Vector3(1, 2, 3));
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_FALSE(click.node().active());

  auto& shot = create("shot").add<EffectCamera>();
  shot.defeat = create("defeat", &shot.node()).add<Camera>();
  shot.defeat->node().add<AnimationPlayer>().add(nullptr, "fall");
  frame();
  EXPECT_FALSE(shot.defeat->node().active());
  shot.start(shot.PlayEnd(false, true));
  frame(0.5f);
  EXPECT_TRUE(shot.defeat->node().active());
  for (int i = 0; i < 3; ++i) frame(0.5f);
  EXPECT_FALSE(shot.defeat->node().active());
  EXPECT_FALSE(shot.playing());

  Live<Node> brief = create("brief");
  brief->add<SelfDestruction>().TimeToLive = 1;
  frame(0.6f);
  EXPECT_TRUE(brief);
  frame(0.6f);
  EXPECT_FALSE(brief);
}

TEST_F(EffectPartsTest, NeverShowTheSameTwiceInARow) {
  auto& fish = create("fish").add<FishEffectAniCtrl>();
  for (auto* name : {"0", "1", "2"}) {
    auto& jump = create(name, &fish.node());
    jump.setActive(false);
    jump.add<AnimationPlayer>().add(nullptr, "jump");
    fish.effectList.add(jump);
  }
  auto shown = [&] {
    std::string names;
    for (auto& one : fish.effectList)
      if (one->active()) names += one->name;
    return names;
  };
  std::string story;
  float waited = 0, shortest = 9;
  for (int i = 0; i < 600; ++i) {
    frame();
    auto now = shown();
    ASSERT_LE(now.size(), 1);
    waited += 0.1f;
    // `waited` goes back to 0 in frames with a visible child, so it's 0.1 while one stays visible.
    // Above 0.15 there was at least one empty frame, and a new showing begins.
    if (!now.empty() && (story.empty() || waited > 0.15f)) {
      if (!story.empty()) EXPECT_NE(story.back(), now[0]);
      story += now;
      shortest = std::min(shortest, waited);
    }
    if (!now.empty()) waited = 0;
  }
  EXPECT_GE(story.size(), 12);
  EXPECT_GE(shortest, 0.9f);
  fish.playEffects = false;
  frame();
  EXPECT_EQ(shown(), "");
}

TEST_F(EffectPartsTest, AnimateShaderValues) {
  auto& trial = node.add<ShaderAnimation>();
  trial.animableShader = "Model";
  trial.animatedProperty = "_FadeOut";
  trial.curve = Curve::line(0, 1, 1, 0);
  trial.durationTime = 1;
  // Lets onBegin() save the shader "Simple", which Play(0) brings back at the end.
  frame();
  trial.Play(1);
  auto faded = [&] { return body.ownMaterial()->get<float>("_FadeOut"); };
  EXPECT_EQ(body.ownMaterial()->shader, "Model");
  EXPECT_EQ(faded(), 1);
  for (int i = 0; i < 6; ++i) frame();
  // The first frame only begins the count, so six frames make 0.5 seconds. The tolerance allows
  // one frame more or less.
  EXPECT_NEAR(faded(), 0.5f, 0.11f);
  for (int i = 0; i < 8; ++i) frame();
  EXPECT_EQ(faded(), 0);
  trial.animableShader = {};
  trial.Play(0);
  EXPECT_EQ(body.ownMaterial()->shader, "Simple");

  // The angle is speed times game time, so this speed reaches 90 degrees in the next frame.
  node.add<Texture_Rotation>().rotateSpeed = 90 / float(frameTime.game + 0.1);
  frame();
  auto turn = body.ownMaterial()->get<Material::Matrix>("_Rotation");
  // Applies two rows of the matrix to (1, 0.5), the middle of the right edge, which a quarter turn
  // moves to (0.5, 1).
  auto x = turn[0] * 1 + turn[1] * 0.5f + turn[3], y = turn[4] * 1 + turn[5] * 0.5f + turn[7];
  EXPECT_NEAR(x, 0.5f, 1e-4f) << "must be a quarter turn around the centre";
  EXPECT_NEAR(y, 1, 1e-4f);
}

}  // namespace
}  // namespace Kelvo
