#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

struct DefaultMeshes : Record {
  ResourcePath head, face, body, hand, foot, weapon;
  List<Text> weaponAttachTo;  // names of bones
  bool hasMeshs() const;      // without the weapon
  bool isNull() const { return !hasMeshs() && weapon.isAbsent(); }
  FIELDS(head, face, body, hand, foot, weapon, weaponAttachTo)
};

// The model of one kind of unit.
struct ChrModelData : CSVTableData {
  RaceType id;
  Text facialAni;  // group of FacialAni rows
  ResourcePath defaultbody, animationres;
  Text deferredanimationbundle, deferredanimationfolder;  // location of animations that are loaded later
  bool partable = false;                                  // whether the model is assembled from parts
  Ref<DefaultMeshes> defaultmeshes;
  Ref<EquipInfo> defaultWeapon;
  float radius2 = 0.5f;
  float shadowSize = 1.8f;
  Text centerBone = "Bip01";
  float effectSize = 1;
  WeaponType2 weaponType2{};
  bool needShield = false;
  TexturePath chricon, chriconInGame, chriconFull;
  Tuple2 iconpivot;
  float hudHeight = 1.5f;
  Text promoEffAttachTo;  // name of a bone
  std::optional<Vec3> topEffPos, scale, movePivot;
  FIELDS(id, facialAni, defaultbody, animationres, deferredanimationbundle, deferredanimationfolder, partable,
         defaultmeshes, defaultWeapon, radius2, shadowSize, centerBone, effectSize, weaponType2, needShield, chricon,
         chriconInGame, chriconFull, iconpivot, hudHeight, promoEffAttachTo, topEffPos, scale, movePivot)
  COLUMNS(id, facialAni, defaultbody, animationres, deferredanimationbundle, deferredanimationfolder, partable,
          defaultmeshes, defaultWeapon, orElse(radius2, 0.f), orElse(shadowSize, 0.f), orElse(centerBone, nullptr),
          orElse(effectSize, 0.f), weaponType2, needShield, chricon, chriconInGame, chriconFull, iconpivot,
          orElse(hudHeight, 0.f), promoEffAttachTo, orElse(topEffPos, Vec3(0, 2, 0)), orElse(scale, Vec3::one),
          orElse(movePivot, Vec3::zero))

  // The paths of the animations and of the mesh. The mesh is empty if it is part of the animation file.
  struct BaseModelPaths {
    ResourcePath animation, mesh;
  };
  BaseModelPaths GetBaseModelPaths() const;
};

struct ChrModelTable : DataTable<ChrModelData> {};

}  // namespace KelvoBattleLib
