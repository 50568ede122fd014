/*
 * Checks the pool and its helper against a small set of packed assets. The first fixture offers
 * one effect and one material and counts the effect's nodes at the root of the scene, which shows
 * how many instances exist. The second adds tables for two monsters and an effect table that
 * records each request, so that the order of the helper's lookups can be compared. Both leave the
 * pool's static settings at their defaults.
 */
#include "Kelvo/battle/scene/BattleResourcePool.h"

#include <gmock/gmock.h>

#include "engine/play/Particles.h"
#include "engine/scene/Scene.h"
#include "engine/view/Material.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

using testing::IsEmpty;

// Only fire is packed by the fixture; ice stands for a template that can't be loaded.
const ResourcePath fire("effect/fire.template"), ice("effect/ice.template");

struct BattleResourcePoolTest : KelvoTest {
  BattleResourcePoolTest() {
    // The template has scale 2 and speed 3, values that differ from the plain defaults, so a reset
    // to the wrong state would show. The assets are packed before the loader is created.
    pack({{"assets/data/effect/fire.template",
           R"({"name": "fire", "scale": {"x": 2, "y": 2, "z": 2}, "components": [{"class": "Particles",
               "maxParticles": 100, "startSpeed": 3}], "children": [{"name": "#3sparks", "components":
               [{"class": "Particles", "maxParticles": 3}]}]})"},
          {"assets/data/effect/red.material", R"({"shader": "Unlit"})"}});
    module<AssetLoader>();
    pool = &module<BattleResourcePool>();
  }
  ~BattleResourcePoolTest() override {
    // Both settings are static and would otherwise carry over into the next test.
    BattleResourcePool::SetEffectLOD(2);
    BattleResourcePool::usePool = true;
  }
  // Counts scene roots only, so nodes below a parent, such as a bearer or the pool's own node, are
  // left out. The name is the last part of the path, as given by instantiate().
  static int fires() {
    int count = 0;
    for (auto* root : sceneRoots()) count += root->name == "fire.template";
    return count;
  }
  void leaveStage() { pool->OnBattleStageRelease(SceneType::Battle, nullptr); }
  BattleResourcePool* pool;
};

TEST_F(BattleResourcePoolTest, ReusedNodesHaveTheirInitialState) {
  auto first = pool->getAvailableInstance(fire, Vector3{1, 2, 3});
  ASSERT_TRUE(first);
  EXPECT_EQ(first->worldPos(), Vector3(1, 2, 3));
  EXPECT_EQ(fires(), 2);  // a second one is kept in reserve

  // Changes the parent, the scale and the speed, as a user of the effect might. Returning the node
  // must detach and deactivate it, and taking it again must bring back scale 2 and speed 3.
  auto& bearer = create("bearer");
  first->setParent(&bearer, false);
  first->setScale(Vector3::one * 9);
  first->get<Particles>()->startSpeed = 50;
  pool->poolResource(first);
  EXPECT_FALSE(first->parent());
  EXPECT_FALSE(first->active());

  auto again = pool->getAvailableInstance(fire, 1);
  EXPECT_EQ(again, first);
  EXPECT_EQ(again->scale(), Vector3::one * 2);
  EXPECT_EQ(again->get<Particles>()->startSpeed, 3);

  // After a double return the node may be handed out once only. The second request must get a
  // different node while the first is in use.
  pool->poolResource(again);
  pool->poolResource(again);  // returned twice
  EXPECT_EQ(pool->getAvailableInstance(fire, 1), first);
  auto other = pool->getAvailableInstance(fire, 1);
  EXPECT_TRUE(other);
  EXPECT_NE(other, first);

  // A node without a BattleResource doesn't belong to the pool and is destroyed on return.
  Live<Node> strange = create("strange");
  pool->poolResource(strange);
  EXPECT_FALSE(strange);
  EXPECT_FALSE(pool->getAvailableInstance(ResourcePath(), 1));
}

TEST_F(BattleResourcePoolTest, KeepsNothingFromPreviousFields) {
  // ice has no template, so the model can only come from the container. The flag is set before the
  // return, which puts the node below the module, where it survives the scene changes.
  pool->SetClearOnBattleStageRelease(ice, false);
  auto& model = create("model");
  model.add<BattleResource>().Key = ice;
  pool->poolResource(model);
  // This failed request puts the path into missing_, which is why packing the file afterwards
  // doesn't help until the stage is released.
  EXPECT_FALSE(pool->getAvailableInstance(ResourcePath("effect/later"), 1));
  pack({{"assets/data/effect/later.template", "{}"}});
  EXPECT_FALSE(pool->getAvailableInstance(ResourcePath("effect/later"), 1));  // not looked up again on this field

  for (int field = 0; field < 10; ++field) {
    addScene("field", [] {});
    loadScene("field");
    frame();
    // On the first field this makes three nodes. Later the container already exists and holds only
    // the node that died with the last scene, so each request has to make a new one.
    auto one = pool->getAvailableInstance(fire, 3), late = pool->getAvailableInstance(fire, 3);
    ASSERT_TRUE(one && late) << field;
    pool->poolResource(one);
    leaveStage();
    EXPECT_FALSE(one);
    // The one left is late, which was in use and so not in the container when the stage was
    // released.
    EXPECT_EQ(fires(), 1) << field;
    pool->poolResource(late);  // returned late by the old battle, and destroyed with its scene
  }
  // The stage releases in the loop have cleared missing_, so the template is looked up again and
  // found.
  EXPECT_TRUE(pool->getAvailableInstance(ResourcePath("effect/later"), 1));
  EXPECT_EQ(pool->getAvailableInstanceWithoutCreate(ice), Live(model));
  pool->poolResource(model);
  // Low memory destroys kept nodes as well, and without a template nothing replaces them.
  pool->OnLowMemory();
  EXPECT_FALSE(pool->getAvailableInstanceWithoutCreate(ice));
}

