#pragma once
#include <string>
#include <vector>

#include "Kelvo/core/ModuleManager.h"

// Scenes in which developers look at one thing alone: ./run --scene FieldView forest
namespace Kelvo::Workbenches {

void StaticInit();          // makes them known
const List<Text>& names();  // of the scenes, in the order of their numbers

// Words of the command line behind the name of the scene.
inline List<Text> subjects = empty;
// Ends the program, which then tells why that can't be shown.
void refuse(std::string why);
inline std::string refusal;

// For modules that need each other: &ModuleManager::AddModule<X>, one after the other. Those that run stay as they are.
using AddModule = Handle (*)();
Routine startModules(std::vector<AddModule> modules);

// For `plain` of their panels, which stand over the scene.
void addCanvas(Node& node);

}  // namespace Kelvo::Workbenches
