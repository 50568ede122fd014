#pragma once
#include "Kelvo/screens/guild/GuildWindow.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"

namespace Kelvo {

class GuildMarkWidget;
class PriceWidget;
class SmartGrid;

// Takes or selects a photo for the guild mark, and uploads it.
class GuildMarkUploadCustomWidget : public WidgetBase {
 public:
  Live<Button> Btn_Camera, Btn_SelectPicture;
  Live<Image> img;
  FIELDS(Btn_Camera, Btn_SelectPicture, img)
  void plain(Node& node);

  const Ref<Texture>& tex() const { return tex_; }  // the photo picked last
  using WidgetBase::Show;
  void Show(Callback<> onGuildMarkSelected);  // called after each picked photo
  // Receives the photo's id, or 0 after an error, which the player has been shown.
  void Upload(Callback<uint64_t> onUploadCompleted);
  void onWake() override;

 private:
  void pick(bool fromCamera);
  Ref<Texture> tex_;
  Bytes photoBuf_ = empty;
  Callback<> onGuildMarkSelected_;
};

// Changes the guild mark to a built-in one or to a photo.
class GuildMarkChangeWidget : public GuildWindow::GuildWidget {
 public:
  Live<GuildMarkUploadCustomWidget> uploadCustom;
  Live<Button> Btn_Confirm;
  Live<GuildMarkWidget> customMark;
  Live<PriceWidget> price;
  Live<SmartGrid> guildMarkGrid;
  FIELDS(uploadCustom, Btn_Confirm, customMark, price, guildMarkGrid)
  void plain(Node& node);
  static void showMarks(Live<SmartGrid> grid, uint64_t guildId, uint64_t selected, Callback<uint64_t> onPick);

  void Set(uint64_t guildId, uint64_t mark);
  bool HasChanged() const;
  const PriceInfo& cost() const;
  void OnConfirm();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onMarkClicked(uint64_t mark);
  void OnShowUploadCustom();
  void onCustomMarkSelected();
  void upload();
  void change(uint64_t mark);

  uint64_t guildId_ = 0;
  uint64_t initMark_ = 0, selectedMark_ = 0;  // CustomMarkIdx stands for the picked photo
  bool customMarkChanged_ = false;
  bool isRequesting_ = false;  // true from the upload on, so that a second press doesn't pay twice
};

}  // namespace Kelvo
