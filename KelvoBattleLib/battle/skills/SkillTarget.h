#pragma once
#include "KelvoBattleLib/battle/Link.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class BattleWorld;
struct NpcPointData;

// Aim of a skill or a move, as it is sent. A target of None aims at nothing.
struct SkillTargetInfo {
  ENUM(Type, None, Monster, Pos, Npc);

  Type type{};
  uint64_t monsterUid = 0;
  Text npcId;
  Vector3 pos;  // of a unit: where it stood when the target was made

  SkillTargetInfo() = default;
  explicit SkillTargetInfo(const Vector3& at) : type(Type::Pos), pos(at) {}
  SkillTargetInfo(uint64_t uid, const Vector3& at) : type(Type::Monster), monsterUid(uid), pos(at) {}
  explicit SkillTargetInfo(const NpcPointData& npc);
  Monster* getMonster(const BattleWorld& world) const;
  FIELDS(type, monsterUid, npcId, pos)
};

// Aim within a battle, where it remembers the unit that it has found.
struct SkillTarget : SkillTargetInfo {
  SkillTarget() = default;
  explicit SkillTarget(Monster* monster);  // None without one
  explicit SkillTarget(const Vector3& at) : SkillTargetInfo(at) {}
  explicit SkillTarget(const SkillTargetInfo& info) : SkillTargetInfo(info) {}

  bool IsNone() const { return type == Type::None; }
  bool hasMonster() const { return type == Type::Monster; }
  Monster* getMonster(const BattleWorld& world) const;  // none once it has gone
  Vector3 getPos(const BattleWorld& world) const;       // of a unit: where it stands now

  void sync(ISynchronizer& s);  // only the fields of its type
  static constexpr bool markedPresent = true;

 private:
  mutable Ref<MonsterLink> link_;
};

// Any end of a projectile's path.
class IRelativePos {
 public:
  virtual Vector3 getPosition() const = 0;

 protected:
  ~IRelativePos() = default;
};

// A place relative to a unit, which it follows; without a unit the offset is the place.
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
  void makeAbsolute();  // stays where it is from now on
  // A flag whether there is one, then its fields.
  static void sync(Ref<RelativePos>& pos, ISynchronizer& s, BattleWorld& world);

  Vector3 fireOffset;
  Text firePos;  // a named point of the unit; only "center" moves the place

 private:
  Ref<Link<BattleWorld>> world_;
  uint64_t monsterUid_ = 0;
  mutable Ref<MonsterLink> monster_;
};

}  // namespace KelvoBattleLib
