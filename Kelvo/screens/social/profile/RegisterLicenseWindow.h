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

// Creates the player's profile, page by page. The selections are kept for the next time that the window opens.
class RegisterLicenseWindow : public WidgetWindow {
 public:
  class Step : public Component {
   public:
    Live<Button> Btn_Prev, Btn_Next, Btn_Confirm;
    FIELDS(Btn_Prev, Btn_Next, Btn_Confirm)

    virtual void onOpen() {}
    virtual bool checkNext() { return true; }  // shows a toast if something is missing
    virtual void AutoSelect() = 0;             // selects a default, for automated tests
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

  // Returns a preview of the profile.
  std::pair<Ref<AvatarGuildSchema>, Ref<LicenseInfo>> makeTempLicenseInfo(const TeamInfo& teamInfo) const;

 private:
  void turnTo(int page);
  Ref<RegisterLicense> chosen() const;

  List<Live<Step>> steps_ = empty;
  int curstep_ = -1;
};

}  // namespace Kelvo
