/*
 * Holds the states of party members in a compact form. Both kinds of state share the rates and the
 * flag byte of VitalSigns, but each gives the bits of that byte its own meaning. One keeps the
 * position as two even coordinates, the other as a single packed number. Their changed() compares
 * a state with another one, such as the one before.
 */
#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;

ENUM(PartyType, Field, Dungeon);

// HP, MP and flags of a party member, packed because they are sent often.
struct VitalSigns {
  uint16_t hp = 0;  // hp and mp are ratios, scaled to 65535
  uint16_t mp = 0;
  uint8_t flag = 0;

  void setHp(float rate) { hp = fromRate(rate); }
  float getHp() const { return float(hp) / 65535; }
  void setMp(float rate) { mp = fromRate(rate); }
  float getMp() const { return float(mp) / 65535; }
  bool hasFlag(uint8_t bit) const { return (flag & bit) != 0; }
  // Touches just the given bit, so the other flags stay: clearing 4 in 6 leaves 2. The cast is
  // needed because the operators work on int.
  void setFlag(uint8_t bit, bool on) { flag = uint8_t(on ? flag | bit : flag & ~bit); }
  friend bool operator==(const VitalSigns&, const VitalSigns&) = default;

 private:
  // Rounds up, so a rate just above 0 isn't stored as 0: 0.5 gives 32767.5 and is stored as 32768.
  static uint16_t fromRate(float rate);
};

struct PartyMemberState : Record, VitalSigns {
  static constexpr uint8_t OnlineFlag = 1;
  static constexpr uint8_t FlagHolderFlag = 2;

  uint64_t teamId = 0;
  uint8_t level = 0;
  uint64_t battleStateId = 0;
  uint8_t buffs = 0;
  uint8_t debuffs = 0;
  Text fieldId;
  // Starts at -1, so that channel 0 differs from no channel.
  int channelNumber = -1;
  int posX = 0;  // x and z in the field, in multiples of 2
  // Holds z; the height isn't kept, and position() returns 0 for it.
  int posY = 0;
  FIELDS(teamId, level, battleStateId, hp, mp, flag, buffs, debuffs, fieldId, channelNumber, posX, posY)

  bool online() const { return hasFlag(OnlineFlag); }
  void setOnline(bool on) { setFlag(OnlineFlag, on); }
  bool flagHolder() const { return hasFlag(FlagHolderFlag); }
  void setFlagHolder(bool on) { setFlag(FlagHolderFlag, on); }

  Vector3 position() const { return {float(posX), 0, float(posY)}; }
  void setPosition(const Vector3& pos);
  static int FPos2IPos(float pos);
  static Vector3 FVec32IVec(const Vector3& v);
  // Compares with the stored values, so x and y have to be rounded with FPos2IPos first.
  bool isDiffPos(int x, int y) const { return x != posX || y != posY; }
  bool changed(const PartyMemberState& other) const;  // ignores teamId
};

struct PartyMember : Record {
  uint64_t teamId = 0;
  Ref<PartyMemberState> state;
  FIELDS(teamId, state)
};

// Its bits differ from those of PartyMemberState, where 1 means online, so a flag byte can't be
// copied from one to the other.
struct FriendPartyMemberState : VitalSigns {
  static constexpr uint8_t BuffFlag = 1;
  static constexpr uint8_t DebuffFlag = 2;
  static constexpr uint8_t OnlineFlag = 4;

  int simplePos = 0;  // position, packed by the server
  FIELDS(hp, mp, flag, simplePos)
  static constexpr bool markedPresent = true;

  bool buff() const { return hasFlag(BuffFlag); }
  void setBuff(bool on) { setFlag(BuffFlag, on); }
  bool debuff() const { return hasFlag(DebuffFlag); }
  void setDebuff(bool on) { setFlag(DebuffFlag, on); }
  bool online() const { return hasFlag(OnlineFlag); }
  void setOnline(bool on) { setFlag(OnlineFlag, on); }
  bool changed(const FriendPartyMemberState& other) const { return !(*this == other); }
  // Includes the VitalSigns base, so changed() also notices hp, mp and flag.
  friend bool operator==(const FriendPartyMemberState&, const FriendPartyMemberState&) = default;
};

struct FriendPartyMember : Record {
  Ref<AvatarGuildSchema> avatar;
  FriendPartyMemberState state;
  FIELDS(avatar, state)
};

}  // namespace KelvoBattleLib
