#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildMarkChangeWidget;
class GuildMarkWidget;
class TabMenu;
class TabMenuGroup;

// Settings of a guild for its leaders: joining rules, notices and mark. The master can also disband the guild here.
//
// Each redraw of the window resets the tabs to the saved settings, but keeps typed text.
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
  void plain(Node& node);

  GuildSchema::JoinType getJoinType() const;
  int getLimitLevel() const;
  void resetInput();
  void OnSave();
  void OnDestroyGuild();
  void OnChangeMark();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // The tabs, each with the setting that it selects.
  std::vector<std::pair<Live<TabMenu>, GuildSchema::JoinType>> joinTabs() const;
  std::vector<std::pair<Live<TabMenu>, int>> limitTabs() const;

  Ref<TabMenuGroup> joinTypes_, limitLvs_;
  Text notice_, chatNotice_;  // the texts that the page itself last wrote into the inputs
};

// Short form of the guild settings.
class GuildInfoChangeWidget : public WidgetBase {
 public:
  Live<TextInput> notice, chatNotice;
  Live<Dropdown> joinTypeDrop;
  Live<Button> Btn_Confirm;
  FIELDS(notice, chatNotice, joinTypeDrop, Btn_Confirm)
  void plain(Node& node);

  void Set(uint64_t guildId);  // DataStore must have this guild
  void OnConfirm();
  void Show(bool show) override;
  void onWake() override;

 private:
  uint64_t guildId_ = 0;
};

}  // namespace Kelvo
