#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

// Texts about pets.
namespace Kelvo::PetDescTool {

inline Text buildName(const Text& petId) { return LocalStringMgr::getString("petnames", petId); }
// Returns the custom name of a pet, or else a default name with the name of its owner. Empty without either.
Text buildCustomName(const Text& customName, const Text& teamName);
Text buildFullName(const PetSchema& pet, const Text& teamName);  // the name, with the type of pet on a second line
Text buildDesc(const Ref<MonsterInfo>& monster);                 // one line for each skill
inline Text buildStatus(bool riding) { return LocalStringMgr::getString("petstatus", riding ? "riding" : "waiting"); }

}  // namespace Kelvo::PetDescTool
