/*
 * Runs a battle inside the client without a game server. `Init` opens a session, `DoInit` loads
 * the modules from local archives, signs in with a team made in memory and starts the battle, and
 * `Reset` repeats this with fresh data. A coroutine then advances the battle in fixed steps, and
 * `Clear` takes the battle apart again. Global settings changed on the way are saved in `onWake`
 * and put back when the object is destroyed.
 */
#include "Kelvo/devtools/battle/TestGame.h"

#include <cmath>
#include <filesystem>

#include "engine/assets/Archive.h"
#include "engine/assets/Manifest.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/HUDTextEntry.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/battle/TestBattleSceneParam.h"
#include "Kelvo/devtools/battle/TestController.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamGenerator.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(TestGame, TestGame::Spawn)

// --- settings restored at the end

struct TestGame::SavedState {
  // The members read the global settings as the object is constructed, so it has to be made before
  // anything changes them. Its destructor writes them back.
  const bool testGame = VersionCheckModule::testGame, usePool = BattleResourcePool::usePool,
             showAlways = CombatantHud::ShowAlways, disableEffect = EffectSpawner::disableEffect;
  const float timeScale = BattleTime::timeScale();
  const Ref<TimeUtil::ITickProvider> clock = TimeUtil::GetTickProvider();
  const DateKind clockKind = TimeUtil::dateTimeKind();
  const DateTime timebasis = TimeUtil::timebasis();
  // Kept as a difference, because both clocks go on running during the test.
  const int64_t toServer = ticksToServer();
  FieldTable* fields = nullptr;  // the table that contains the test field

  static int64_t ticksToServer() { return GameTime::getGameTick() - GameTime::getLocalTick(); }
  void removeTestField() {
    if (fields) fields->Remove(TeamBattle::field()->id);
    // Forgetting the table makes a second call do nothing.
    fields = nullptr;
  }
  ~SavedState() {
    removeTestField();
    VersionCheckModule::testGame = testGame;
    BattleResourcePool::usePool = usePool;
    CombatantHud::ShowAlways = showAlways;
    EffectSpawner::disableEffect = disableEffect;
    if (AssetLoader::Instance) AssetLoader::Instance->setUseCache(true);
    BattleTime::setTimeScale(timeScale);
    TimeUtil::Init(clock, clockKind, timebasis);
    // Has to follow the restored clock, as the difference is measured with it. If it was 50 at
    // first and is 80 now, the local tick moves forward by 30 and the difference is 50 again. This
    // also undoes the shifts made with the U and Y keys.
    GameTime::addTestLocalTick(ticksToServer() - toServer);
  }
};

TestGame::TestGame() : HeroPartyId(Uid::genUnique()) {}
TestGame::~TestGame() = default;

void TestGame::onWake() {
  instance = this;
  // Comes before `DoInit`, which changes the settings and uses `saved_` to note the table with the
  // test field.
  saved_ = std::make_unique<SavedState>();
}

void TestGame::onFrame() {
  if (onUpdate) onUpdate();
}

void TestGame::onDestroy() {
  // The battle goes first, while the session and the modules it uses still exist. The saved
  // settings come last, so that nothing torn down here can change them afterwards.
  Clear();
  if (ModuleManager::Initialized()) ModuleManager::OnBattleStageRelease(SceneType::LoginScene, nullptr);
  if (Session::instance) Session::instance->Logout();
  Session::release();
  if (client_) destroy(client_->node());
  saved_ = nullptr;
}

// --- client without a server

// Lists the archives that were last built on this machine, which replace those of a server.
static Ref<DataStatus> statusOf(const Text& folder) {
  auto root = std::filesystem::absolute(folder.str()).lexically_normal().generic_string();
  auto status = make<DataStatus>();
  auto add = [&](const Text& name, const Text& hash) {
    auto url = make<AssetUrl>();
    url->name = name;
    url->url = format("file://{0}/{1}", root, name);
    // The hash identifies the build of an archive, so a rebuilt archive differs from one stored
    // earlier.
    url->hash = hash;
    url->size = files::size(root + '/' + name.str());
    status->assets.set(name, url);
  };
  // The archive that holds the manifest is named like the platform's folder.
  auto list = VersionCheckModule::GetPlatformFolderForAssetBundles();
  auto archive = Archive::open(root + '/' + list.str());
  for (auto [name, entry] : archive->load<Manifest>("AssetBundleManifest")->archives) add(name, entry.hash);
  archive->unload();
  // The manifest archive is added by hand with the MD5 of its bytes, since its hash isn't taken
  // from the manifest's entries.
  add(list, toText(md5(files::read(root + '/' + list.str()))));
  return status;
}

