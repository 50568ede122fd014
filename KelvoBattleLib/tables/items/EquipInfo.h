#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

// The parts that make up a character's model.
ENUM(PartType, None = -1, Head, Face, Body, Hand, Foot, Weapon, Shield, Ring1, Ring2, Glass, Mask = 9, Wing, Weist,
     FacialAni, HeadAcc, HeadTop, Harvest);

ENUM(WeaponType2, None, DaggerTH, BluntTH, GunTH, SwordTH, StaffTH, BowTH, AxeTH, SwordBT, StaffOH, SwordOH, BluntOH,
     AxeOH);

// A part of a model: a mesh or a facial animation.
struct EquipInfo : Record {
  PartType partType = PartType::None;
  ResourcePath resrcPath;
  Text facialAni;
  List<Text> attachto;  // names of bones
  bool makeChildIdentity = false;
  Vector3 pos, rot;
  Vector3 scale{1, 1, 1};
  bool isNull() const { return partType == PartType::None; }
  FIELDS(partType, named("model", resrcPath), facialAni, attachto, makeChildIdentity, pos, rot, scale)
};

}  // namespace KelvoBattleLib
