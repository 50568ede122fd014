#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct LicenseInfo;
struct RegisterLicense;
}  // namespace KelvoBattleLib

namespace Kelvo {

class RegisterLicense_Address;
class RegisterLicense_Age;
class RegisterLicense_Check;
class RegisterLicense_Gender;
class RegisterLicense_Nation;
class RegisterLicense_Photo;
class RegisterLicense_Prefs;

// Makes the player's profile, page by page. What he has chosen stays until he comes again.
class RegisterLicenseWindow : public WidgetWindow {
 public:
  class Step : public Component {
   public:
    Live<Button> Btn_Prev, Btn_Next, Btn_Confirm;
    FIELDS(Btn_Prev, Btn_Next, Btn_Confirm)

    virtual void onOpen() {}
    virtual bool checkNext() { return true; }  // else the player is told what is missing
    virtual void AutoSelect() = 0;             // chooses something, for who plays by himself
  };

  Live<RegisterLicense_Gender> gender;
  Live<RegisterLicense_Age> age;
  Live<RegisterLicense_Nation> nation;
  Live<RegisterLicense_Address> address;
  Live<RegisterLicense_Photo> photo;
  Live<RegisterLicense_Prefs> prefs;
  Live<RegisterLicense_Check> check;
  FIELDS(base<WidgetWindow>(this), gender, age, nation, address, photo, prefs, check)

  void Show(bool show) override;
  void DoInvalidate() override;

  void OnNext();
  void OnPrev() { turnTo(curstep_ - 1); }
  void OnCirfirm();
  Live<Step> GetCurrentStep() const { return steps_.get(curstep_); }

  // How the profile will look.
  std::pair<Ref<AvatarGuildSchema>, Ref<LicenseInfo>> makeTempLicenseInfo(const TeamInfo& teamInfo) const;

 private:
  void turnTo(int page);
  Ref<RegisterLicense> chosen() const;

  List<Live<Step>> steps_ = empty;
  int curstep_ = -1;
};

}  // namespace Kelvo