Routine TestGame::startModules() {
  // An error left by an earlier attempt would otherwise end this one at the checks below.
  ModuleManager::ClearError();
  // Survives a `Reset`, so the client is made only on the first start.
  if (!client_) client_ = GameClient::CreateTestGameClient();
  VersionCheckModule::testGame = true;
  ModuleManager::ReleaseModule<VersionCheckModule>();  // the module of the real game lists other archives
  co_await ModuleManager::AddModule<VersionCheckModule>();
  if (!VersionCheckModule::Instance) co_return;
  // Has to be in place before the archives are downloaded below. It replaces the list a server
  // would send.
  VersionCheckModule::Instance->datastatus = statusOf(archives);
  co_await ModuleManager::AddModule<ErrorReportModule>();
  co_await ModuleManager::AddModule<AssetBundleModule>();
  co_await ModuleManager::AddModule<LocalData>();
  co_await ModuleManager::AddModule<LocalStringMgr>();
  // Returns without a result. `DoInit` looks at the same error state and gives up there.
  if (ModuleManager::HasError()) co_return;
  co_await AssetBundleModule::Instance->DownloadAssetBundles();
  co_await ModuleManager::AddDefaultModules();
  co_await ModuleManager::AddModule<NotificationSystem>();
}

// Only the first start opens the session. `Reset` goes straight to `DoInit` and signs in again
// within the same session.
Routine TestGame::Init() {
  Session::init();
  co_await DoInit();
}

void TestGame::Reset() {
  // Releasing the tables first makes the next start read them again, so edited data takes effect.
  ModuleManager::ReleaseModule<DataModule>();
  start(DoInit());
}

Routine TestGame::DoInit() {
  co_await startModules();
  // `my` needs at least one entry, because `signIn` and `startBattle` both read my[0] without
  // checking.
  if (ModuleManager::HasError() || !AssetLoader::Instance || !Data::current() || !stage || my.isEmpty()) {
    Logger::error("The test battle can't start");
    co_return;
  }
  // On the first start there is no battle yet. It is cleared only after the check above, so a
  // failed start leaves the fields of the battle as they are.
  if (battle_) Clear();
  CombatantHud::ShowAlways = showHudAlways;
  BattleResourcePool::usePool = usePool;
  AssetLoader::Instance->setUseCache(false);
  EffectTable::instance->clear();  // the effect files may have changed
  saved_->removeTestField();
  // The position of the type in the data set is the index of its table. The cast to a reference
  // throws if another type is found there, so a wrong table can't be used by mistake.
  auto& fields = dynamic_cast<FieldTable&>(*Data::current()->tables[size_t(DataSet::positionOf<FieldTable>())]);
  fields.Add(TeamBattle::field());
  saved_->fields = &fields;
  unloadUnused();
  // Must precede the battle, as `createPlayerTeam` takes the hero from the session's team.
  signIn();
  startBattle();
}

