/*
 * Walks through the units of a field, or a single unit, and loads what they will need in a fight.
 * For each unit it loads the model, then collects effect ids from its sequences and skills, looks
 * them up in EffectTable and passes the results to BattleResourcePool and SoundPlayer. The steps
 * are routines awaited one after another, which lets them share loaded_. async_ decides whether
 * loads are awaited or block, and must be set before the walk starts.
 */
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"

#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

// Each name serves both as the timer's key and as the name of the helper's node, so begin() and
// endTimer() must use the same one.
static constexpr const char *fieldWalk = "BattleResourcePoolHelper_ForField",
                            *heroWalk = "BattleResourcePoolHelper_Hero";

static void endTimer(const char* name) {
  StepTime::check(name, "elapsed");
  StepTime::end(name, true);
}

// --- effects and sounds of a unit

static void add(List<EffectId>& effects, const Ref<const EffectPath>& folder, std::initializer_list<const char*> keys) {
  if (folder && *folder)
    for (auto* key : keys) effects.add(EffectId(folder, key));
}

// Lists candidates only; ids unknown to EffectTable are skipped later. A projectile adds 4 ids and
// each operation 5, so a skill with all of them gives 4 + 3 * 5 = 19.
static List<EffectId> effectsOf(const SkillData& skill) {
  List<EffectId> effects = empty;
  if (skill.hasProjectile())
    if (auto row = Data::row<ProjectileTable>(skill.projectile->projectileName))
      add(effects, row->effPath, {"proxy", "explosion", "sub", "sub1"});
  for (auto* oper : {&skill.oper0, &skill.oper1, &skill.operSelf})
    if (*oper) add(effects, skill.getEffPath(**oper), {"state", "shieldhit", "summon", "explosion", "hit"});
  return effects;
}

static void reserve(const SoundPath& sound) {
  if (!sound.isAbsent() && SoundPlayer::Instance) SoundPlayer::Instance->reserveSound(sound);
}

// --- loading

static BattleResourcePoolHelper& begin(const char* name) {
  StepTime::start(name);
  return create(name).add<BattleResourcePoolHelper>();
}

// The result is null if the walk has already ended, since the helper destroys its own node. That
// is the case whenever async is false.
Live<BattleResourcePoolHelper> BattleResourcePoolHelper::ReserveForField(Ptr<const FieldData> fieldData, bool async) {
  Live<BattleResourcePoolHelper> helper = begin(fieldWalk);
  helper->async_ = async;
  if (async) {
    helper->start(helper->DestroyAfter(helper->ReserveForFieldAsync(fieldData)));
  } else {
    // Runs the whole walk without letting a frame pass. With async_ false, load() and the pool use
    // blocking calls, so no step depends on a later frame to deliver its result.
    auto walk = helper->DestroyAfter(helper->ReserveForFieldAsync(fieldData));
    while (walk.step()) {
    }
  }
  return helper;
}

Live<BattleResourcePoolHelper> BattleResourcePoolHelper::ReserveForHero(Ptr<const ChrData> chrdata) {
  Live<BattleResourcePoolHelper> helper = begin(heroWalk);
  helper->start(helper->DestroyAfter(helper->reserveAsync(chrdata)));
  return helper;
}

Routine BattleResourcePoolHelper::DestroyAfter(Routine walk) {
  co_await std::move(walk);
  // Destroys this component as well, so nothing may use it afterwards.
  destroyNow(node());
}

Routine BattleResourcePoolHelper::ReserveForFieldAsync(Ptr<const FieldData> fieldData) {
  Set<RaceType> done = empty;
  // The type is tested before the race is added to the set. Otherwise a race first met at another
  // kind of point would be skipped at its spawn area.
  for (int i = fieldData->npcs.size() - 1; i >= 0; --i) {
    auto point = fieldData->npcs[i];
    if (point->npcType != NpcType::MonsterSpawnArea || !done.add(point->race)) continue;
    if (auto row = Data::GetChrData(point->race)) co_await reserveAsync(row);
  }
  // Even a field without monsters takes one frame here when async.
  co_await nextFrame();
  auto bundles = AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr;
  if (bundles) bundles->PostSceneLoadProcess();
  endTimer(fieldWalk);
}

Routine BattleResourcePoolHelper::load(ResourcePath path) {
  // Reset first, so that an empty path or a failed load can't leave the template of the previous
  // unit. As there is one field for the result, two loads must not overlap.
  loaded_ = nullptr;
  auto loader = AssetLoader::Instance;
  if (path.isEmpty() || !loader) co_return;
  if (async_)
    co_await loader->LoadGameObjectAsync(path, true, true, {*this, &BattleResourcePoolHelper::onLoaded});
  else
    loaded_ = loader->LoadGameObject(path, true, true);
}

Routine BattleResourcePoolHelper::reserveAsync(Ptr<const ChrData> chrdata) {
  if (!chrdata) co_return;
  auto& animations = chrdata->model().animationres;
  co_await load(animations);
  // A unit without a model loses its sequences and their sounds, but its skills are still loaded
  // below.
  if (loaded_) {
    // The bundle is requested before the ids in it are looked up.
    if (EffectTable::instance) EffectTable::instance->reserve(EffectPath::makeBundleName(chrdata->id));
    auto sequences = Data::row<SeqTable>(chrdata->GetSeqId());
    if (sequences)
      for (auto [name, seq] : sequences->dic) {
        List<EffectId> effects = empty;
        add(effects, seq->effPath, {"0", "1", "2", "3", "4", "5"});
        co_await reserveAsync(effects);
        for (auto* sound : {&seq->sound1, &seq->sound2, &seq->sound3, &seq->sound4}) reserve(*sound);
      }
  } else {
    Logger::error(format("{0}, {1} animationres is null", chrdata->id, animations.path()));
  }
  // GetSkillId() may name another unit, so units that share skills ask for the same effects again.
  // The pool adds nothing then, as one unused instance is enough.
  if (auto skills = Data::table<SkillTable>())
    for (auto& skill : skills->GetSkills(chrdata->GetSkillId())) co_await reserveAsync(effectsOf(*skill));
  endTimer(heroWalk);
}

Routine BattleResourcePoolHelper::reserveAsync(List<EffectId> effects) {
  if (!EffectTable::instance) co_return;
  for (auto& id : effects)
    if (auto data = EffectTable::instance->findEffectData(id)) co_await reserveAsync(data);
}

Routine BattleResourcePoolHelper::reserveAsync(Ref<EffectData> effData) {
  auto pool = BattleResourcePool::Instance;
  // One instance for each effect, with the waiting or the blocking call to match load(). The
  // sounds below are reserved even without a pool.
  if (pool && async_) co_await pool->reserveAsync(effData->eff, 1, false);
  if (pool && !async_) pool->reserve(effData->eff, 1, false);
  if (pool && effData->lineEffect) co_await pool->reserveMaterialAsync(effData->lineEffect->materialPath);
  for (auto& unit : effData->sounds) reserve(unit.sound);
}

}  // namespace Kelvo
