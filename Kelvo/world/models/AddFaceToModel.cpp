/*
 * Gives a model placed in a scene the default face of its race. onBegin() starts a routine that
 * waits for the data tables and then calls Init(). Init() picks the face resource, loads it and
 * adds it through a new SkinnedMeshHolder, either as a skinned mesh or attached to a bone. Missing
 * data ends the work with a log entry and leaves the model without a face.
 */
#include "Kelvo/world/models/AddFaceToModel.h"

#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/models/SkinnedMeshHolder.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrModelTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(AddFaceToModel)

void AddFaceToModel::onBegin() {
  Logger::log(format("AddFaceToModel.Start {0}", raceType));
  start(initWithData());
}

Routine AddFaceToModel::initWithData() {
  while (!Data::current()) co_await nextFrame();
  Init();
}

// Returns the last material of the model that can dissolve, since the face must dissolve in the same way.
static Ref<Material> dissolving(const Node& model) {
  Ref<Material> found;
  for (auto& mesh : model.getBelow<SkinnedMeshRenderer>(true))
    if (Ref<Material> material = mesh->materials.get(0);
        material && material->shader.view().find("_Dissolve") != std::string_view::npos)
      found = material;
  return found;
}

void AddFaceToModel::Init() {
  Logger::log(format("AddFaceToModel.Init {0}", raceType));
  if (raceType.isAbsent()) raceType = RaceType(node().name);
  // This search comes before the face is added, so that it can't find the material of the face
  // itself.
  auto body = dissolving(node());
  auto row = Data::row<ChrModelTable>(raceType);
  if (!row) return Logger::log(format("AddFaceToModel.Init data == null {0}", raceType));

  EquipInfo face;
  // Here just the path is filled in, while the default weapon below is copied whole, with its
  // attachto.
  if (row->defaultmeshes) face.resrcPath = row->defaultmeshes->face;
  if (face.resrcPath.isAbsent() && row->defaultWeapon && row->defaultWeapon->partType == PartType::Face)
    face = *row->defaultWeapon;
  if (face.resrcPath.isAbsent()) return Logger::log(format("AddFaceToModel.Init resPath == null {0}", raceType));
  holder_ = node().add<SkinnedMeshHolder>();
  auto original = Factory::Instance()->LoadResrc(face.resrcPath, false);
  if (!original) return Logger::error(face.resrcPath.path() + " is not exist");

  auto dissolveToo = [body](Renderer& renderer) {
    // Without a dissolving body material the face keeps its own shader.
    auto own = body ? renderer.ownMaterial() : nullptr;
    if (!own) return;
    own->shader = body->shader;
    own->setTexture("_NoiseTex", body->get<Material::Picture>("_NoiseTex").texture);
  };
  // Without an attachto the face is a skinned mesh whose bones go under rootBone.
  if (face.attachto.isEmpty()) {
    Logger::log(format("AddFaceToModel.Init AddMesh {0}", raceType));
    holder_->AddMesh(*original, dissolveToo, rootBone);
  } else {
    Logger::log(format("AddFaceToModel.Init Attach {0} {1}", raceType, face.attachto[0]));
    holder_->Attach(face, *original, dissolveToo);
  }
}

}  // namespace Kelvo