// Builds in memory the records that a login would bring, using the race and level of the first
// entry in `my`. Most of them are fresh records that merely carry the id of the new team.
void TestGame::signIn() {
  auto& player = my[0];
  auto made = TeamGenerator::generateInitialTeam(Uid::TESTPLAYERID, "TestPlayer", player.race, player.level);
  auto id = made.team->Id;
  made.team->tutorialState = std::numeric_limits<int>::max();
  TeamInfo::Stored records;
  records.cash = make<CashSchema>();
  records.userPoints = make<UserPointsSchema>();
  records.team = made.team;
  records.options = make<OptionSchema>(id);
  records.items = made.items;
  records.materials = made.materials;
  records.shortcuts = made.shortcuts;
  records.infTower = make<InfTowerSchema>(id);
  records.arena = make<ArenaTeamSchema>(id);
  records.showDownSingle = make<ShowDownSingleTeamSchema>(id);
  records.quest = make<QuestTotalInfo>(QuestSchema(), nullptr);
  records.scrollQuest = make<ScrollQuestInfo>(id, empty);
  auto team = make<TeamInfo>(records);
  team->inventory->addMaterial(ItemType(12), 100);
  // Pet and vehicle are optional: an empty type means none. Each is added to the team and then
  // selected by its id.
  if (!player.petType.isEmpty()) {
    auto pet = make<PetSchema>(Uid::genUnique(), id, player.petType);
    team->addPet(pet);
    team->team->selectedPetId = pet->Id;
  }
  if (!player.vehicleType.isEmpty()) {
    auto vehicle = make<VehicleSchema>(Uid::genUnique(), id, player.vehicleType);
    team->addVehicle(vehicle);
    team->team->selectedVehicleId = vehicle->Id;
  }
  auto events = make<EventUserInfo>();
  events->info = make<EventDataUserSchema>();
  events->info->checkedGameDay = TimeUtil::getGameDay();
  auto guild = make<GuildJoinStateSchema>(id);
  guild->guildId = Uid::genUnique();
  // This mark reaches the hero's info in `createPlayerTeam`, through the guild state of the
  // session.
  guild->mark = 1;
  guild->joined = TimeUtil::GetCurrentUSec();
  guild->memberType = GuildJoinStateSchema::MemberType::Member;
  Session::instance->setTeamInfo(team, events, guild, empty, empty);
}

// --- the battle

void TestGame::startBattle() {
  TeamBattle::usePerThreadClocks();
  battle_ = make<TeamBattle>(seed, *this);
  simul = battle_->simulation();
  // The subscriptions are kept in a list that `Clear` empties, since the handlers capture this
  // object.
  subscriptions_.push_back(simul->world().events.onSummonMonster.listen(
      [this](const OperationExecution& execution, auto&, auto&) { onSummonMonster(execution.self); }));
  subscriptions_.push_back(simul->world().events.onSetMainTarget.listen([this](Monster& unit, uint64_t targetId) {
    // Only the hero's choice of a target counts. If the target has no combatant, the controller
    // keeps its earlier selection.
    auto picked = worldProxy && worldProxy->isHero(&unit) ? worldProxy->findCombatant(targetId) : nullptr;
    if (picked && TestController::instance) TestController::instance->select(picked->node());
  }));
  ModuleManager::OnBattleStageInit(TeamBattle::field().get());
  BattleStage::instance = stage;
  BattleStageSelector::SetMainCamera(*stage);

  // Scene and controller hang below one node, so `Clear` can remove them together.
  if (!root) root = create("root");
  auto& scene = create("BattleScene", root.get()).add<BattleScene>();
  auto& controller = create("BattleController", root.get()).add<BattleController>();
  // The test controller finds the world through this field, so its keys for units work only once
  // it is set.
  scene.battleController = controller;
  // A stage may bring scene parameters of its own. Otherwise parameters for the test type are
  // made.
  auto mode = stage->sceneParam();
  controller.show(simul, mode ? mode : BattleController::createSceneParam(BattleType::Test, stage->node()));
  worldProxy = controller.worldProxy();
  worldProxy->setInited();
  auto unit = createPlayerTeam(*stage, Session::teamId(), false, false, my);
  // Read only now, because adding the player's unit to the world is what makes it the hero.
  hero = worldProxy->hero();
  if (!my[0].petType.isEmpty()) createPlayerPet(*stage, my[0].petType, *unit);
  // Started after the player's units exist, so the first step already includes them.
  advancing_ = start(advance());
  // Comes last, so that an override can rely on the hero, the world and its proxy.
  onBattleReady();
}

