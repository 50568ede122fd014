#pragma once
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardData;
}

namespace Kelvo {

class SmartGrid;

// A mail in the list. Its attachments open in front of the row.
class MailItemWidget : public Component {
 public:
  Live<Node> senderSystem, senderGm;
  Live<Image> rewardIcon;
  Live<Node> rewardDetail;
  Live<GridLayout> rewardDetailGrid;
  Live<Label> tmp_labelTitle, tmp_labelMsg, tmp_labelRemainTime;
  Live<Node> objBtnTextAccept, objBtnTextOK;  // captions of the button in the details
  Live<Button> Btn_Receive, Btn_Delete;
  Live<Node> newMark;
  Live<Node> rest;  // shown if the text is too long for the row; a press shows all of it
  FIELDS(senderSystem, senderGm, rewardIcon, rewardDetail, rewardDetailGrid, tmp_labelTitle, tmp_labelMsg,
         tmp_labelRemainTime, objBtnTextAccept, objBtnTextOK, Btn_Receive, Btn_Delete, newMark, rest)
  void plain(Node& node);

  Callback<MailItemWidget&> onReceive, onDelete;
  const Ref<MailSchema>& mail() const { return mail_; }

  void Set(const Ref<MailSchema>& mail, uint32_t readTime);  // mails after readTime (Unix seconds) are marked as new
  static bool hasReward(const MailSchema& mail);             // whether it has an attachment that this client supports
  void OnOpenRewardDetail();
  void OnReceive();
  void OnDelete();
  void onWake() override;
  void onLateFrame() override;
  void onDestroy() override { onReceive = onDelete = nullptr; }

 private:
  void closeDetail();
  Ref<MailSchema> mail_;
  Ref<RewardInfo> reward_;
};

class MailListWidget : public WidgetBase {
 public:
  Live<Button> Btn_ReceiveAll, Btn_DeleteAll;
  Live<SmartGrid> grid;
  Live<Node> hasMoreObj;  // shown if there are older mails
  FIELDS(Btn_ReceiveAll, Btn_DeleteAll, grid, hasMoreObj)

  void Show(bool show) override;
  void DoInvalidate() override;
  void OnReceiveAll();
  void OnDeleteAll();
  void onWake() override;
  void onDisable() override;

 private:
  void refreshList();
  void onMoved();
  void onDelete(const Ref<MailSchema>& mail);
  void OnNewMail();
  void OnListScrollChanged(const Vector2& place);

  MailStock::Mails mails_ = empty;
  uint32_t readMailTime_ = 0;  // time of the newest mail when the list was last closed
  double movedAt_ = -1;        // when another mail may have moved under the player's finger
};

class MailWindow : public WidgetWindow {
 public:
  Live<MailListWidget> list;
  Live<Button> Btn_Write, Btn_WriteToGuild;
  FIELDS(base<WidgetWindow>(this), list, Btn_Write, Btn_WriteToGuild)
  void plain(Node& node);
  void Show(bool show) override;
  void onWake() override;
};

struct MailNotifier : Notifier {
  int check() override { return MailStock::mailCount(); }
};

// --- writing mails

class MailWriteWindow : public WidgetWindow {
 public:
  Live<TextInput> title, msg;
  Live<Button> Btn_Send, Btn_Close;
  FIELDS(base<WidgetWindow>(this), title, msg, Btn_Send, Btn_Close)
  void onWake() override;

 protected:
  virtual void OnSend() = 0;
  bool isWritten() const;  // shows a toast if title or text is missing
  virtual void finish();
};

class MailWriteMsgWindow : public MailWriteWindow {
 public:
  Live<TextInput> receiver;
  FIELDS(base<MailWriteWindow>(this), receiver)
  void OnSend() override;

 private:
  void finish() override;
};

// A mail to all members of the guild.
class MailWriteGuildWindow : public MailWriteWindow {
 public:
  FIELDS(base<MailWriteWindow>(this))
  void OnSend() override;
};

}  // namespace Kelvo
