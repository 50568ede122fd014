#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildMarkChangeWidget;
class GuildMarkWidget;
class TabMenu;
class TabMenuGroup;

// Settings of a guild for its leaders: who may join, what it says, and its mark. The master also ends it here.
//
// Each redraw of the window shows it anew, with the tabs as they were saved. What was typed stays.
class GuildManageBasicWidget : public WidgetBase {
 public:
  Live<GuildMarkWidget> mark;
  Live<Button> Btn_ChangeMark, Btn_UploadMark;
  Live<TabMenu> JoinType_Open, JoinType_InviteOnly, JoinType_NeedAllow;
  Live<TabMenu> LimitLv_None, LimitLv_20, LimitLv_30, LimitLv_40, LimitLv_50;
  Live<TextInput> input_notice, input_chatnotice;
  Live<Button> Btn_Save, Btn_Destroy;
  Live<GuildMarkChangeWidget> changeMark;
  FIELDS(mark, Btn_ChangeMark, Btn_UploadMark, JoinType_Open, JoinType_InviteOnly, JoinType_NeedAllow, LimitLv_None,
         LimitLv_20, LimitLv_30, LimitLv_40, LimitLv_50, input_notice, input_chatnotice, Btn_Save, Btn_Destroy,
         changeMark)
  static void plain(Node& node);

  GuildSchema::JoinType getJoinType() const;
  int getLimitLevel() const;
  void forgetTyped();
  void OnSave();
  void OnDestroyGuild();
  void OnChangeMark();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // Tabs with the setting that each stands for.
  std::vector<std::pair<Live<TabMenu>, GuildSchema::JoinType>> joinTabs() const;
  std::vector<std::pair<Live<TabMenu>, int>> limitTabs() const;

  Ref<TabMenuGroup> joinTypes_, limitLvs_;
  Text notice_, chatNotice_;  // as the inputs got them
};

// Settings of a guild in short.
class GuildInfoChangeWidget : public WidgetBase {
 public:
  Live<TextInput> notice, chatNotice;
  Live<Dropdown> joinTypeDrop;
  Live<Button> Btn_Confirm;
  FIELDS(notice, chatNotice, joinTypeDrop, Btn_Confirm)
  static void plain(Node& node);

  void Set(uint64_t guildId);  // one that the store knows
  void OnConfirm();
  void Show(bool show) override;
  void onWake() override;

 private:
  uint64_t guildId_ = 0;
};

}  // namespace Kelvo