// Takes the battle apart from the outside in: first what is shown, then the coroutine that
// advances it, then the nodes, and at the end the battle itself. It also works when there is no
// battle, as each part is checked or simply set to null.
void TestGame::Clear() {
  for (auto& circle : findAll<TargetCircleEffect>()) destroyNow(circle->node());
  for (auto& text : findAll<HUDTextEntry>()) destroyNow(text->node());
  TestController::destroy();
  if (MainUI::instance) {
    MainUI::instance->clear();
    MainUI::instance->setWorld(nullptr, nullptr);
  }
  if (auto shots = findNode("ProjectileRoot")) destroyNow(*shots);
  // Has to stop before the battle is released, as the coroutine uses `battle_` on every step.
  if (advancing_) stop(advancing_);
  // Another battle may have taken over the controller, which then isn't released here. The last
  // condition is needed since two null simulations would also compare equal.
  if (auto controller = BattleController::instance; controller && controller->simulation() == simul && simul)
    controller->Release(false);
  if (root) destroyNow(*root);
  root = nullptr;
  subscriptions_.clear();
  deaths_.clear();
  advancing_ = nullptr;
  hero = nullptr;
  if (worldProxy == WorldProxy::instance) WorldProxy::instance = nullptr;  // its battle is destroyed here
  worldProxy = nullptr;
  simul = nullptr;
  battle_ = nullptr;
}

Live<TestBattleSceneParam> TestGame::sceneParam() const {
  // Null without a stage, and also when the stage has parameters of another type.
  return stage ? dynamic_cast<TestBattleSceneParam*>(stage->sceneParam().get()) : nullptr;
}

Routine TestGame::advance() {
  // Collects frame time and spends it in whole steps. A frame of 2.5 steps runs two and carries
  // half a step over, so that another half frame completes the third. The battle therefore takes
  // the same steps at any frame rate.
  for (float due = 0;; co_await nextFrame())
    for (due += frameTime.delta; due >= TeamBattle::step; due -= TeamBattle::step) try {
        // If a step throws, the loop logs it and goes on with the next one. Deaths noted before
        // the exception stay queued until a later step raises them.
        battle_->advance();
        raiseDeathEvents();
      } catch (const std::exception&) {
        Logger::exception("In the test battle");
      }
}

// Called by the brains in the middle of a step, so it only notes the death.
void TestGame::onDeath(Monster& unit, Monster* killer) { deaths_.push_back({&unit, killer}); }

// Raises the deaths after the step, so that the fatal hit is shown first.
void TestGame::raiseDeathEvents() {
  // The list is swapped for an empty one before the handlers run. A death they cause goes into the
  // new list and is raised after the next step, without disturbing this loop.
  for (auto& [unit, killer] : std::exchange(deaths_, {}))
    simul->world().events.onMonsterDie(*unit, DamageInfo(), killer.get());
}

// The referee creates the summoned units. If the player's side summons, its auto battle starts immediately.
void TestGame::onSummonMonster(Monster& summoner) {
  auto controller = summoner.teamFlag == MonsterTeamFlagType::Red ? MainUI::heroController() : nullptr;
  if (controller) controller->setAutoAction(HeroController::AutoActionType::Battle, true);
}

void TestGame::setTeamImmortals(int teamFlag, bool val) {
  // Affects the units present now. One that joins the team later keeps its own setting.
  for (auto& unit : simul->world().all<Monster>())
    if (unit->teamFlag == teamFlag) unit->immortal = val;
}

// The function is taken by value, because the coroutine still needs it after the caller has
// returned.
Routine TestGame::doAfter(float delay, std::function<void()> act) {
  co_await seconds(delay);
  act();
}

List<Vector3> TestGame::GetRotatedPoints(const Node& target, const List<Vector3>& path) {
  constexpr float pathYaw = 90;  // paths are defined facing right
  // A target with a yaw of 90 degrees leaves the path as it is, and one with 180 turns it by 90.
  // The points stay relative, as the target's position isn't added.
  auto turn = Quaternion::Euler(0, target.worldRot().eulerAngles().y - pathYaw, 0);
  List<Vector3> points = empty;
  for (auto& point : path) points.add(turn * point);
  return points;
}

// --- player and pet

