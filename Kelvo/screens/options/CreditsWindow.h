#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;

// Name and job in the credits.
class CreditsListItem : public WidgetBase {
 public:
  struct CreditsData {
    Text job = "", name = "";  // both are empty in a blank row
  };
  Live<Label> job, nick;
  FIELDS(job, nick)
  void plain(Node& node);
  void Set(const CreditsData& data);
};

class CreditsWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<Button> closeButton;
  FIELDS(base<WidgetWindow>(this), grid, closeButton)
  void plain(Node& node);

  // Parses lines of the form "job,name" below a header. An empty line is a blank row.
  static List<CreditsListItem::CreditsData> GetDatas(std::string_view text);
  void DoInvalidate() override;
  void onWake() override;

 private:
  List<CreditsListItem::CreditsData> creditsDatas_ = empty;
};

}  // namespace Kelvo
