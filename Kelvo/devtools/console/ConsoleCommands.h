#pragma once
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Values.h"

// Commands of the console, with their help.
namespace Kelvo::ConsoleCommands {

using Words = List<Text>;

struct Command {
  Text name, description, usage;
  Text (*execute)(const Words& args);  // gives what the console shows; throws when a word is missing or wrong
  bool isOffered = true;               // whether a line finds it
};
const std::vector<Command>& all();

void executeCommand(const Text& line);  // "QUEST(setmain,5)" and "quest setmain 5" are the same
Text doExecuteCommand(const Text& command, const Words& args);

Vec3 placeBeforeHero();  // for monsters that one calls

}  // namespace Kelvo::ConsoleCommands
