#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

// Texts about pets.
namespace Kelvo::PetDescTool {

inline Text buildName(const Text& petId) { return LocalStringMgr::getString("petnames", petId); }
// The name that its owner gave it, or that of his pet. Empty without either.
Text buildCustomName(const Text& customName, const Text& teamName);
Text buildFullName(const PetSchema& pet, const Text& teamName);  // and below it what it is
Text buildDesc(const Ref<MonsterInfo>& monster);                 // what it can do, a line for each skill
inline Text buildStatus(bool riding) { return LocalStringMgr::getString("petstatus", riding ? "riding" : "waiting"); }

}  // namespace Kelvo::PetDescTool
