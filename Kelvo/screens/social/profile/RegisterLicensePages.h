#pragma once
#include "Kelvo/screens/social/profile/RegisterLicenseWindow.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/tables/content/Nationality.h"

namespace KelvoBattleLib {
struct LicenseAttrData;
}

// The pages for creating a profile. `selected` returns the player's choice on a page.
namespace Kelvo {

class LicenseWidget;
class SmartGrid;

class RegisterLicense_Gender : public RegisterLicenseWindow::Step {
 public:
  Live<TabMenu> male, female, etc;
  FIELDS(base<RegisterLicenseWindow::Step>(this), male, female, etc)
  void plain(Node& node);

  int8_t selected() const;  // 0 for male, 1 for female, 2 for others, -1 if nothing is selected
  bool checkNext() override { return selected() >= 0; }
  void AutoSelect() override;
  void onWake() override;

 private:
  Ref<TabMenuGroup> tabs_;
};

class RegisterLicense_Age : public RegisterLicenseWindow::Step {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<RegisterLicenseWindow::Step>(this), grid)
  void plain(Node& node);

  static const List<int> ageRange;                // last year of each range; another range without an end follows
  static Text buildString(int ageIdx);            // "11~15" for 2; "-" below 1
  uint8_t selected() const { return selected_; }  // 1 for the first range; 0 if nothing is selected
  bool checkNext() override;
  void AutoSelect() override { select(1); }
  void onWake() override { fill(); }

 private:
  void fill();
  void select(int key);
  uint8_t selected_ = 0;
};

class RegisterLicense_Nation : public RegisterLicenseWindow::Step {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<RegisterLicenseWindow::Step>(this), grid)
  void plain(Node& node);

  Nationality selected() const { return selected_; }
  void onOpen() override;
  bool checkNext() override;
  void AutoSelect() override;

 private:
  void fill();
  void select(Nationality nation);
  List<Nationality> nations_ = empty;
  Nationality selected_{};
};

// Selects a region of the selected nation.
class RegisterLicense_Address : public RegisterLicenseWindow::Step {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<RegisterLicenseWindow::Step>(this), grid)
  void plain(Node& node);

  const Text& selected() const { return selected_; }  // key of the region, or absent; kept if the nation changes
  void onOpen() override;
  bool checkNext() override;
  void AutoSelect() override;

 private:
  void fill();
  void select(const Text& key);
  List<std::pair<Text, Text>> addresses_ = empty;
  Text selected_;
};
class RegisterLicense_AddressItem : public TabMenu {
 public:
  List<Live<PlainLabel>> texts = empty;
  FIELDS(base<TabMenu>(this), texts)
  void plain(Node& node);
  void Set(const std::pair<Text, Text>& address);
};

// The player's interests, five at most. Selecting another one removes the first.
class RegisterLicense_Prefs : public RegisterLicenseWindow::Step {
 public:
  static constexpr int maxPrefs = 5;
  Live<SmartGrid> grid;
  FIELDS(base<RegisterLicenseWindow::Step>(this), grid)
  void plain(Node& node);

  const List<int>& selected() const { return selected_; }  // ids of the rows, in the order of selection
  void onOpen() override { fill(); }
  void AutoSelect() override;

 private:
  void fill();
  void choose(int id);
  List<int> selected_ = empty;
};
// An interest in the list. A tap also shows its name.
class RegisterLicense_PrefsItem : public TabMenu {
 public:
  Live<Image> icon;
  Live<Label> tmp_name;
  FIELDS(base<TabMenu>(this), icon, tmp_name)
  void plain(Node& node);

  void Set(const LicenseAttrData& data);
  void OnClick() override;
  void onDisable() override;

 private:
  void showName(bool isShown);
  Ptr<const LicenseAttrData> data_;
};

// The profile card as others will see it.
class RegisterLicense_Check : public RegisterLicenseWindow::Step {
 public:
  Live<LicenseWidget> license;
  FIELDS(base<RegisterLicenseWindow::Step>(this), license)
  void plain(Node& node);

  void onOpen() override;
  void AutoSelect() override {}
};

// Builds the plain template of a page, with a question at the top and the buttons at the bottom. Returns the node
// between them.
Node& plainPage(Node& node, const char* question);

}  // namespace Kelvo
