/*
 * Loads the grass of the active scene and spreads its creation over several frames. LoadAsync()
 * first discards the old grass, then starts a coroutine that waits for the hero, reads the file
 * and adds a part per block under a common root. Parts start inactive, and updateVisibility()
 * switches them by what the cameras see. The option, the material and the running coroutine are
 * kept between loads, so grass can be reloaded at any time after onWake().
 */
#include "Kelvo/world/field/MakeTerrainMesh.h"

#include <algorithm>
#include <chrono>

#include "engine/Engine.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/view/Camera.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(MakeTerrainMesh)

static bool canWave() { return device().graphics.shaderLevel > 29; }

// Returns an empty grid if the scene has no grass file, or if the file is damaged, which is logged.
static MeshGridInfo ReadFile(const Text& sceneName) try {
  auto file = FileSystemDataProvider::loadBinary("customassetbundles/grass", sceneName + ".zip");
  return file.empty() ? MeshGridInfo() : MeshGridInfo::read(file, sceneName);
} catch (...) {
  Logger::exception("Failed to load the grass of " + sceneName);
  return {};
}

// --- loading

void MakeTerrainMesh::OnChangeOption(bool on) {
  // The new value is stored even if there is no instance yet, and LoadAsync() reads it later.
  if (std::exchange(showsGrass, on) == on || !instance) return;
  if (on)
    instance->LoadAsync();
  else
    instance->Unload();
}

void MakeTerrainMesh::onWake() {
  instance = *this;
  // Grass is built anew when the graphics context is lost.
  Engine::get().onContextLost.add(*this, &MakeTerrainMesh::LoadAsync);
  if (GrassNewMaterial) return;
  auto model = GrassMaterials.get(0);
  // Copied because the shader is replaced below, while old-format blocks still draw with the
  // original material.
  GrassNewMaterial = model ? model->copy() : make<Material>();
  GrassNewMaterial->shader = GrassMeshCreateUtil::CreateShader(canWave());
}

void MakeTerrainMesh::LoadAsync() {
  Unload();
  int level = device().graphics.shaderLevel;
  Logger::log(format("graphicsShaderLevel:{0}", level));
  // Grass needs a shader level of at least 20, and blades shaped by the shader need 30. Between
  // these, the blades are shaped in the mesh.
  if (showsGrass && level > 19) loading_ = start(DoLoadAsync(canWave()));
}

void MakeTerrainMesh::Unload() {
  // A load still under way must stop first, or it would go on adding parts after the root is gone.
  if (auto loading = std::exchange(loading_, nullptr)) stop(loading);
  if (grassRoot_) destroy(*grassRoot_);
  subMeshs_.clear();
}

static bool hasHero() { return WorldProxy::instance && WorldProxy::instance->hero(); }

Routine MakeTerrainMesh::DoLoadAsync(bool realtimeWave) {
  using Clock = std::chrono::steady_clock;
  constexpr int piecesInAFrame = 24;
  constexpr auto timeInAFrame = std::chrono::milliseconds(4);  // the hero may already be moving
  auto scene = activeScene();
  // The wait follows the check, so loading starts 0.2 seconds after the hero was found. The scene
  // GrassTest needs no hero.
  for (bool isThere = scene == "GrassTest"; !isThere; co_await seconds(0.2f)) isThere = hasHero();
  auto grid = ReadFile(scene);
  co_await nextFrame();
  grassRoot_ = create("GrassMesh", &node());
  // The blocks' positions are relative to this start, so it is set before any part is added.
  grassRoot_->setWorldPos(grid.startPos);
  grassRoot_->setWorldRot({});
  int pieces = 0;
  auto start = Clock::now();
  for (auto& block : grid.blocks) {
    add(grid, block, realtimeWave);
    // Yields after 24 blocks or 4 milliseconds, whichever comes first. At least one block is added
    // per frame, even if it alone takes longer.
    if (++pieces < piecesInAFrame && Clock::now() - start < timeInAFrame) continue;
    co_await nextFrame();
    pieces = 0;
    start = Clock::now();
  }
}

void MakeTerrainMesh::add(const MeshGridInfo& grid, const MeshGridInfo::MeshInfo& block, bool realtimeWave) {
  auto& part = create(format("sub mesh{0:00}", subMeshs_.size()), grassRoot_.get());
  part.setActive(false);  // activated once a camera sees it
  auto& grass = part.add<GrassMeshComponent>();
  subMeshs_.add(grass);
  // Must be checked first: old-format blocks keep their cells in vertInfoList, whereas
  // IsNullMesh() looks only at grassBuffer.
  if (block.isLegacy())
    grass.Init(GrassMaterials.get(0), GrassMeshCreateUtil::CreateSurface(block), block);
  else if (GrassMeshCreateUtil::IsNullMesh(block))
    grass.Init(nullptr, nullptr, block);
  else
    grass.Init(GrassNewMaterial, GrassMeshCreateUtil::CreateMesh(block, grid.heightTable, realtimeWave), block);
}

void MakeTerrainMesh::updateVisibility() const {
  auto cameras = Camera::drawing();  // cut-scenes have their own cameras
  for (auto& part : subMeshs_)
    if (part)
      part->node().setActive(std::ranges::any_of(cameras, [&](auto* camera) {
        // One camera has to pass both tests, for the node and for the block's bounding sphere. If
        // no camera is drawing, all parts are turned off.
        return camera->sees(part->node()) && camera->sees(part->GetCenterPos(), part->GetMeshRadius());
      }));
}

}  // namespace Kelvo