TEST_F(BattleResourcePoolTest, ShowsFewerParticlesOnWeakDevices) {
  EffectData effect;
  effect.eff = fire;
  effect.scale = {1, 2, 3};
  auto made = pool->getAvailableInstance(effect, {4, 5, 6});
  EXPECT_EQ(made->scale(), Vector3(1, 2, 3));
  // The node is returned first, so that the level changes below reach it through its container.
  pool->poolResource(made);
  struct Case {
    int level, particles, sparks;
    bool sparksSeen;
  };
  // The levels go up and then down. Level 2 must give 50 after the 25 of level 1, which works only
  // if the original 100 is the base each time. Of 3 sparks, 1 is left at the lower levels, and the
  // child is active only at level 3.
  for (auto& [level, particles, sparks, sparksSeen] :
       {Case{1, 25, 1, false}, {2, 50, 1, false}, {3, 100, 3, true}, {0, 25, 1, false}}) {
    BattleResourcePool::SetEffectLOD(level);
    EXPECT_EQ(made->get<Particles>()->maxParticles, particles) << level;
    EXPECT_EQ(made->child(0).get<Particles>()->maxParticles, sparks) << level;
    EXPECT_EQ(made->child(0).active(), sparksSeen) << level;
  }
  // The loop ends at level 0. Applying the level to a node in use must not stop its particles.
  auto seen = pool->getAvailableInstance(effect, {});
  BattleResourceContainer::SetEffectLOD(*seen);
  EXPECT_TRUE(seen->get<Particles>()->isEmitting()) << "the player has changed the quality";
}

TEST_F(BattleResourcePoolTest, CreatesAndDestroysNodesWhileThePoolIsOff) {
  // Leaves one unused node, so the count of 1 below proves that reserve() does nothing once the
  // pool is off.
  pool->reserve(fire, 1, false);
  BattleResourcePool::usePool = false;
  pool->reserve(fire, 5, false);
  EXPECT_EQ(fires(), 1);
  EXPECT_FALSE(pool->getAvailableInstanceWithoutCreate(fire));
  // A new node is made although one lies unused, hence 2. It has no mark and is destroyed on
  // return.
  auto made = pool->getAvailableInstance(fire, 1);
  EXPECT_EQ(fires(), 2);
  pool->poolResource(made);
  EXPECT_FALSE(made);

  auto effect = make<EffectData>();
  effect->eff = fire;
  effect->name = "burn#0";
  // The copy sits exactly at the holder, with scale 1 instead of the template's 2.
  auto holder = pool->getNotPooledObject(effect, {1, 1, 1});
  EXPECT_EQ(holder->get<EffectDataHolder>()->effectData, effect);
  EXPECT_EQ(holder->child(0).worldPos(), Vector3::one);
  EXPECT_EQ(holder->child(0).scale(), Vector3::one);
}

TEST_F(BattleResourcePoolTest, ReusesTargetCirclesAndMaterials) {
  for (auto type : {"me", "npc", "player", "enemy", "target", "resource"}) {
    auto circle = pool->allocTargetCircle(type);
    ASSERT_TRUE(circle) << type;
    pool->freeTargetCircle(circle);
    // The circle returned last is handed out first, so the same one comes back.
    EXPECT_EQ(pool->allocTargetCircle(type), circle) << type;
  }
  EXPECT_FALSE(pool->allocTargetCircle("friend"));

  auto red = pool->getMaterial(MaterialPath("effect/red.material"));
  ASSERT_TRUE(red);
  // No spare exists yet, so this is a copy. Once released it is handed out again, and the request
  // after that finds the list empty and gets a new copy.
  auto spare = pool->getAvailableMaterialBySrc(red);
  EXPECT_NE(spare, red);
  pool->releaseAvailableMaterialBySrc(red, spare);
  EXPECT_EQ(pool->getAvailableMaterialBySrc(red), spare);
  EXPECT_NE(pool->getAvailableMaterialBySrc(red), spare);
  EXPECT_FALSE(pool->getAvailableMaterialBySrc(nullptr));
}

