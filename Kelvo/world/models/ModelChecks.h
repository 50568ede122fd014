/*
 * Gives tests a small world of models without asset files. ModelRows fills the tables, whose rows
 * name templates by path, and ModelLoader answers the factory's requests for these paths from a
 * dictionary. The hero's skeleton and skin are in it and the wolf's are not, which is how tests
 * get a character with missing art. The rows must exist before a character is created.
 */
#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/view/StandIn.h"
#include "Kelvo/world/models/Character.h"
#include "Kelvo/world/models/Factory.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

// Table rows for a hero with a model and a wolf without one, and for their sequences.
struct ModelRows {
  // Each table is put in place before its rows are changed, because Data::row() finds them through
  // the set in use. Both races get the same sequences, so a difference between them comes from
  // their art.
  ModelRows() {
    put<ChrModelTable>("Crusader,,hero/skin,hero/bones\nWolf,,wolf/skin,wolf/bones\n");
    auto& hero = asMutable(Data::row<ChrModelTable>(RaceType("Crusader")));
    hero.hudHeight = 2;
    hero.topEffPos = Vec3(1, 3, 0);
    hero.centerBone = "Bip01";
    asMutable(Data::row<ChrModelTable>(RaceType("Wolf"))).hudHeight = 1;
    put<ChrTable>("Crusader,TRUE,Crusader\nWolf,,Warrior\n");
    std::string all =
        ",idle,idle,,,None,TRUE\n,run,run,,,Move,TRUE\n,hit,hit,,,Action\n,die1,die,,,Action,,TRUE\n"
        ",LobbyAni_stand,idle,,,None,TRUE\n,LobbyAni_1,wave,,,None,TRUE\n,victory,wave,,,None\n";
    put<SeqTable>("Crusader\n" + all + "Wolf\n" + all);
    put<VehicleTable>("pony,,vehicles/pony\n");
    auto& pony = asMutable(Data::row<VehicleTable>("pony"));
    pony.linkbone = "Saddle";
    pony.modelScale = 2;
    pony.windowScale = 3;
  }
  // Detaches the set, so the next test doesn't see these rows.
  ~ModelRows() { Data::use(nullptr); }

  template <class Table>
  void put(std::string_view csv) {
    auto table = make<Table>();
    for (auto& row : readLines<typename Table::RowType>(csv)) table->Add(row);
    put(table);
  }
  template <class Table>
  void put(Ref<Table> table) {
    // The table is in the set before OnPostLoadData() runs, so lookups made there can find it and
    // the tables put earlier. A second table of the same type replaces the first.
    set->tables[DataSet::positionOf<Table>()] = table;
    Data::use(set);
    table->OnPostLoadData(true);
  }
  const Ref<DataSet> set = make<DataSet>();
};

// Provides the hero's model and some parts, immediately or a frame later.
struct ModelLoader : Component, Factory::ILoader {
  Dict<Text, Ref<Node>> templates = empty;
  // Requested paths in order, with repeats and with those that have no template.
  List<Text> asked = empty;

  // Installs a loader for a skeleton with a hand, and an animation of two seconds.
  static ModelLoader& install() {
    auto& loader = create("loader").add<ModelLoader>();
    auto bones = loader.add("hero/bones");
    create("Hand", &create("Bip01", bones.get())).setPos({1, 1, 0});
    auto idle = make<AnimationClip>();
    idle->name = "idle";
    idle->length = 2;
    bones->add<AnimationPlayer>().clips.add(idle);
    loader.addMesh("hero/skin");
    Factory::Init(loader);
    return loader;
  }
  // "hero/bones" is stored as "hero/bones.template", but the node keeps the short name. Returns
  // the node, so the caller can add children and components.
  Ref<Node> add(const char* path) {
    return templates.set(ResourcePath(std::string(path) + ".template").path(), make<Node>(path));
  }
  void addMesh(const char* path) {
    auto& mesh = add(path)->add<SkinnedMeshRenderer>();
    mesh.mesh = standInMesh(StandIn::Unit);
    mesh.materials.add(make<Material>("Simple"));
  }

  Ref<Node> LoadGameObject(const ResourcePath& path, bool, bool) override {
    asked.add(path.path());
    return templates.get(path.path());
  }
  // The path is passed by value because the routine goes on after the caller has returned. The
  // lookup happens after the wait, so `asked` gets the path a frame late.
  Routine LoadGameObjectAsync(ResourcePath path, bool, bool, Callback<Ref<Node>> callback) override {
    co_await nextFrame();
    callback(LoadGameObject(path, true, true));
  }
};

}  // namespace Kelvo
