#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

namespace Kelvo {

// A monster to hunt, or an item to obtain, and how many of them one has.
class FieldGuideThumbnailWidget : public WidgetBase {
 public:
  // Its place among the targets of the entry comes last.
  using OnPress =
      std::function<void(FieldGuideThumbnailWidget&, const FieldGuideData&, const FieldGuideThumbnail&, int)>;

  Live<Image> icon;
  Live<Label> countText;
  Live<Node> completed, rewarded;
  Live<Button> onBtnClick;
  Live<Slider> progressBar;
  FIELDS(icon, countText, completed, rewarded, onBtnClick, progressBar)
  static void plain(Node& node);
  static constexpr float plainSide = 64;

  void Set(const FieldGuideData& entry, const FieldGuideThumbnail& target, OnPress onPress = {});
  void onWake() override;

 private:
  void OnClick();
  Ptr<const FieldGuideData> data_;
  Ptr<const FieldGuideThumbnail> thumbnail_;
  OnPress onClick_;
};

}  // namespace Kelvo
