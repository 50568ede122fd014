#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Values.h"

namespace Kelvo {

class BattleSceneParam;
class FieldSettingArea;

// The place of a field on its map, with all that its makers have set there.
class BattleStage : public Component {
 public:
  static constexpr float ResourceGroupDistance = 20, MonsterGroupDistance = 50;
  static inline Live<BattleStage> instance;  // that is being played

  float MonsterGroupDistanceEditerValue = 50;
  List<Colour> rimColors;
  Colour ambientLight;
  bool applyAmbientLight = true;
  Text fieldId;
  bool disabled = false;
  Tuple2 size{12, 20};  // in cells
  Text minimapPath;
  float minimapX = 0, minimapY = 0, minimapRot = 0, minimapScale = 0;
  Text reward, reward1, reward2, reward3, reward4;
  Text bgmId;
  bool loopBgm = false;
  List<Text> ambientId;
  float ambientInterval = 0;
  FIELDS(MonsterGroupDistanceEditerValue, rimColors, ambientLight, applyAmbientLight, fieldId, disabled, size,
         minimapPath, minimapX, minimapY, minimapRot, minimapScale, reward, reward1, reward2, reward3, reward4, bgmId,
         loopBgm, ambientId, ambientInterval)

  Live<BattleSceneParam> sceneParam() const;  // its rules, which stand below it

  Vector3 worldCenter() const { return node().worldPos(); }
  float worldAngle() const;
  PosRot getCenterPos() const;
  int gridWidth() const { return size.x; }
  int gridHeight() const { return size.y; }
  Vector3 worldMin() const { return {-0.5f * float(size.x), 0, -0.5f * float(size.y)}; }  // seen from the centre
  Vector3 convertToScreenPos(int x, int y) const;  // the middle of a cell, in the world
  GridPos convertToGridPos(const Vector3& pos) const;
  Live<FieldSettingArea> findArea(int area) const;

  void startStage();
  void startExplore();  // to look at, without a battle

 private:
  void setMood();
};

}  // namespace Kelvo
