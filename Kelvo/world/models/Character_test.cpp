/*
 * Tests how a character switches between sequences and returns to moving or idling, and also its
 * sounds, effect positions, bounds and face. A test builds its character with add and lets time
 * pass with after, which runs an engine frame and then the character's update. The fixture holds
 * one character at a time, so a test that builds several destroys each before the next. Templates,
 * table rows and sound players have to be set up before add, because creation already reads them.
 */
#include "Kelvo/world/models/Character.h"

#include <gmock/gmock.h>

#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/models/ModelChecks.h"
#include "Kelvo/world/models/ModelViewerHelper.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;

struct CharacterTest : KelvoTest {
  ~CharacterTest() override {
    // After a test that destroys its characters in a loop, destroy runs here a second time on the
    // last one.
    if (chr) chr->destroy();
  }
  Character& add(const char* race, const Character::CreateOptions& options = {}) {
    chr = Character::create(1, RaceType(race), empty, options);
    return *chr;
  }
  std::string after(float seconds) {
    // The limit is half a step, so rounding errors neither add nor drop a frame: after(0.5f) makes
    // five updates.
    for (; seconds > 0.05f; seconds -= 0.1f) {
      frame();
      chr->update();
    }
    return chr->CurSequence().str();
  }
  ModelRows rows;
  Ref<Character> chr;
};

TEST_F(CharacterTest, PriorityDecidesWhetherASequenceInterrupts) {
  struct Case {
    const char *running, *next;
    int first, second;
    const char* then;
  };
  for (auto& [running, next, first, second, then] : {Case{"run", "hit", 0, 10, "hit"},
                                                     {"hit", "run", 10, 0, "hit"},
                                                     {"hit", "run", 10, 10, "run"},
                                                     {"hit", "die1", 31, 100, "die1"},
                                                     {"die1", "hit", 100, 31, "die1"}}) {
    // Each case gets a new character, so no priority is left over from the case before.
    add("Wolf");
    EXPECT_TRUE(chr->StartSequence(running, {.priority = first}));
    // True for the refused cases as well: the result says that the name is known, not that the
    // sequence now plays.
    EXPECT_TRUE(chr->StartSequence(next, {.priority = second}));
    EXPECT_EQ(chr->CurSequence(), then) << next << " after " << running;
    chr->destroy();
  }
}

TEST_F(CharacterTest, LogsAnUnknownSequenceOnce) {
  add("Wolf");
  // Drops the messages from the creation, so that the check at the end sees only those of the
  // requests.
  log.take();
  EXPECT_FALSE(chr->StartSequence({}, {.priority = 50})) << "an empty sequence must not be logged";
  EXPECT_FALSE(chr->StartSequence("fly", {.priority = 50}));
  // Finds the null entry that the first request left, hence true and no second warning.
  // HasSequence still denies the name.
  EXPECT_TRUE(chr->StartSequence("fly", {.priority = 50}));
  EXPECT_FALSE(chr->HasSequence("fly"));
  EXPECT_EQ(chr->CurSequence(), "idle");
  EXPECT_THAT(log.take(), ElementsAre("W Wolf NoSeq fly"));
}

TEST_F(CharacterTest, OnChangeIsAlsoCalledForARefusedSequence) {
  add("Wolf");
  std::string heard;
  chr->StartSequence("hit", {.priority = 10, .onChange = [&] { heard += "hit "; }});
  // Refused, since its default priority is below 10, yet it calls the callback of "hit" and stores
  // its own.
  chr->StartSequence("run", {.onChange = [&] { heard += "run "; }});
  EXPECT_EQ(heard, "hit ");
  EXPECT_EQ(chr->CurSequence(), "hit");
  // Calls what the refused "run" had stored.
  chr->StartSequence("die1", {.priority = 100});
  EXPECT_EQ(heard, "hit run ");
}

TEST_F(CharacterTest, PriorityExpiresOnlyWithAMoveSequence) {
  for (bool moves : {false, true}) {
    add("Wolf");
    if (moves) chr->SetMoveSeq("run", 1);
    chr->StartIdleSequence(true);
    // Refused, because the forced idle sequence still holds priority 30 in the frame of its start.
    chr->StartSequence("hit", {.priority = 10});
    EXPECT_EQ(chr->CurSequence(), "idle");
    // One update uses up the duration of 0. With a move sequence the priority drops to 1 and 10
    // gets through; without one it stays at 30.
    after(0.1f);
    chr->StartSequence("hit", {.priority = 10});
    EXPECT_EQ(chr->CurSequence(), moves ? "hit" : "idle");
    chr->destroy();
  }
}