// --- preloading for units

struct Effects : EffectTable {
  void init(Live<IAssetBundleManager>) override {}
  void reserve(const Text& bundlename) override { asked.push_back(bundlename.str()); }
  Ref<EffectData> findEffectData(const EffectId& id) override {
    // Recorded before the result is chosen, so lookups that find nothing are listed too.
    asked.push_back(id.folder->path.str() + "#" + id.key.str());
    // A single id leads to an effect, so at most one kind of node is created.
    if (asked.back() != "skill1_oper0#hit") return nullptr;
    auto data = make<EffectData>();
    data->eff = fire;
    return data;
  }
  std::vector<std::string> asked;
};

struct BattleResourcePoolHelperTest : BattleResourcePoolTest {
  BattleResourcePoolHelperTest() {
    EffectTable::instance = effects;
    auto wolf = make<ChrModelData>(), ghost = make<ChrModelData>();
    wolf->id = RaceType("Wolf");
    // The wolf's model loads, while the ghost's path has no file, which covers the failing branch
    // of the helper.
    wolf->animationres = fire;
    ghost->id = RaceType("Ghost");
    ghost->animationres = ice;
    auto models = make<ChrModelTable>();
    models->Add(wolf);
    models->Add(ghost);
    rows.put(models);
    // The last cell of the second row refers the ghost to the wolf's skills.
    rows.put<ChrTable>("Wolf\nGhost,,,,Wolf\n")->FindModels(*models);

    auto skill = make<SkillData>();
    skill->raceType = RaceType("Wolf");
    skill->skillType = 1;
    auto oper = make<SkillOperation>();
    oper->effPath = make<EffectPath>("effectdata/wolf", "skill1_oper0");
    skill->oper0 = oper;
    auto skills = make<SkillTable>();
    skills->Add(skill);
    rows.put(skills);

    auto sequences = make<SeqData>();
    sequences->raceType = RaceType("Wolf");
    auto bite = make<Seq>();
    bite->effPath = make<EffectPath>("effectdata/wolf", "seq_bite");
    sequences->dic.set("bite", bite);
    auto table = make<SeqTable>();
    table->Add(sequences);
    rows.put(table);

    // Covers a race without a table row and one that appears twice. The helper goes from the end:
    // Wolf, Nobody, the second Wolf, which is skipped, then Ghost.
    for (auto race : {"Ghost", "Wolf", "Nobody", "Wolf"}) {
      auto point = make<NpcPointData>();
      point->npcType = NpcType::MonsterSpawnArea;
      point->race = RaceType(race);
      field.npcs.add(point);
    }
  }
  // In the order of the keys in effectsOf(). The skill has no projectile and only oper0, so there
  // are five.
  const std::vector<std::string> ofSkill = {"skill1_oper0#state", "skill1_oper0#shieldhit", "skill1_oper0#summon",
                                            "skill1_oper0#explosion", "skill1_oper0#hit"};
  WithTables rows;
  Effects effects;
  FieldData field;
};

TEST_F(BattleResourcePoolHelperTest, LoadsTheEffectsOfAllMonstersOfAField) {
  // The wolf gives its bundle, 6 sequence ids and 5 skill ids; the ghost, without a model, only 5
  // skill ids. That makes 17 requests.
  std::vector<std::string> wanted = {"effectdata/wolf"};
  for (auto key : {"0", "1", "2", "3", "4", "5"}) wanted.push_back(std::string("seq_bite#") + key);
  // Twice, since the ghost uses the wolf's skills.
  for (int i = 0; i < 2; ++i) wanted.insert(wanted.end(), ofSkill.begin(), ofSkill.end());

  for (bool async : {false, true}) {
    log.take();
    auto helper = BattleResourcePoolHelper::ReserveForField(&field, async);
    // The blocking walk has destroyed its helper before returning, while the other still waits for
    // a frame.
    EXPECT_EQ(bool(helper), async);
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_FALSE(helper);
    EXPECT_EQ(std::exchange(effects.asked, {}), wanted);
    // The fire effect is found twice in each run, but one unused instance satisfies all four
    // requests.
    EXPECT_EQ(fires(), 1);
    EXPECT_THAT(log.take(), testing::Contains("E Ghost, effect/ice.template animationres is null"));
  }
}

TEST_F(BattleResourcePoolHelperTest, EndsAtOnceOnAFieldWithoutMonsters) {
  field.npcs = empty;
  auto helper = BattleResourcePoolHelper::ReserveForField(&field, true);
  // The walk waits for the next frame even if there is nothing to load.
  frame();
  frame();
  EXPECT_FALSE(helper);
  // Without a unit the routine ends before its first wait, so the helper is gone when the call
  // returns.
  EXPECT_FALSE(BattleResourcePoolHelper::ReserveForHero(nullptr));
  EXPECT_THAT(effects.asked, IsEmpty());
}

}  // namespace
}  // namespace Kelvo
