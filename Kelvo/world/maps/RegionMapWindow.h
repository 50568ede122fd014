#pragma once
#include <optional>

#include "engine/play/Tween.h"
#include "engine/ui/Look.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
class BossMark;
struct SpawnInfoData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class FieldInfoWidget;
class MinimapMark;
class MinimapWidget;

// The large map of a field. A tap sends the hero to that place. Gates of other fields can also be reached by a paid
// warp.
class RegionMapWindow : public WidgetWindow {
 public:
  Live<Label> tmp_fieldName, tmp_movePoint;
  Live<FieldInfoWidget> info;
  Live<MinimapWidget> minimap;
  Live<Button> Btn_Prev, Btn_Next, Btn_MyPosition, Btn_WarpPoint;
  Live<Image> pkMark;
  float transitionDuration = 0.5f;
  Vector3 transitionScaleFrom{0.1f, 0.1f, 0.1f};
  Ease transitionEaseType = Ease::InQuad;
  FIELDS(base<WidgetWindow>(this), tmp_fieldName, tmp_movePoint, info, minimap, Btn_Prev, Btn_Next, Btn_MyPosition,
         Btn_WarpPoint, pkMark, transitionDuration, transitionScaleFrom, transitionEaseType)
  void plain(Node& node);
  static constexpr float plainHead = 2 * (look.line + look.gap);  // height of the area above the map and the list

  bool isActive() const override { return isAlive() && node().activeInScene(); }
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  void Set(const Text& fieldId, bool enforce);  // does nothing if the field doesn't exist
  void OnEntityList(const List<Ref<Entity>>& list);
  void OnPrev() { goTo(prevField_); }
  void OnNext() { goTo(nextField_); }
  void OnMyPosition();
  void OnWarpPoint();
  void OnMinimapClicked();
  void OnMinimapMark(MinimapMark& mark);
  void ShowMonsterToolTip(const SpawnInfoData& spawnInfoData, Node& linked);
  void ShowMonsterToolTip(const BossMark& bossMark, Node& linked);
  void Transition(const Vector3& from);  // moves the map in from this position

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void goTo(const Text& fieldId);
  void sendHero(const Vector3& place, float dist);
  void askForWarp(const Text& warpPointId);
  void findChapters();

  std::optional<Vector3> minimapOriPos_;
  Text prevField_, nextField_;  // neighbouring fields in the order of the story
  Ptr<const FieldData> fieldData_;
  Subscription entityList_;
};

}  // namespace Kelvo
