#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/Columns.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// A folder of effects: an archive below "effectdata/", and a path in it.
struct EffectPath : Record {
  Text bundlename, path;
  EffectPath() = default;
  EffectPath(Text bundle, Text folder) : bundlename(std::move(bundle)), path(std::move(folder)) {}
  explicit operator bool() const { return !bundlename.isAbsent() && !path.isAbsent(); }
  FIELDS(bundlename, path)

  static Ref<EffectPath> createState(MonsterStateType state);
  static Ref<EffectPath> createShield(ShieldType type);
  static Ref<EffectPath> createShieldHit(ShieldType type);
  static Ref<EffectPath> createDot(AttributeType attr);
  static Ref<EffectPath> createStateCustom(std::string_view name);
  static Ref<EffectPath> createProjectile(std::string_view projectileId);
  static Ref<EffectPath> createEtc(std::string_view id);
  static Ref<EffectPath> createItemSkill(int id);
  static Ref<EffectPath> createSkill(RaceType raceType, int skillType, std::string_view operName);
  static Ref<EffectPath> createSeq(RaceType raceType, std::string_view seqname);
  static Ref<EffectPath> createAlive(RaceType raceType);

  static std::string makeBundleName(RaceType raceType);
  static std::string toBundleDir(std::string_view bundlename);
  std::string toAbsPath(std::string_view key) const;  // path of the effect's source file
};

// An effect in a folder, identified by its key.
struct EffectId {
  Ref<const EffectPath> folder;
  Text key;
  EffectId() = default;
  EffectId(Ref<const EffectPath> path, Text k) : folder(std::move(path)), key(std::move(k)) {}
  EffectId(Text bundlename, Text path, Text k)
      : EffectId(make<EffectPath>(std::move(bundlename), std::move(path)), std::move(k)) {}
  explicit operator bool() const { return folder && *folder && !key.isAbsent(); }
  friend bool operator==(const EffectId& a, const EffectId& b);
  std::string toAbsPath() const { return folder->toAbsPath(key); }

  // Called often during battles, so each folder is created only once.
  static EffectId createState(MonsterStateType stateType);
  static EffectId createShield(ShieldType shieldType);
  static EffectId createShieldHit(ShieldType shieldType);
  static EffectId createDot(AttributeType attrType);
};

struct CameraShake : Record {
  List<float> timings;  // seconds until each shake; if empty, it shakes once, immediately
  float intensity = 0.5f;
  float decay = 0.6f;
  float duration = 0.2f;
  bool isNull() const { return !(intensity > 0); }
  FIELDS(timings, intensity, decay, duration)
  COLUMNS(orElse(intensity, -1.f), orElse(decay, 0.f), orElse(duration, 0.f), timings)
};

// A camera shake at a certain time of an effect.
struct CameraShakeData {
  float time = 0;
  float intensity = 0.5f;
  float duration = 0.2f;
  FIELDS(time, intensity, duration)
};

// A line between two points.
struct LineEffectConfig {
  ENUM(LineType, Static, Trail, LinkedStatic);  // fixed, moving along the line, or following its end points

  MaterialPath materialPath;
  float width = 0.1f;
  float uvSpeed = 1;  // speed of the texture along the line
  float duration = 1;
  float rateLength = 0.3f;  // visible fraction of the line, for a trail
  int trailLength = 20;     // in segments
  LineType lineType{};
  Text startname;
  explicit operator bool() const { return !materialPath.isAbsent(); }
  FIELDS(materialPath, width, uvSpeed, duration, rateLength, trailLength, lineType, startname)
};

// The lines from an effect to its target.
struct LineEffectData {
  ResourcePath eff1, eff2;
  Text targetPivot;
  bool still = false;
  float duration = 0;  // 0 if the line stays until it is removed
  LineEffectConfig::LineType lineType{};
  float width = 0;
  int trailLength = 0;
  float rateLength = 0;
  float uvSpeed = 0;
  explicit operator bool() const { return !eff1.isAbsent() || !eff2.isAbsent(); }
  FIELDS(eff1, eff2, targetPivot, still, duration, lineType, width, trailLength, rateLength, uvSpeed)
};

// An effect that is defined by the cells of a table row.
struct EffectDataOld : Record {
  ResourcePath eff;
  float delay = 0;
  float interval = 0;
  int count = 1;
  float lifetime = 0;
  bool ground = false;
  Text attachto;
  std::optional<Vec3> pos = Vec3::zero, rot = Vec3::zero, scale = Vec3::one;
  bool scaleAppliedByParent = false;
  bool scaleAppliedByChrSize = false;
  bool shouldBeDestroyed = false;
  bool isLoop() const { return lifetime <= 0; }
  bool isNull() const { return eff.isAbsent(); }
  FIELDS(eff, delay, interval, count, lifetime, ground, attachto, pos, rot, scale, scaleAppliedByParent,
         scaleAppliedByChrSize, shouldBeDestroyed)
};

// A period of an effect during which the camera has its own position.
struct CameraEffectData : Record {
  float start = 0;
  float end = 10;
  Text camPos = "Camera001";
  bool isNull() const { return camPos.isEmpty(); }
  FIELDS(start, end, camPos)
  COLUMNS(start, end, orElse(camPos, nullptr))
};

}  // namespace KelvoBattleLib
