#pragma once
#include "KelvoBattleLib/battle/Link.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class BattleWorld;
struct NpcPointData;

// Target of a skill or move, as sent over the network. Type None means no target.
struct SkillTargetInfo {
  ENUM(Type, None, Monster, Pos, Npc);

  Type type{};
  uint64_t monsterUid = 0;
  Text npcId;
  Vector3 pos;  // for a unit, its position when the target was created

  SkillTargetInfo() = default;
  explicit SkillTargetInfo(const Vector3& at) : type(Type::Pos), pos(at) {}
  SkillTargetInfo(uint64_t uid, const Vector3& at) : type(Type::Monster), monsterUid(uid), pos(at) {}
  explicit SkillTargetInfo(const NpcPointData& npc);
  Monster* getMonster(const BattleWorld& world) const;
  FIELDS(type, monsterUid, npcId, pos)
};

// Target within a battle, which caches the unit that it has found.
struct SkillTarget : SkillTargetInfo {
  SkillTarget() = default;
  explicit SkillTarget(Monster* monster);  // type None if null
  explicit SkillTarget(const Vector3& at) : SkillTargetInfo(at) {}
  explicit SkillTarget(const SkillTargetInfo& info) : SkillTargetInfo(info) {}

  bool IsNone() const { return type == Type::None; }
  bool hasMonster() const { return type == Type::Monster; }
  Monster* getMonster(const BattleWorld& world) const;  // null if it has left the world
  Vector3 getPos(const BattleWorld& world) const;       // for a unit, its current position

  void sync(ISynchronizer& s);  // writes only the fields of its type
  static constexpr bool markedPresent = true;

 private:
  mutable Ref<MonsterLink> link_;
};

// End of a projectile's path, at a position or on a unit.
class IRelativePos {
 public:
  virtual Vector3 getPosition() const = 0;

 protected:
  ~IRelativePos() = default;
};

// Position relative to a unit, which it follows. Without a unit, the offset is the position.
class RelativePos final : public Object, public IRelativePos {
 public:
  explicit RelativePos(BattleWorld& world);
  RelativePos(BattleWorld& world, const Vector3& pos);
  RelativePos(BattleWorld& world, Monster* monster, const Vector3& offset);
  RelativePos(BattleWorld& world, Monster* monster, Text firePos, const Vector3& offset);

  Monster* monster() const;
  Vector3 getBasePos() const;
  float getRot() const;
  Vector3 getPosition() const override;
  void addOffset(const Vector3& offset);
  void makeAbsolute();  // keeps the current position and no longer follows the unit
  // Writes or reads a flag that is false for null, then the fields.
  static void sync(Ref<RelativePos>& pos, ISynchronizer& s, BattleWorld& world);

  Vector3 fireOffset;
  Text firePos;  // attachment point of the unit; only "center" changes the position

 private:
  Ref<Link<BattleWorld>> world_;
  uint64_t monsterUid_ = 0;
  mutable Ref<MonsterLink> monster_;
};

}  // namespace KelvoBattleLib
