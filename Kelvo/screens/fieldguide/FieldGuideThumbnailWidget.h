#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

namespace Kelvo {

// A monster to hunt or an item to obtain, with the player's progress.
class FieldGuideThumbnailWidget : public WidgetBase {
 public:
  // The last argument is the index among the targets of the entry.
  using OnPress =
      std::function<void(FieldGuideThumbnailWidget&, const FieldGuideData&, const FieldGuideThumbnail&, int)>;

  Live<Image> icon;
  Live<Label> countText;
  Live<Node> completed, rewarded;
  Live<Button> onBtnClick;
  Live<Slider> progressBar;
  FIELDS(icon, countText, completed, rewarded, onBtnClick, progressBar)
  void plain(Node& node);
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
