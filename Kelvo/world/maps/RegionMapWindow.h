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

// The large map of any field. A tap sends the hero there: on foot, or by a paid warp through a gate of that field.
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
  static void plain(Node& node);
  static constexpr float plainHead = 2 * (look.line + look.gap);  // above map and list

  bool isActive() const override { return isAlive() && node().activeInScene(); }
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  void Set(const Text& fieldId, bool enforce);  // a field that the table lacks changes nothing
  void OnEntityList(const List<Ref<Entity>>& list);
  void OnPrev() { goTo(prevField_); }
  void OnNext() { goTo(nextField_); }
  void OnMyPosition();
  void OnWarpPoint();
  void OnMinimapClicked();
  void OnMinimapMark(MinimapMark& mark);
  void ShowMonsterToolTip(const SpawnInfoData& spawnInfoData, Node& linked);
  void ShowMonsterToolTip(const BossMark& bossMark, Node& linked);
  void Transition(const Vector3& from);  // the map flies in from there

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
  Text prevField_, nextField_;  // of the story
  Ptr<const FieldData> fieldData_;
  Subscription entityList_;
};

}  // namespace Kelvo
