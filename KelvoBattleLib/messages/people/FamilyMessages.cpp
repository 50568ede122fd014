/*
 * Lists the family requests, replies and notifications. FamilyRequestResult appears just once,
 * although three requests name it as their Result: those names are aliases of one type with one
 * code, not types of their own.
 */
#include "KelvoBattleLib/messages/people/FamilyMessages.h"

#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(familyMessages, FamilyProposeRequest, FamilyProposeAnswer, FamilyAdoptRequestToSpouse,
         FamilyAdoptAnswerToSpouse, FamilyAdoptAnswerToParent, FamilyDeleteChildRequestToSpouse,
         FamilyDeleteChildAnswerToSpouse, FamilyRequestResult, FamilyLeaveRequest, FamilyLeaveRequest::Result,
         FamilyChat, FamilyChat::Result, FamilyInfoLoadNotify, FamilyProposeNotify, FamilyMemberUpdateNotify,
         FamilyAddRequestNotify, FamilyDeleteRequestNotify, FamilyCreatedNotify, FamilyDestroyedNotify,
         FamilyInfoNotify, FamilyListAddNotify, FamilyListRemoveNotify)

}  // namespace KelvoBattleLib
