#pragma once
#include "Kelvo/screens/guild/GuildWindow.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"

namespace Kelvo {

class GuildMarkWidget;
class PriceWidget;
class SmartGrid;

// Takes a photo for the mark of a guild or chooses one, and sends it.
class GuildMarkUploadCustomWidget : public WidgetBase {
 public:
  Live<Button> Btn_Camera, Btn_SelectPicture;
  Live<Image> img;
  FIELDS(Btn_Camera, Btn_SelectPicture, img)
  static void plain(Node& node);

  const Ref<Texture>& tex() const { return tex_; }  // the last one that was picked
  using WidgetBase::Show;
  void Show(Callback<> onGuildMarkSelected);          // called for each one
  void Upload(Callback<uint64_t> onUploadCompleted);  // with the id of the photo; 0 when the player was told why not
  void onWake() override;

 private:
  void pick(bool fromCamera);
  Ref<Texture> tex_;
  Bytes photoBuf_ = empty;
  Callback<> onGuildMarkSelected_;
};

// Choice of another mark for the guild: one of the built-in ones, or a photo.
class GuildMarkChangeWidget : public GuildWindow::GuildWidget {
 public:
  Live<GuildMarkUploadCustomWidget> uploadCustom;
  Live<Button> Btn_Confirm;
  Live<GuildMarkWidget> customMark;
  Live<PriceWidget> price;
  Live<SmartGrid> guildMarkGrid;
  FIELDS(uploadCustom, Btn_Confirm, customMark, price, guildMarkGrid)
  static void plain(Node& node);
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
  uint64_t initMark_ = 0, selectedMark_ = 0;  // CustomMarkIdx for the picked photo
  bool customMarkChanged_ = false;
  bool isAsking_ = false;  // from the upload on, or a second press would pay twice
};

}  // namespace Kelvo
