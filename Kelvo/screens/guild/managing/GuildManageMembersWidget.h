#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildManagerWindow;
class GuildMemberDonateHistoryWidget;
class GuildMemberItemWidget;
class SmartGrid;

// Base of the member lists, in the order selected by the player. The list is rebuilt whenever the window is redrawn.
class GuildManageListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Dropdown> sortMethod;
  FIELDS(grid, sortMethod)

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  using Member = Ref<GuildMemberInfo>;
  static void addList(Node& node, const char* name);
  virtual bool shows(const GuildMemberInfo& member) const = 0;
  virtual void fill(GuildMemberItemWidget& row) = 0;  // sets the callbacks of a row that already shows its member
  Live<GuildManagerWindow> window() const;
  Callback<> redraw();  // returns a callback that redraws the window, for use after a reply
  // Wraps a member function as a callback of a row.
  template <class X>
  static auto calls(X& page, void (X::*action)(const Member&)) {
    return [self = Live(page), action](const Member& member) {
      if (self) ((*self).*action)(member);
    };
  }

 private:
  List<Member> members_ = empty;
};

// The members of the guild. Leaders change their ranks or ban them here.
class GuildManageMembersWidget : public GuildManageListWidget {
 public:
  Live<GuildMemberDonateHistoryWidget> donateHistory;
  FIELDS(base<GuildManageListWidget>(this), donateHistory)
  void plain(Node& node);

 protected:
  bool shows(const GuildMemberInfo& member) const override {
    return member.memberType > GuildSchema::MemberType::Waiting;
  }
  void fill(GuildMemberItemWidget& row) override;

 private:
  void showChange(const Member& member);
  void showDonateHistory(const Member& member);
  void onBan(const Member& member);
};

// Applicants for the guild.
class GuildManageApplicantsWidget : public GuildManageListWidget {
 public:
  FIELDS(base<GuildManageListWidget>(this))
  void plain(Node& node);

 protected:
  bool shows(const GuildMemberInfo& member) const override {
    return member.memberType == GuildSchema::MemberType::Waiting;
  }
  void fill(GuildMemberItemWidget& row) override;
};

}  // namespace Kelvo
