#pragma once
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Values.h"

// Commands of the console, with their help.
namespace Kelvo::ConsoleCommands {

using Words = List<Text>;

struct Command {
  Text name, description, usage;
  Text (*execute)(const Words& args);  // returns the text to log; throws if an argument is missing or invalid
  bool isEnabled = true;               // false disables the command
};
const std::vector<Command>& all();

void executeCommand(const Text& line);  // "QUEST(setmain,5)" and "quest setmain 5" are the same
Text doExecuteCommand(const Text& command, const Words& args);

void moveHero(const Vector3& pos);  // without walking; the server allows it only for managers
Vec3 placeBeforeHero();             // position in front of the hero, for spawned monsters

}  // namespace Kelvo::ConsoleCommands
