#pragma once
#include "Kelvo/Base.h"

// The rules of the open fields.
namespace Kelvo::FieldBattleSceneParam {

// Asks the server to put the character back where it was. The callback is for the scene that comes then.
void GoBackToField(Callback<> postloadCallback);

}  // namespace Kelvo::FieldBattleSceneParam
