#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Values.h"

namespace Kelvo {

class BattleSceneParam;
class FieldSettingArea;

// The stage of a field: its position on the map, and the settings made by the level designers.
class BattleStage : public Component {
 public:
  static constexpr float ResourceGroupDistance = 20, MonsterGroupDistance = 50;
  static inline Live<BattleStage> instance;  // the stage being played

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

  Live<BattleSceneParam> sceneParam() const;  // from a child node; null if there is none

  Vector3 worldCenter() const { return node().worldPos(); }
  float worldAngle() const;
  PosRot getCenterPos() const;
  int gridWidth() const { return size.x; }
  int gridHeight() const { return size.y; }
  // Corner of the grid, relative to the centre.
  Vector3 worldMin() const { return {-0.5f * float(size.x), 0, -0.5f * float(size.y)}; }
  Vector3 convertToScreenPos(int x, int y) const;  // world position of the centre of a cell
  GridPos convertToGridPos(const Vector3& pos) const;
  Live<FieldSettingArea> findArea(int area) const;

  void startStage();
  void startExplore();  // shows the stage without a battle

 private:
  void setMood();
};

}  // namespace Kelvo
