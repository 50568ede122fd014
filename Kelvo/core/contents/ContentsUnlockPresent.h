#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

class ContentsUnlockPresent;
class SmartGrid;

// A row for a newly unlocked feature. Clicking it opens the feature.
class UnlockPresentItem : public Component {
 public:
  Live<Button> btn_icon;
  Live<Image> icon;
  Live<Label> tmp_txt;
  FIELDS(btn_icon, icon, tmp_txt)
  void plain(Node& node);

  void Set(ContentType contentType);
  static void OnClickIcon(ContentType contentType);
  void onWake() override;

 private:
  ContentType contentType_{};
};

// A pop-up that shows newly unlocked features to the player, each of them once.
class ContentsUnlockPresent : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Node> trans_txt_1, trans_txt_2;  // texts to the left and right of the icons
  Live<Button> btn_close;
  FIELDS(grid, trans_txt_1, trans_txt_2, btn_close)
  void plain(Node& node);

  void Set(const List<ContentType>& contentTypes);  // pass the result of ContentsUnlockStore::getFirstUnlocks()
  void TextSpacingAdjustment();
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isSavePos_ = false;
  float savePosX_txt1_ = 0, savePosX_txt2_ = 0;
};

}  // namespace Kelvo
