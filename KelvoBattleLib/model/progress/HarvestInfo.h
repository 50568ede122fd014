#pragma once
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace KelvoBattleLib {

// Cooldowns of the resources that a character has gathered. Queries remove expired entries.
struct HarvestInfo : Object {
  using Cooltimes = List<HarvestCooltime>;

  uint64_t teamId = 0;
  Dict<Text, Cooltimes> cooltimes = empty;  // by field

  void AddCooltime(const Text& fieldId, uint64_t npcUid, float cooltime);
  bool IsInCooltime(const Text& fieldId, uint64_t npcUid);
  Cooltimes GetCooltimes(const Text& fieldId);  // absent if there are none
  bool IsEmpty();

  // The same for the list of one field.
  static void AddCooltime(Cooltimes& list, uint64_t npcUid, float cooltime);
  static bool IsInCooltime(Cooltimes& list, uint64_t npcUid);
  // Removes expired entries; returns whether the list is empty.
  static bool UpdateCooltimeList(Cooltimes& list, uint32_t now);
};

}  // namespace KelvoBattleLib
