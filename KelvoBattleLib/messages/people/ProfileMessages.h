#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace KelvoBattleLib {

struct ChangeOption : Request<316> {
  Ref<OptionSchema> options;
  FIELDS(options)

  struct Result : Reply<1097> {
    FIELDS()
  };
};

// Clears one slot and sets another.
struct ChangeShortcut : Request<332> {
  ShortcutSlotIdx removeSlot{};
  ShortcutSlotIdx addSlot{};
  int value = 0;
  bool autouse = false;
  FIELDS(removeSlot, named("slot", addSlot), value, autouse)

  struct Result : Reply<1109> {
    FIELDS()
  };
};

struct ChangeShortcutAuto : Request<1113> {
  ShortcutSlotIdx onslot{};
  ShortcutSlotIdx offslot{};
  FIELDS(onslot, offslot)

  struct Result : Reply<1114> {
    ShortcutSlotIdx onslot{};
    ShortcutSlotIdx offslot{};
    FIELDS(onslot, offslot)
  };
};

struct GetPhoto : Request<327> {
  uint64_t photoId = 0;
  FIELDS(photoId)

  struct Result : Reply<1104> {
    Bytes buf;
    FIELDS(buf)
  };
};

struct SetPhoto : Request<328> {
  uint64_t photoUid = 0;
  FIELDS(photoUid)

  // Also sent to other players when a character changes its photo.
  struct Notify : Reply<1105> {
    uint64_t teamId = 0;
    uint64_t photoUid = 0;
    FIELDS(teamId, photoUid)
  };
  using Result = Notify;
};

struct RegisterPhoto : Request<1313> {
  Text stage;  // stage of the client's build
  FIELDS(stage)

  struct Result : Reply<1314> {
    uint64_t uid = 0;
    Secret<Text> accessKey;
    Secret<Text> secretKey;
    FIELDS(named("key", uid), accessKey, secretKey)
  };
};

struct RegisterLicense : Request<329> {
  int8_t gender = 0;  // 0 male, 1 female, 2 other, -1 not chosen
  int8_t nation = 0;
  uint8_t age = 0;
  Text address;
  uint64_t photoUid = 0;
  Bytes prefs;
  FIELDS(gender, nation, age, address, photoUid, prefs)

  void writeTo(TeamTable& team, const Text& license) const;  // only after the server has accepted the request

  struct Result : Reply<1106> {
    Text license;
    FIELDS(license)
  };
};

}  // namespace KelvoBattleLib
