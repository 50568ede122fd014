#pragma once
#include <optional>

#include "Kelvo/platform/IngamePushManager.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"

// Choose the notice that informs the player about a change in a family; empty if there is none.
namespace Kelvo::FamilyNotices {

using Notice = std::optional<IngamePushManager::PushType>;

Notice ofRequest(const FamilySchema& request, uint64_t player, bool isParent);
Notice ofEndedRequest(const FamilySchema& request, bool isParent);
Notice ofNewMember(const FamilyMemberInfo& member);
IngamePushManager::PushType ofEndedFamily(const FamilyDestroyedNotify& message, uint64_t player, uint64_t ownFamilyId);

}  // namespace Kelvo::FamilyNotices
