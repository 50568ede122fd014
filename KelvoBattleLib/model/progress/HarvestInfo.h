#pragma once
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace KelvoBattleLib {

// Cooldowns of the resources that a character has gathered. Ended entries go when somebody asks.
struct HarvestInfo : Object {
  using Cooltimes = List<HarvestCooltime>;

  uint64_t teamId = 0;
  Dict<Text, Cooltimes> cooltimes = empty;  // by field

  void AddCooltime(const Text& fieldId, uint64_t npcUid, float cooltime);
  bool IsInCooltime(const Text& fieldId, uint64_t npcUid);
  Cooltimes GetCooltimes(const Text& fieldId);  // absent when nothing is left
  bool IsEmpty();

  // The same for the list of one field.
  static void AddCooltime(Cooltimes& list, uint64_t npcUid, float cooltime);
  static bool IsInCooltime(Cooltimes& list, uint64_t npcUid);
  static bool UpdateCooltimeList(Cooltimes& list, uint32_t now);  // whether nothing is left
};

}  // namespace KelvoBattleLib
