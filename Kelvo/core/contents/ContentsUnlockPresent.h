#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

class ContentsUnlockPresent;
class SmartGrid;

// A feature that has just opened; a press leads there.
class UnlockPresentItem : public Component {
 public:
  Live<Button> btn_icon;
  Live<Image> icon;
  Live<Label> tmp_txt;
  FIELDS(btn_icon, icon, tmp_txt)
  static void plain(Node& node);

  void Set(ContentType contentType);
  static void OnClickIcon(ContentType contentType);
  void onWake() override;

 private:
  ContentType contentType_{};
};

// Shows the player what has opened, each thing once.
class ContentsUnlockPresent : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Node> trans_txt_1, trans_txt_2;  // on both sides of the icons
  Live<Button> btn_close;
  FIELDS(grid, trans_txt_1, trans_txt_2, btn_close)
  static void plain(Node& node);

  void Set(const List<ContentType>& contentTypes);  // what ContentsUnlockStore calls new
  void TextSpacingAdjustment();
  void onWake() override;

 private:
  bool isSavePos_ = false;
  float savePosX_txt1_ = 0, savePosX_txt2_ = 0;
};

}  // namespace Kelvo
