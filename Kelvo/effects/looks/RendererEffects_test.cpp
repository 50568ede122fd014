#include <cstring>
#include <map>

#include "engine/view/StandIn.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {
namespace {

using EaseValue::Style;
using Mode = RendererEffect::MaterialMode;

// The group is declared last because its initializer uses both effects and body, and members are
// initialized in the order of declaration.
struct RendererEffectTest : KelvoTest {
  RendererEffectTest() : effects(module<RendererEffectManager>()), pool(module<BattleResourcePool>()) {}
  // Creates an effect that moves "_Dissolved" from 0 to 1.
  static Ref<RendererEffect> effect(const char* name, int priority = 0, float time = 10, Style style = Style::Once) {
    auto made = make<RendererEffect>();
    made->name = name;
    made->priority = priority;
    made->style = style;
    // With the default of 10 seconds, each second adds 0.1 to the shown value.
    made->anims.add({.propName = "_Dissolved", .time = time});
    return made;
  }
  static Ref<RendererEffect> effect(Mode mode, const Ref<Material>& material) {
    auto made = effect("cover");
    made->materialInfo = {mode, material};
    return made;
  }
  // Returns -1 if the material has no "_Dissolved" value, which no effect here can produce.
  static float shown(const Renderer& body, int material = 0) {
    return body.shownMaterials()[material]->get<float>("_Dissolved", -1);
  }
  RendererEffectManager& effects;
  BattleResourcePool& pool;
  MeshRenderer& body = addStandIn(create("unit"), StandIn::Unit, {1, 0, 0});
  const Ref<RendererEffectTargetGroup> group = effects.CreateGroup(body.node());
};

TEST_F(RendererEffectTest, ShowsTheHighestPriorityAndThenTheLastStarted) {
  std::map<char, Ref<RendererEffect>> known;
  for (auto [name, priority, time] :
       {std::tuple('a', 0, 10.f), {'b', 0, 4.f}, {'h', 5, 2.f}, {'l', -5, 20.f}, {'z', 9, 0.f}})
    known[name] = effect(std::string(1, name).c_str(), priority, time);
  struct Step {
    const char* what;  // "+a" starts a, "-a" stops it, "-" stops all
    float seconds;     // time to advance
    float shown;       // -1 for the original value
  };
  // Each row continues from the state that the previous one left. After "+h", b has run 2 of its 4
  // seconds unseen, so it appears at 3 / 4 = 0.75 once h ends. In the same way, l has run for 7 of
  // its 20 seconds when a is stopped, which gives 0.35.
  for (auto& [what, seconds, value] : {Step{"+a", 1, 0.1f},
                                       {"+l", 1, 0.2f},   // lower priority, so not shown
                                       {"+b", 1, 0.25f},  // same priority, but started later
                                       {"+h", 1, 0.5f},
                                       {"", 1, 0.75f},    // h has ended; b continues at its own time
                                       {"+a", 0, 0.75f},  // restarts without changing the order
                                       {"", 1, 0.1f},     // b has ended
                                       {"+z", 0, 1},      // without a duration, it shows its end value
                                       {"", 1, 0.2f},
                                       {"-a", 1, 0.35f},  // only l is left
                                       {"+a", 1, 0.1f},
                                       {"-", 1, -1}}) {
    // The min() keeps substr() within range for the empty string, where starting at 1 would throw.
    // For "-" the name is empty, which stops all effects.
    auto name = std::string_view(what).substr(std::min<size_t>(1, strlen(what)));
    if (*what == '+') group->Play(known[name[0]], {});
    if (*what == '-') group->Stop(name, {});
    // With 0 seconds, Update() is not called, so the value must already be there after Play().
    bool plays = seconds == 0 || group->Update(seconds);
    EXPECT_NEAR(shown(body), value, 1e-5f) << what;
    EXPECT_EQ(plays, value != -1) << what;
  }
}

TEST_F(RendererEffectTest, RepeatsAndHoldsItsValues) {
  struct Case {
    Style style;
    float time, value;
  };
  // The duration is 2 seconds. Loop at 5 is 1 second into its third round, which gives 0.5.
  // PingPong runs backwards from 2 to 4, so 3.5 gives 0.25, and forwards again at 5.
  for (auto& [style, time, value] : {Case{Style::Once, 1, 0.5f},
                                     {Style::Loop, 5, 0.5f},
                                     {Style::PingPong, 3, 0.5f},
                                     {Style::PingPong, 3.5f, 0.25f},
                                     {Style::PingPong, 5, 0.5f},
                                     {Style::Clamp, 50, 1}}) {
    auto looped = effect("x", 0, 2, style);
    // Sets the value directly on the material, without a target, so nothing but the style and the
    // time decides the result.
    looped->setValue(time, {body.ownMaterial()});
    EXPECT_NEAR(shown(body), value, 1e-5f) << toText(style) << time;
    EXPECT_FALSE(looped->isDone(time));
  }
  // An effect that plays once is done exactly at its duration, not just after it.
  EXPECT_TRUE(effect("x", 0, 2)->isDone(2));
}

TEST_F(RendererEffectTest, KeepsValuesSetByOtherCode) {
  auto material = body.ownMaterial();
  material->set("_Dissolved", 0.3f);
  group->Play(effect("a"), {});
  group->Update(1);
  EXPECT_NEAR(shown(body), 0.1f, 1e-5f);
  // The effect overwrites this at the next Update(), but must remember it: 0.7, not the earlier
  // 0.3, is what Destroy() brings back.
  material->set("_Dissolved", 0.7f);
  group->Update(1);
  EXPECT_NEAR(shown(body), 0.2f, 1e-5f);
  group->Destroy();
  EXPECT_EQ(shown(body), 0.7f);

  auto other = effects.CreateGroup(body.node());
  other->Play(effect("a"), {});
  // There is no Update() between this and Destroy(), so the value differs from the 0 that Play()
  // wrote and has to be left as it is.
  material->set("_Dissolved", 0.5f);
  other->Destroy();
  EXPECT_EQ(shown(body), 0.5f);
}

TEST_F(RendererEffectTest, ChangesOnlyOneOfTwoRenderersWithTheSameMaterials) {
  auto mesh = make<Mesh>(*standInMesh(StandIn::Unit));
  mesh->parts.addAll(List(mesh->parts));
  auto skin = make<Material>("Simple"), ice = make<Material>("Ice");
  skin->fromFile = true;
  ice->set("_Alpha", 0.5f);
  auto picture = make<Texture>(1, 1);
  skin->setTexture(Material::mainPicture, picture);
  MeshRenderer* twins[2];
  for (auto*& twin : twins) {
    twin = &create("twin").add<MeshRenderer>();
    twin->mesh = mesh;
    twin->materials = {skin, skin};
  }
  auto& [one, other] = twins;
  auto twin = effects.CreateGroup(one->node());
  struct Case {
    Mode mode;
    int materials, parts;
  };
  // UnUse animates the renderer's own two materials, Change shows two copies of ice instead, and
  // Add shows two own materials and two copies on a mesh with four parts.
  for (auto& [mode, materials, parts] : {Case{Mode::UnUse, 2, 2}, {Mode::Change, 2, 2}, {Mode::Add, 4, 4}}) {
    twin->Play(effect(mode, mode == Mode::UnUse ? nullptr : ice), "FROST");
    twin->Update(1);
    EXPECT_EQ(one->shownMaterials().size(), materials);
    EXPECT_EQ(one->mesh->parts.size(), parts);
    EXPECT_NEAR(shown(*one, materials - 1), 0.1f, 1e-5f);
    auto last = one->shownMaterials().last();
    EXPECT_EQ(last->shader, mode == Mode::UnUse ? "Simple" : "Ice");
    EXPECT_EQ(last->get<Material::Picture>(Material::mainPicture).texture, picture);
    // The keyword reaches the copies by way of ice, in which Play() enables it before copying.
    // Without a material of its own, the effect enables it in the twin's materials.
    EXPECT_TRUE(last->keywords.has("FROST"));
    EXPECT_EQ(last->get<float>("_Alpha", 1), mode == Mode::UnUse ? 1 : 0.5f);
    EXPECT_EQ(other->mesh, mesh);
    EXPECT_EQ(shown(*other), -1);
    // A model that is hidden during an effect remains hidden.
    for (auto& own : one->ownMaterials()) own->set("_Alpha", 0.f);
    // The alpha of the copies is written again here: 0.5 from ice times the model's 0 is 0.
    twin->Update(1);
    EXPECT_EQ(one->shownMaterials().last()->get<float>("_Alpha", 1), 0);
    // Without this, the twin would still be hidden in the next case.
    for (auto& own : one->ownMaterials()) own->values.remove("_Alpha");

    // An empty name stops every effect. The keyword goes at once, the look with the Update() that
    // follows.
    twin->Stop({}, "FROST");
    EXPECT_FALSE(twin->Update(1));
    EXPECT_EQ(one->mesh, mesh);
    EXPECT_EQ(one->shownMaterials().size(), 2);
    EXPECT_EQ(shown(*one), -1);
    EXPECT_FALSE(one->ownMaterial()->keywords.has("FROST"));
    // The pool has the copies again, but none of the renderer's own materials.
    Set<Ref<Material>> spares = empty;
    // Asks for one material more than the two that an effect takes here, so that the returned ones
    // can turn up among them.
    for (int i = 0; i < 3; ++i) spares.add(pool.getAvailableMaterialBySrc(ice));
    EXPECT_EQ(spares.has(last), mode != Mode::UnUse);
    EXPECT_FALSE(spares.has(one->ownMaterial()));
  }
}

TEST_F(RendererEffectTest, PlaysTheEffectsOfTheGameByName) {
  for (auto* name : {"dead", "deactivated", "frozen", "hit", "revive", "selected", "towerpoint_0", "towerpoint_1",
                     "towerpoint_2", "towerpoint_3", "towerpoint_empty"})
    EXPECT_TRUE(effects.load(name)) << name;
  // An unknown name must be ignored, so this line passes if nothing fails.
  effects.play(group, "nosuch");
  effects.play(group, "selected", "_HIGHLIGHT_MODE");
  EXPECT_TRUE(body.ownMaterial()->keywords.has("_HIGHLIGHT_MODE"));
  effects.play(group, "hit");
  auto tint = [&] { return body.ownMaterial()->get<Colour>("_TintColor"); };
  EXPECT_GT(tint().r, 2);
  // Five frames are enough for the flash to end, after which the tint reads as the default colour
  // again.
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_EQ(tint(), Colour());
  group->Destroy();  // as when the model is replaced
  // Nobody stopped "selected", so Destroy() itself has to remove the keyword it had enabled.
  EXPECT_FALSE(body.ownMaterial()->keywords.has("_HIGHLIGHT_MODE"));
  destroyNow(body.node());
  // The group outlives its renderer here. Playing on it and updating it in the next frame must
  // both cope with that.
  effects.play(group, "hit");
  frame();
}

}  // namespace
}  // namespace Kelvo
