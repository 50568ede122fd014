/*
 * Creates a SceneLoader on a new node at each call of instance(); its load and reboot methods have
 * empty bodies and change no scene.
 */
#include "Kelvo/core/SceneLoader.h"

namespace Kelvo {

SceneLoader& SceneLoader::instance() { return create("SceneLoader").add<SceneLoader>(); }
void SceneLoader::LoadBattle(const Text&, const Text&) {}
void SceneLoader::Load(SceneType, Ptr<const FieldData>, const Text&) {}
void SceneLoader::Reboot(SceneType, Ptr<const FieldData>) {}
Routine SceneLoader::Load_internal(SceneType, Text, Ptr<const FieldData>, Text) { co_return; }

}  // namespace Kelvo
