#pragma once
#include "Kelvo/screens/social/party/PartyManager.h"

namespace Kelvo {

// Creates a field party without a server, in which all of these players are online.
inline PartyManager& partyOf(std::initializer_list<uint64_t> teamIds) {
  if (!PartyManager::instance) PartyManager::init();
  PartyManager::Members members = empty;
  for (auto id : teamIds) {
    auto& member = *members.add(make<PartyMember>());
    member.teamId = id;
    member.state = make<PartyMemberState>();
    member.state->teamId = id;
    member.state->setOnline(true);
  }
  PartyManager::instance->SetMembers(PartyType::Field, members);
  return *PartyManager::instance;
}

}  // namespace Kelvo
