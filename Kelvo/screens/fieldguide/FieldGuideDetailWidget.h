#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

namespace Kelvo {

class FieldGuideThumbnailWidget;
class FieldGuideWindow;
class SmartGrid;

class FieldGuideRewardWidget : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_count;
  FIELDS(icon, tmp_count)
  void plain(Node& node);
  static constexpr float plainSide = 64;

  void Set(const FieldGuideReward& reward);
  void onWake() override;

 private:
  void OnTab();
  Ptr<const FieldGuideReward> reward_;
};

// The page of an entry. The player reports a completed entry here, and receives its reward.
class FieldGuideDetailWidget : public WidgetBase {
 public:
  Live<Label> tmp_title;
  Live<Rect> thumbnailGridRTrans;  // contains thumbnailGrid
  Live<SmartGrid> thumbnailGrid, rewardList;
  Live<Button> btnSubmitCompleted;
  Live<Image> dummyImg;  // hidden button of a cheat for managers
  FIELDS(tmp_title, thumbnailGridRTrans, thumbnailGrid, rewardList, btnSubmitCompleted, dummyImg)
  void plain(Node& node);

  // Returns false and does nothing if there is no entry.
  bool Set(Ptr<const FieldGuideData> entry, FieldGuideWindow& window);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnSelectedThumbnail(FieldGuideThumbnailWidget& widget, const FieldGuideData& entry,
                           const FieldGuideThumbnail& target);
  void OnSubmitCompleted();
  void onTestLineClicked();
  void redrawWindow();

  Ptr<const FieldGuideData> data_;
  Live<FieldGuideWindow> pwindow_;
  TestClick click_{3, 1};
};

}  // namespace Kelvo
