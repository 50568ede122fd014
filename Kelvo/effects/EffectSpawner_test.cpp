/*
 * Plays effects on a test body and checks when they appear, where they are placed, whether the
 * player gets to see them and how they end. A frame lasts a tenth of a second in these checks, so
 * expected times become frame counts. The body updates its own spawner on its frames, and the
 * spawner's calls back to the body are recorded in body.story and body.spawned, which the next
 * play changes again. The filters for visible effects and the ground height are static, so tests
 * that change them put them back. The second fixture checks the watcher that fades out and
 * releases pooled objects without a spawner.
 */
#include "Kelvo/effects/EffectSpawner.h"

#include "engine/scene/Scene.h"
#include "Kelvo/effects/EffectMgr.h"
#include "Kelvo/effects/EffectsTest.h"
#include "Kelvo/effects/EffectTargetPos.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/screens/social/party/PartyTest.h"

namespace Kelvo {
namespace {

using Stop = EffectSpawner::Stop;

struct EffectSpawnerTest : EffectsTest {
  // Returns the seconds until the object is back in the pool, or -1 if it doesn't return within the time that is tested
  // here.
  float endOf(const Live<Node>& object) {
    // The first check comes before any frame, so an effect that ends at once gives 0. The last one
    // comes after 11 frames, at 1.1 s, just past the longest expected time of 1 s.
    for (int i = 0; i < 12; ++i, frame())
      if (!object->active()) return float(i) * 0.1f;
    return -1;
  }
};

TEST_F(EffectSpawnerTest, EndsDependingOnHowItIsStopped) {
  constexpr float never = -1;
  // Rows 7 and 8 show that the linger time counts for Leave but not for Terminate, which uses the
  // fade instead. Row 1 shows that an effect that doesn't end with its cause is spared by
  // destroyAll() unless it is forced. With a lifetime of 1, neither linger nor fade delays the
  // end: in row 9 the effect runs for its full second or, if forced, ends at once.
  const struct {
    float lifetime;  // 0 means that it ends with its particles, which loop here
    bool endsWithCause;
    float linger, fade;
    Stop how;
    float byId, all, forced;  // expected seconds until it ends, for each way to stop it
  } cases[] = {
      {0, false, 0, 0, Stop::Leave, never, never, never},
      {0, false, 0, 0.5f, Stop::Terminate, 0.5f, never, 0.5f},
      {0, false, 0.3f, 0, Stop::Stop, never, never, 0.3f},
      {0, true, 0, 0.5f, Stop::Leave, 0, 0, 0},
      {0, true, 0, 0.5f, Stop::Stop, 0, 0, 0},
      {0, true, 0, 0.5f, Stop::Terminate, 0.5f, 0.5f, 0.5f},
      {0, true, 0, 0, Stop::Terminate, 0, 0, 0},
      {0, true, 0.3f, 0, Stop::Leave, 0.3f, 0.3f, 0.3f},
      {0, true, 0.3f, 0, Stop::Terminate, 0, 0, 0},
      {1, false, 0.3f, 0.5f, Stop::Stop, 1, 1, 0},
      {1, true, 0.3f, 0.5f, Stop::Leave, 0, 0, 0},
      {1, false, 0, 0.5f, Stop::Terminate, 0, 1, 0},
  };
  for (auto& c : cases) {
    auto data = glow();
    data->lifetime = c.lifetime;
    data->shouldBeDestroyed = c.endsWithCause;
    data->postDestroyTime = c.linger;
    // A fade of 0 switches fading off, so that such rows test the end without it.
    data->useFadeOut = c.fade > 0;
    data->fadeOutSeconds = c.fade;
    const std::pair<float, std::function<void(int)>> ways[] = {
        {c.byId, [&](int id) { spawner->destroy(id, c.how); }},
        {c.all, [&](int) { spawner->destroyAll(c.how, false); }},
        {c.forced, [&](int) { spawner->destroyAll(c.how, true); }},
    };
    for (auto& way : ways) {
      int id = spawner->Play(body, nullptr, 0, data);
      // Copied here because the next play overwrites body.spawned.
      auto object = body.spawned;
      ASSERT_TRUE(object->active());
      way.second(id);
      EXPECT_NEAR(endOf(object), way.first, 0.01f) << "row " << &c - cases << ", way " << &way - ways;
      // In the "never" cases the object is still active here. It is removed, and the spawner gets
      // a frame to update, so that the next way starts without leftovers that destroyAll() would
      // also reach.
      destroyNow(*object);
      frame();
    }
  }
}

TEST_F(EffectSpawnerTest, AppearsAgainAndAgain) {
  auto data = glow();
  data->count = 3;
  data->delay = 0.5f;
  data->interval = 1;
  data->lifetime = 0.3f;
  // The rate shortens both delay and interval. At rate 1, the delay of 0.5 s ends in frame 5, and
  // the repeats follow 9 frames apart. At rate 2, 0.25 s is rounded up to frame 3, and the repeats
  // follow 4 frames apart.
  for (float rate : {1.f, 2.f}) {
    body.rate = rate;
    body.story.clear();
    spawner->Play(body, nullptr, 0, data);
    std::vector<int> frames;  // frames in which it appears; the first frame counts towards the interval
    for (int i = 1; i <= 30; ++i) {
      frame();
      // Taking the story empties it, so a frame is listed only if something was spawned in that
      // very frame.
      if (!std::exchange(body.story, {}).empty()) frames.push_back(i);
    }
    EXPECT_EQ(frames, rate == 1 ? std::vector({5, 14, 23}) : std::vector({3, 7, 11}));
    EXPECT_TRUE(spawner->effObjs().isEmpty());
  }
  // A negative delay keeps the effect from appearing at all. The story is already empty because
  // the loop above took it after its last frame.
  data->delay = -1;
  spawner->Play(body, nullptr, 0, data);
  frame(10);
  EXPECT_EQ(body.story, "");
}

TEST_F(EffectSpawnerTest, StopsTheFirstOfItsRepeats) {
  auto data = glow();
  data->count = 2;
  data->shouldBeDestroyed = true;
  // Both repeats share this id. An id therefore names a group, and destroy() ends one object of it
  // per call, the earliest first.
  int id = spawner->Play(body, nullptr, 0, data);
  auto first = spawner->getEffObj(id);
  frame();
  EXPECT_EQ(spawner->effObjs().size(), 2);
  spawner->destroy(id, Stop::Leave);
  EXPECT_FALSE(first->active());
  EXPECT_EQ(spawner->effObjs().size(), 1);
  EXPECT_NE(spawner->getEffObj(id), first);
  spawner->destroy(id, Stop::Leave);
  // One call more than is needed after the first two objects: stopping an id that has nothing left
  // must do no harm.
  spawner->destroy(id, Stop::Leave);
  EXPECT_FALSE(spawner->getEffObj(id));
}

TEST_F(EffectSpawnerTest, RespectsWhoseEffectsThePlayerWantsToSee) {
  signIn(1);
  partyOf({1, 2});
  withEffects({{"effectdata/a", {{"assets/data/effectdata/a/b#0.effect", R"({"eff": "effect/glow.template"})"}}}});
  using enum VisibleEffect;
  constexpr uint64_t me = 1, friendly = 2, stranger = 3, nobody = EffectSpawner::noStarter;
  // The columns ownBody, ownTarget and flag are ways in which an effect of somebody else may still
  // count as the player's own. The last two columns are the results for the same effect, once
  // given as data and once looked up by its id, which go through different overloads of Play().
  const struct {
    VisibleEffect wanted;
    uint64_t starter;
    bool ownBody, ownTarget, flag;
    bool byData, byId;
  } cases[] = {
      {My, me, false, false, false, true, true},
      {My, friendly, false, false, false, false, false},
      {My, friendly, true, false, false, true, true},
      {My, friendly, false, true, false, false, false},  // checked twice, but only the first check considers the target
      {My, friendly, false, false, true, true, true},
      {My, nobody, false, false, false, true, true},
      {Party, friendly, false, false, false, true, true},
      {Party, stranger, false, false, false, false, false},
      {All, stranger, false, false, false, true, true},
  };
  auto data = glow();
  for (auto& c : cases) {
    EffectSpawner::visibleEffectState = c.wanted;
    // The first argument makes the spawner belong to the player's own character. A new one for
    // each row keeps the rows independent of each other.
    auto own = make<EffectSpawner>(c.ownBody, false);
    auto target = make<EffectTargetPos>(Vector3(), EffectTargetPos::Owner{.my = c.ownTarget});
    EXPECT_EQ(own->Play(body, *target, c.starter, data, c.flag) != -1, c.byData) << &c - cases;
    EXPECT_EQ(own->Play(body, *target, c.starter, EffectId("effectdata/a", "b", "0"), c.flag) != -1, c.byId)
        << &c - cases;
  }
  // The setting is static and would otherwise still filter the plays below and in later tests.
  EffectSpawner::visibleEffectState = All;

  EXPECT_NE(spawner->Play(body, nullptr, me, data), -1);
  EXPECT_EQ(spawner->Play(body, nullptr, me, EffectId("effectdata/a", "b", "0")), -1);
  // A hidden target suppresses the effect even though its starter is the player and all effects
  // are wanted.
  auto hidden = make<EffectTargetPos>(Vector3(), EffectTargetPos::Owner{.hidden = true});
  EXPECT_EQ(spawner->Play(body, *hidden, me, data), -1);
  EffectSpawner::disableEffect = true;
  EXPECT_EQ(spawner->Play(body, nullptr, me, data), -1);
  EffectSpawner::disableEffect = false;
}

TEST_F(EffectSpawnerTest, IsPlacedAccordingToItsData) {
  StayOnGround::groundHeight = 1;
  // The bone is at (10, 7, 0) in the world, turned by 90 degrees like the body and twice as large.
  // The offsets (0, 1, 0) of the data and (0, 0, 1) of the place add up to (0, 1, 1), which the
  // scale makes (0, 2, 2) and the turn (2, 2, 0). This gives the (12, 9, 0) expected below.
  auto& bone = create("bone", &body.node());
  bone.setPos({0, 2, 0});
  bone.setScale(Vector3::one * 2);
  body.node().setWorldPos({10, 5, 0});
  body.node().setRot(Quaternion::Euler(0, 90, 0));
  body.place = {.parent = bone, .height = 0.5f, .localAddPos = {0, 0, 1}};

  auto show = [&](const std::function<void(EffectData&)>& change) {
    auto data = glow();
    data->pos = {0, 1, 0};
    data->scale = Vector3::one * 3;
    data->lifetime = 1;
    change(*data);
    spawner->Play(body, nullptr, 0, data);
    return body.spawned;
  };
  auto plain = show([](auto&) {});
  EXPECT_EQ(plain->parent(), Live(bone));
  EXPECT_NEAR((plain->worldPos() - Vector3(12, 9, 0)).magnitude(), 0, 1e-4f);
  // The bone's scale of 2 moves the effect but doesn't enlarge it: the size stays at the 3 of the
  // data. The particles are scaled as well, so the template's speed of 2 becomes 6.
  EXPECT_NEAR(plain->worldScale().x, 3, 1e-4f);
  EXPECT_EQ(plain->get<Particles>()->startSize.x, 3);
  EXPECT_EQ(plain->get<Particles>()->startSpeed, 6);

  auto scaled = show([](auto& data) { data.scaleAppliedByParent = data.scaleAppliedByChrSize = true; });
  // The parent's scale now counts for the node, 3 * 2 = 6, while the particles take the size of
  // the body instead, 3 * 1.5 = 4.5.
  EXPECT_NEAR(scaled->worldScale().x, 6, 1e-4f);
  EXPECT_EQ(scaled->get<Particles>()->startSize.x, 3 * body.effectSize());

  auto left = show([](auto& data) { data.leaveToWorld = true; });
  EXPECT_FALSE(left->parent());
  EXPECT_NEAR((left->worldPos() - Vector3(12, 9, 0)).magnitude(), 0, 1e-4f);

  auto grounded = show([](auto& data) { data.ground = true; });
  auto locked = show([](auto& data) {
    data.lockRotate = true;
    data.rot = {0, 0, 30};
  });
  // The body turns after the effects have been spawned, so the locked one has to be held in place
  // and not just be placed correctly once.
  body.node().setRot(Quaternion::Euler(0, 45, 0));
  frame();
  // The ground height of 1 plus the place's height of 0.5. The height of the bone and the offset
  // in the data no longer matter.
  EXPECT_NEAR(grounded->worldPos().y, 1.5f, 1e-4f);
  EXPECT_NEAR(locked->worldRot().eulerAngles().z, 30, 0.01f);
  EXPECT_NEAR(locked->worldRot().eulerAngles().y, 0, 0.01f);

  // Deactivated objects are no longer kept in place.
  grounded->setActive(false);
  // This frame has to pass while the object is inactive, since that is when it is dropped from
  // those kept on the ground.
  frame();
  grounded->setActive(true);
  grounded->setWorldPos({0, 7, 0});
  frame();
  EXPECT_NEAR(grounded->worldPos().y, 7, 1e-4f);
  StayOnGround::groundHeight = 0;
}

TEST_F(EffectSpawnerTest, AppliesItsRendererEffectWhileItPlays) {
  auto data = glow();
  data->rendererEffect = "burn";
  data->lifetime = 0.5f;
  spawner->Play(body, nullptr, 0, data);
  // The object is announced before the renderer effect starts, so a holder can rely on this order.
  EXPECT_EQ(std::exchange(body.story, {}), "spawned burn+ ");
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(std::exchange(body.story, {}), "burn- ");

  // Without an object, it lasts until it is stopped or its lifetime has passed.
  data->eff = {};
  spawner->Play(body, nullptr, 0, data);
  // The first effect is still playing with the old data, so the changes go into a copy. It must
  // keep its lifetime of 0.5 s to end within the 10 frames below.
  data = data->Clone();
  data->lifetime = 0;
  data->rendererEffect = "freeze";
  int id = spawner->Play(body, nullptr, 0, data);
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(std::exchange(body.story, {}), "burn+ freeze+ burn- ");
  spawner->destroy(id, Stop::Terminate);
  frame();
  EXPECT_EQ(body.story, "freeze- ");
}

TEST_F(EffectSpawnerTest, ReturnsItsObjectsToThePool) {
  auto data = glow();
  data->eff = spark;
  data->useFadeOut = true;
  data->fadeOutSeconds = 0.3f;
  // A spark emits for 0.3 s and its particles live for 0.2 s, so plays that are 3 frames apart
  // overlap. Without reuse, 40 plays would make 40 objects.
  for (int i = 0; i < 40; ++i) {
    spawner->Play(body, nullptr, 0, data);
    for (int j = 0; j < 3; ++j) frame();
  }
  for (int i = 0; i < 20; ++i) frame();
  int made = 0;
  for (auto* root : sceneRoots())
    for (auto& one : root->getBelow<BattleResource>(true)) made += one->Key == spark;
  EXPECT_LE(made, 5);  // no more than were visible at the same time
  EXPECT_TRUE(spawner->effObjs().isEmpty());

  // An effect that is fading out isn't destroyed with the body.
  spawner->Play(body, nullptr, 0, data);
  // Taken before the body is destroyed, because body.spawned is a member of the body.
  auto last = body.spawned;
  spawner->destroyAll(Stop::Terminate, true);
  destroy(body.node());
  for (int i = 0; i < 10; ++i) frame();
  ASSERT_TRUE(last);
  EXPECT_FALSE(last->active());
}

TEST_F(EffectSpawnerTest, ContinuesWhenItsHolderIsActiveAgain) {
  body.place.parent = create("model");
  spawner->Play(body, nullptr, 0, glow());
  // Kept apart because the second play replaces body.spawned, which then stands for the spark.
  auto lasting = body.spawned;
  auto once = glow();
  once->eff = spark;
  spawner->Play(body, nullptr, 0, once);
  body.place.parent->setActive(false);
  frame();
  frame();
  body.place.parent->setActive(true);
  frame();
  // The looping effect resumes with its parent, but the one that plays once is released instead of
  // starting again.
  EXPECT_TRUE(lasting->get<Particles>()->isEmitting());
  EXPECT_FALSE(body.spawned->active());
}

TEST_F(EffectSpawnerTest, PlaysItsSounds) {
  // Records the calls in order, with the x coordinate and volume of each sound, so one string
  // shows what was played, where and when.
  struct Sounds : SilentPlayer {
    std::string story;
    Live<SfxHandle> PlaySfx3D(const SoundPath& path, const Vector3& pos, float, bool, float volume, float) override {
      story += format("{0} {1} {2} ", path.path(), pos.x, volume);
      return nullptr;
    }
    void PlaySkillVoice(const SoundPath& path) override { story += path.path().str() + " "; }
  };
  auto& sounds = create("sounds").add<Sounds>();
  SoundPlayer::Instance = sounds;
  auto data = make<EffectData>();
  data->sounds = {{SoundPath("sfx/hit.wav"), 0.5f}};
  data->voices = {SoundPath("voice/a/b.wav")};
  body.node().setPos({4, 0, 0});
  spawner->Play(body, nullptr, 0, data);
  // The x of 4 comes from the body's soundPos(). This spawner doesn't belong to the player, so the
  // voice is left out.
  EXPECT_EQ(std::exchange(sounds.story, {}), "sfx/hit.wav 4 0.5 ");
  auto own = make<EffectSpawner>(true, false);
  own->Play(body, nullptr, 0, data);
  EXPECT_EQ(std::exchange(sounds.story, {}), "voice/a/b.wav sfx/hit.wav 4 0.5 ");
  auto hero = make<EffectTargetPos>(Vector3(), EffectTargetPos::Owner{.my = true});
  spawner->Play(body, Live<IEffectTarget>(*hero), 0, data);
  EXPECT_EQ(sounds.story, "voice/a/b.wav sfx/hit.wav 4 0.5 ")
      << "the voice must also play if the target is the player's character";
}

TEST_F(EffectSpawnerTest, ParticlesAreEmittedFromTheModel) {
  auto& model = create("model", &body.node());
  auto& skin = create("skin", &model).add<SkinnedMeshRenderer>();
  auto& other = create("other").add<SkinnedMeshRenderer>();
  auto& effect = create("effect", &model);
  auto& particles = effect.add<Particles>();
  particles.shape = ParticleShape::SkinnedMesh;
  // Without an EffectAttachedAffect on the effect, the particles are not bound to the model's
  // mesh.
  attachParticles(effect, model);
  EXPECT_FALSE(particles.shapeMesh);
  effect.add<EffectAttachedAffect>();
  particles.shapeMesh = other;  // set by the previous holder
  attachParticles(effect, model);
  EXPECT_EQ(particles.shapeMesh, Live<MeshRenderer>(skin));
  // A mesh named explicitly below the model takes precedence over the model's own skin, even if it
  // lies outside the model.
  auto& chosen = create("chosen", &model).add<EffectAttachedSkinnedMesh>();
  chosen.meshRenderer = other;
  attachParticles(effect, model);
  EXPECT_EQ(particles.shapeMesh, Live<MeshRenderer>(other));
}

TEST_F(EffectSpawnerTest, PlaysAtPointsAndOnNodes) {
  withEffects({{"effectdata/a",
                {{"assets/data/effectdata/a/b#0.effect", R"({"eff": "effect/glow.template"})"},
                 {"assets/data/effectdata/a/c#0.effect", R"({"rendererEffect": "burn"})"}}}});
  auto effects = EffectMgr::instance();
  auto& parent = create("parent");
  parent.setPos({1, 2, 3});
  const EffectId shown("effectdata/a", "b", "0"), unseen("effectdata/a", "c", "0");
  EXPECT_NE(effects->SpawnEffect(shown, Vector3(4, 5, 6), nullptr, 1, true), -1);
  int second = effects->SpawnEffect(shown, parent, nullptr, 1, true);
  // A copy of the list, so its objects can still be checked after the effect has been stopped.
  auto objects = effects->effectSpawner->effObjs();
  ASSERT_EQ(objects.size(), 2);
  EXPECT_EQ(objects[0]->worldPos(), Vector3(4, 5, 6));
  EXPECT_EQ(objects[1]->parent(), Live(parent));
  effects->DestroyEffect(second, false);
  EXPECT_TRUE(objects[1]->active());
  effects->DestroyEffect(second, true);
  EXPECT_FALSE(objects[1]->active());
  // This effect consists of a renderer effect alone. At a point there is no holder to apply it to,
  // so no id is given out.
  EXPECT_EQ(effects->SpawnEffect(unseen, Vector3(), nullptr, 1, true), -1);
  EffectSpawner::visibleEffectState = VisibleEffect::My;
  EXPECT_EQ(effects->SpawnEffect(shown, Vector3(), nullptr, 1, false), -1);
  EffectSpawner::visibleEffectState = VisibleEffect::All;
}

// --- EffectAutoDestroy

struct EffectAutoDestroyTest : EffectsTest {
  // The renderer gets a material of its own for the fade to change. The template must contain a
  // ParticleRenderer, because front() needs at least one.
  Node& shine(std::string_view path = "effect/glow.template") {
    auto& node = *BattleResourcePool::Instance->getAvailableInstance(ResourcePath(path), 1);
    node.getBelow<ParticleRenderer>(true).front()->materials.set(0, make<Material>());
    return node;
  }
};

TEST_F(EffectAutoDestroyTest, FadesOutOnceForAllCallers) {
  auto& object = shine();
  auto watcher = EffectAutoDestroy::Init(object, {.useFadeOut = true, .fadeOutSeconds = 0.5f});
  std::string calls;
  auto onDestroyed = [&](bool async) { calls += async ? "later " : "now "; };
  // False means that the release is still to come; the callback then runs later, with true as its
  // argument.
  EXPECT_FALSE(watcher->doDestroyResource({onDestroyed}));
  frame();
  frame();
  EXPECT_FALSE(watcher->doDestroyResource({onDestroyed}));
  auto material = object.get<ParticleRenderer>()->ownMaterial();
  frame();
  float seen = material->get<float>("_FadeOut", 1);
  // Three frames after the first call, 0.2 s of the fade have counted: 1 - 0.2 / 0.5 = 0.6. Had
  // the second call started the fade again, the value would be higher.
  EXPECT_NEAR(seen, 0.6f, 0.01f);
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_EQ(calls, "later later ");
  EXPECT_FALSE(object.active());
  // The value is set back to 1 because the pool hands the object out again, and the next effect
  // would otherwise be invisible.
  EXPECT_EQ(material->get<float>("_FadeOut"), 1);
  // Nothing is left to fade on an object that is already released, so the callback runs within the
  // call.
  EXPECT_TRUE(watcher->doDestroyResource({onDestroyed}));
  EXPECT_EQ(calls, "later later now ");
}

TEST_F(EffectAutoDestroyTest, ReleasesEffectsThatHaveEnded) {
  using Options = EffectAutoDestroy::Options;
  Live<Node> pooled = shine("effect/spark.template"), gone = shine("effect/spark.template"),
             hidden = shine("effect/spark.template"), endless = shine();
  // Uses the same looping template as the endless one but is released nevertheless; the two differ
  // in name and in their fade options.
  auto ptcls = Live(shine());
  ptcls->name = "Ptcls";
  EffectAutoDestroy::Init(*pooled, {});
  EffectAutoDestroy::Init(*gone, Options{.battleResrcPool = false});
  EffectAutoDestroy::Init(*hidden, Options{.battleResrcPool = false, .shouldDestroy = false});
  EffectAutoDestroy::Init(*endless, {});
  EffectAutoDestroy::Init(*ptcls, Options{.useFadeOut = true, .fadeOutSeconds = 0});
  // 60 frames are 6 s, far more than the half second or so that a spark takes to end.
  for (int i = 0; i < 60; ++i) frame();
  EXPECT_FALSE(pooled->active());
  EXPECT_FALSE(gone);
  EXPECT_FALSE(hidden->active());
  EXPECT_TRUE(endless->active());
  EXPECT_FALSE(ptcls->active());

  // From here on the module no longer watches its objects, so the effect stays active even after
  // its last particle is gone.
  EffectAutoDestroyModule::Instance->OnBattleStageRelease(SceneType::Battle, nullptr);
  endless->get<Particles>()->stop();
  endless->get<Particles>()->clear();
  frame();
  EXPECT_TRUE(endless->active());
}

}  // namespace
}  // namespace Kelvo
