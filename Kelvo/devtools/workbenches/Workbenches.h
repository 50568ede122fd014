#pragma once
#include <string>
#include <vector>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/ModuleManager.h"

// Scenes that show developers a single thing: ./run --scene FieldView forest
namespace Kelvo::Workbenches {

void StaticInit();          // registers the scenes
const List<Text>& names();  // names of all scenes, by index

// Command-line arguments after the name of the scene.
inline List<Text>& arguments = resetAtStart(empty);
// Quits the program, which then prints the reason.
void quitWithError(std::string why);
inline std::string& quitReason = resetAtStart();

// Starts modules one after another, since they may depend on each other: &ModuleManager::AddModule<X>. Modules that
// already run are kept.
using AddModule = Handle (*)();
Routine startModules(std::vector<AddModule> modules);

// Adds a canvas in front of the scene. For the plain() functions of panels.
void addCanvas(Node& node);

}  // namespace Kelvo::Workbenches
