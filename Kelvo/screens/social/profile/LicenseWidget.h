#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
struct LicenseInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class AvatarWidget;
class PriceWidget;
class RegisterLicense_Photo;
class SmartGrid;
class TabMenu;

// The profile card of a player, for others who may be interested in him. The player's own card has buttons to create
// the profile and to change the photo.
class LicenseWidget : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<Label> tmp_uniqueId, tmp_age, tmp_area, tmp_charm, tmp_matching;
  Live<RegisterLicense_Photo> registPhoto;  // covers the card while the photo is being changed
  Live<Node> notregistered, registered;
  Live<Button> btn_CreateLicense;
  Live<Node> btn_ChangePhoto;
  Live<PriceWidget> changePhotoPrice;
  Live<SmartGrid> prefGrid;
  Live<TabMenu> prefTab;  // opens and closes the list of interests
  Live<Button> btnItems;  // closes the list of interests
  FIELDS(avatar, tmp_uniqueId, tmp_age, tmp_area, tmp_charm, tmp_matching, registPhoto, notregistered, registered,
         btn_CreateLicense, btn_ChangePhoto, changePhotoPrice, prefGrid, prefTab, btnItems)
  void plain(Node& node);
  static LicenseWidget& addPlainReadOnly(Node& column, const char* name);  // without the buttons

  // If `license` is null, shows that there is no profile.
  void Set(const Ref<AvatarGuildSchema>& avatarInfo, const Ref<LicenseInfo>& license);
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void showPrefs();
  void showOwn();
  void OnCreateLicense();
  void openChangePhoto();
  void openChangePhotoSub();
  void hidePhotoPanel();
  void changePhoto(uint64_t photoUid);

  Ref<AvatarGuildSchema> avatarInfo_;
  Ref<LicenseInfo> license_;
};

// The profile card of another player.
class OtherChrInfoLicensePanel : public WidgetBase {
 public:
  Live<LicenseWidget> license;
  FIELDS(license)
  void plain(Node& node);

  void Set(const Ref<DetailTeamInfo>& info);
};

}  // namespace Kelvo
