/*
 * Lists the pet requests and their replies under the name petMessages. The record headers are
 * included here because the message header only forward-declares the types that its references
 * point to.
 */
#include "KelvoBattleLib/messages/items/PetMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(petMessages, ChangePet, ChangePet::Result, ChangePetName, ChangePetName::Result, LockPet, LockPet::Result,
         LevelUpPet, LevelUpPet::Result, StrengthenPet, StrengthenPet::Result, PromotePet, PromotePet::Result,
         CombinePet, CombinePet::Result, GivePet, GivePet::Result, SellPet, SellPet::Result, RecallPet,
         RecallPet::Result, SendSearchPet, SendSearchPet::Result, RecvSearchPet, RecvSearchPet::Result)

}  // namespace KelvoBattleLib
