/*
 * Holds the look, movement, sounds and prices of each vehicle, and the store ids for summoning
 * them. Vehicles are found by id, group or grade.
 */
#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/GroupedTable.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

struct VehicleData : CSVTableData {
  Text id;
  List<Text> groups;
  ResourcePath model;
  TexturePath icon;
  float moveSpeed = 0, recoverySpeed = 0, maxFatigue = 100;
  Text linkbone;  // bone that the rider is attached to
  Text rideani;
  Vector3 linkPos, linkRot;
  Vector3 windowPos;
  float windowScale = 1;
  float shadowSize = 2, hudHeight = 2;
  float probability = 1;
  float modelScale = 1;
  RewardType sellPriceType = RewardType::Topaz;
  int sellPrice = 1;
  SoundPath runStartFx, runLoopFx;
  float volume = 1, pitch = 1;
  GradeType grade = GradeType::C;
  float combineProb = 0, rebuyProb = 0;
  // There is no separate column list, so this order is also that of the cells in a table line.
  // Moving or inserting a member changes which cell it is read from.
  FIELDS(id, groups, model, icon, moveSpeed, recoverySpeed, maxFatigue, linkbone, rideani, linkPos, linkRot, windowPos,
         windowScale, shadowSize, hudHeight, probability, modelScale, sellPriceType, sellPrice, runStartFx, runLoopFx,
         volume, pitch, grade, combineProb, rebuyProb)
};

struct VehicleTable : GroupedTable<VehicleData> {};

struct VehicleUpgradeTable : KeyValueTable {
  // getSummonLevel reverses getSummonVehicleStoreId: grade 1 gives "summonvehicle_2", which gives
  // 1 again. Grade 3 is past the end and gives an absent text.
  List<Text> summonVehicleStoreIds = {"summonvehicle_1", "summonvehicle_2", "summonvehicle_3"};  // indexed by grade
  FIELDS(summonVehicleStoreIds)

  Text getSummonVehicleStoreId(int grade) const { return summonVehicleStoreIds.get(grade); }
  // Returns -1 if there is none.
  int getSummonLevel(const Text& storeId) const { return summonVehicleStoreIds.indexOf(storeId); }
};

}  // namespace KelvoBattleLib