TEST_F(CharacterTest, ReturnsToTheMoveOrIdleSequence) {
  add("Wolf");
  chr->SetMoveSeq("run", 1);
  int ended = 0;
  chr->StartSequence("hit", {.priority = 10, .onComplete = [&] { ++ended; }});
  EXPECT_EQ(after(0.5f), "hit");
  // With both rates at 0 the sequence cannot end, however long it waits, so the completion
  // callback must not come either.
  chr->setAniSpeed(0, 0, true);
  EXPECT_EQ(after(1), "hit");
  EXPECT_EQ(ended, 0);
  chr->setAniSpeed(1, 1, false);
  // A move sequence is set, but the character is not moving, so the end of "hit" leads to idle.
  EXPECT_EQ(after(1), "idle");
  EXPECT_EQ(ended, 1);
  chr->setMoving(true);
  // Starts at once, without an update in between.
  EXPECT_EQ(chr->CurSequence(), "run");
  chr->StartSequence("hit", {.priority = 10});
  // Long enough for "hit" to end. The character is still moving, so "run" follows instead of idle.
  EXPECT_EQ(after(1.2f), "run");
  chr->setMoving(false);
  // Stopping has cleared the current sequence, so a single update is enough to start idle.
  EXPECT_EQ(after(0.1f), "idle");
  chr->Die(false);
  EXPECT_EQ(after(5), "die1");  // stays on the ground
}

TEST_F(CharacterTest, OnlyThePlayersHeroPlaysIdlePoses) {
  add("Wolf");
  EXPECT_EQ(after(40), "idle");
  chr->destroy();

  auto& window = create("stage");
  // Below a ModelViewerHelper even the player's own hero must keep to plain idle.
  window.add<ModelViewerHelper>();
  add("Wolf", {.myChr = true, .parent = window});
  EXPECT_EQ(after(40), "idle");
  chr->destroy();

  add("Wolf", {.myChr = true});
  EXPECT_EQ(after(9), "idle");
  // Between 9 and 10.5 seconds the wait runs out, LobbyAni_stand becomes the idle sequence, and a
  // pose is already playing.
  EXPECT_EQ(after(1.5f), "LobbyAni_1");
  EXPECT_EQ(chr->idleSeq(), "LobbyAni_stand");
  // An ordinary sequence brings the initial idle sequence back, while "victory" below outlasts
  // one.
  chr->StartSequence("hit", {.priority = 10});
  EXPECT_EQ(chr->idleSeq(), "idle");
  chr->setIdleSeq("victory");
  chr->StartSequence("run", {.priority = 10});
  EXPECT_EQ(chr->idleSeq(), "victory");
}

TEST_F(CharacterTest, HiddenCharacterPlaysNothing) {
  add("Wolf");
  // Set after add, so the idle clip is already playing and has to remain the current one.
  chr->hidden = true;
  chr->StartSequence("hit", {.priority = 10});
  EXPECT_EQ(chr->playingAni()->name, "idle");
}

TEST_F(CharacterTest, PlaysTheFootstepsOfItsClips) {
  struct Steps : SilentPlayer {
    int count = 0;
    Live<SfxHandle> PlaySfx3D(const Text& soundId, const Vector3&, bool) override {
      // Counts only the sound "run", so other sounds do not disturb the result.
      count += soundId == "run";
      return nullptr;
    }
  };
  auto& steps = create("sounds").add<Steps>();
  SoundPlayer::Instance = steps;
  auto& loader = ModelLoader::install();
  // The event goes into the cached template before the character is made from it, so the
  // character's own clip has it too.
  loader.LoadGameObject(ResourcePath("hero/bones.template"), true, true)
      ->get<AnimationPlayer>()
      ->clips.first()
      ->events.add({0.5f, "footsound", 0, ""});
  add("Crusader");
  after(1);
  EXPECT_EQ(steps.count, 1);
}