static Vector3 spawnPointOf(const BattleStage& stage) {
  // The first exit warp point found in the scene decides where the player starts. Without one, the
  // position of the stage is used.
  for (auto& setting : findAll<FieldSettingNpc>())
    if (setting->npcPoint && setting->npcPoint->npcType == NpcType::WarpPointOut) return setting->node().worldPos();
  return stage.node().worldPos();
}

// Prepares the session's team and puts its hero into the world on the red side. Skill levels,
// shortcuts and costume have to be set before `CreateHero`, which makes the unit's info from the
// team.
Ref<Monster> TestGame::createPlayerTeam(BattleStage& battleStage, uint64_t teamId, bool random, bool,
                                        List<Spawn>& spawns) {
  auto& player = spawns[0];
  if (random) player.race = RaceType("Babarian");
  auto team = Session::getTeamInfo();
  auto race = team->chrData()->GetSkillId();
  auto& skills = Data::table<SkillTable>()->GetSkills(race);
  if (skills.isEmpty()) Logger::warning(format("skill is empty {0}", player.race));
  auto levels = Data::table<SkillLevelValueTable>();
  for (int i = 0; i < skills.size(); ++i) {
    // A strong hero gets the highest level in the table, or the level from the settings if the
    // table yields 0. Any other hero gets level 1.
    int type = skills[i]->skillType, best = strongHero ? levels->getMaxLevel(race, type) : 0;
    team->setSkillLevel(type, uint8_t(best > 0 ? best : strongHero ? player.skillLevel : 1));
    constexpr int firstPreset = 100;
    // Empties the slot before filling it, so each slot holds one shortcut. The third skill goes to
    // slot 100 + 2 = 102, and the shortcut's value is the skill's type, not its index.
    team->shortcuts.removeIf([&](auto& known) { return known->slot() == firstPreset + i; });
    auto shortcut = team->shortcuts.add(make<ShortcutSchema>(teamId, firstPreset + i));
    shortcut->value = type;
    shortcut->autouse = true;
  }
  // Tells the slot manager about the changed list, if that module is loaded.
  if (auto slots = ShortcutSlotDataMgr::Instance) slots->initShortcutList(team->shortcuts);
  // A default item type means that no costume was chosen.
  if (player.costume != ItemType()) team->inventory->addTestEquip(player.costume, ItemSlotType::None);

  auto info = team->CreateHero(nullptr);
  if (auto guild = Session::guildJoinState()) info->guildMark = guild->mark;
  if (strongHero) {
    info->partyId = HeroPartyId;
    // The buffs belong to the info, so they have to be added before the unit is created from it.
    for (auto [ability, points] : {std::pair(MonsterAbilityType::MaxMp, 1e8f), {MonsterAbilityType::CooltimeReduce, 1}})
      info->addStaticBufs(make<SkillBuffUnit>(ability, Amount::Point(points)));
  }
  auto unit = simul->world().createMonster(info, MonsterTeamFlagType::Red, spawnPointOf(battleStage), 0, nullptr);
  // The brain is set before the unit enters the world, so that a death from the first step on
  // reaches `onDeath`.
  unit->setBrain(std::make_unique<IdleBrain>(*unit, [this](Monster& dead, Monster* killer) { onDeath(dead, killer); }));
  simul->world().addEntity(unit, {.spawned = true});  // also makes the unit the hero of the main screen
  return unit;
}

Ref<Monster> TestGame::createPlayerPet(BattleStage& battleStage, const Text& petType, Monster& owner) {
  auto pet = make<PetSchema>(Uid::genUnique(), owner.teamId(), petType);
  auto info = MonsterGenerator::generatePet(owner.Id(), owner.teamName(), pet);
  // An unknown pet type ends the start of the battle with an exception, since `startBattle`
  // doesn't catch it.
  if (!info) throw Error("there is no pet " + petType.str());
  auto unit = simul->world().createMonster(info, MonsterTeamFlagType::Red, spawnPointOf(battleStage), 0, nullptr);
  // Set before the pet is added, so whoever is told of the new unit already finds its owner.
  unit->setOwner(&owner);
  simul->world().addEntity(unit, {.spawned = true});
  return unit;
}

}  // namespace Kelvo