TEST_F(CharacterTest, FindsPositionsForEffects) {
  ModelLoader::install();
  auto& place = create("place");
  place.setPos({10, 0, 0});
  add("Crusader", {.parent = place});
  struct Case {
    const char *attachto, *parent;
    float height, x, y;
    bool stayOn, isShadowBone;
  };
  // Plain names give an offset from the parent, while a leading "!" or "_" gives a height and sets
  // stayOn. The unknown "tail" is answered like "center".
  for (auto& expected : {Case{"", "Crusader", 0, 0, 0},
                         {"center", "Crusader", 0, 0, 1},
                         {"top", "Crusader", 0, 1, 3},
                         {"shadow", "Bip01", 0, 0, 0, false, true},
                         {"!center", "place", 1, 0, 0, true},
                         {"!top", "place", 3, 0, 0, true},
                         {"_center", "Bip01", 1, 0, 0, true},
                         {"_top", "place", 3, 0, 0, true},
                         {"hand", "Hand", 0, 0, 0},
                         {"tail", "Crusader", 0, 0, 1}}) {
    auto found = chr->getSpawnArgs(expected.attachto);
    EXPECT_EQ(found.parent->name, expected.parent) << expected.attachto;
    EXPECT_EQ(found.height, expected.height) << expected.attachto;
    EXPECT_EQ(found.localAddPos, Vector3(expected.x, expected.y, 0)) << expected.attachto;
    EXPECT_EQ(found.stayOn, expected.stayOn) << expected.attachto;
    EXPECT_EQ(found.isShadowBone, expected.isShadowBone) << expected.attachto;
  }
  // These are world positions: the offset {1, 3} of "top" becomes {11, 4}, as the place is at x =
  // 10 and all results lie 1 higher than the offsets.
  for (auto& [pivot, pos] : {std::pair("", Vector3(10, 1, 0)),
                             {"Center", {10, 2, 0}},
                             {"bottom", {10, 1, 0}},
                             {"top", {11, 4, 0}},
                             {"_top", {10, 4, 0}},
                             {"hand", {11, 2, 0}},
                             {"tail", {10, 2, 0}}})
    EXPECT_EQ(chr->getEffectTargetPos(pivot), pos) << pivot;
}

TEST_F(CharacterTest, BoundsAreRelativeToThePosition) {
  auto& place = create("place");
  place.setPos({50, 0, 0});
  for (bool later : {false, true}) {
    add("Wolf", {.loadAsync = later, .parent = place});
    // Gives the asynchronous creation time to finish; both ways of loading must lead to the same
    // bounds.
    after(0.3f);
    EXPECT_NEAR(chr->bounds().max().y, 1, 1e-4f);
    // Stays at 0.5 although the place is at x = 50.
    EXPECT_NEAR(chr->bounds().max().x, 0.5f, 1e-4f);
    chr->destroy();
  }
}

TEST_F(CharacterTest, PlaysFacialAnimations) {
  auto& loader = ModelLoader::install();
  loader.addMesh("hero/face");
  // The group has "idle" with two pictures, shown for 0.5 and 0.2, and "empty" with none.
  rows.put<FacialAniTable>("eyes,idle,open,0.5,shut,0.2\neyes,empty\n");
  auto meshes = make<DefaultMeshes>();
  meshes->face = ResourcePath("hero/face.template");
  auto& model = asMutable(Data::row<ChrModelTable>(RaceType("Crusader")));
  model.defaultmeshes = meshes;
  model.facialAni = "eyes";
  auto open = make<Texture>(1, 1), shut = make<Texture>(1, 1);
  auto& pictures = Data::table<FacialAniTable>()->FindGroup("eyes")->get("idle")->texlist;
  // With the textures already in the table, showFace has nothing to load.
  pictures[0]->tex.sprite.set(open);
  pictures[1]->tex.sprite.set(shut);

  add("Crusader");
  auto seen = [&] { return chr->GetFaceMaterial()->get<Material::Picture>("_MainTex").texture; };
  EXPECT_EQ(seen(), open);
  after(0.6f);
  EXPECT_EQ(seen(), shut);
  // About 0.1 was carried over from the first picture, so 0.2 more ends the second one and the
  // index wraps to 0.
  after(0.2f);
  EXPECT_EQ(seen(), open);
  // Ends the cycle but leaves the last picture on the face.
  chr->PlayFacialAnimation("empty");
  after(1);
  EXPECT_EQ(seen(), open);
}

}  // namespace
}  // namespace Kelvo
