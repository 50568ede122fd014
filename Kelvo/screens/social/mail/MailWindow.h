#pragma once
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardData;
}

namespace Kelvo {

class SmartGrid;

// Mail in the list. What it brings opens over the row.
class MailItemWidget : public Component {
 public:
  Live<Node> senderSystem, senderGm;
  Live<Image> rewardIcon;
  Live<Node> rewardDetail;
  Live<GridLayout> rewardDetailGrid;
  Live<Label> tmp_labelTitle, tmp_labelMsg, tmp_labelRemainTime;
  Live<Node> objBtnTextAccept, objBtnTextOK;  // on the button of the detail
  Live<Button> Btn_Receive, Btn_Delete;
  Live<Node> newMark;
  Live<Node> rest;  // of a letter that is too long for its row: a press shows all of it
  FIELDS(senderSystem, senderGm, rewardIcon, rewardDetail, rewardDetailGrid, tmp_labelTitle, tmp_labelMsg,
         tmp_labelRemainTime, objBtnTextAccept, objBtnTextOK, Btn_Receive, Btn_Delete, newMark, rest)
  static void plain(Node& node);

  Callback<MailItemWidget&> onReceive, onDelete;
  const Ref<MailSchema>& mail() const { return mail_; }

  void Set(const Ref<MailSchema>& mail, uint32_t readTime);  // Unix seconds; later ones are new
  static bool hasReward(const MailSchema& mail);             // that this client knows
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
  Live<Node> hasMoreObj;  // there are older ones
  FIELDS(Btn_ReceiveAll, Btn_DeleteAll, grid, hasMoreObj)

  void Show(bool show) override;
  void DoInvalidate() override;
  void OnReceiveAll();
  void OnDeleteAll();
  void onWake() override;
  void onDisable() override;

 private:
  void refreshList();
  void OnNewMail();
  void OnListScrollChanged(const Vector2& place);

  MailStock::Mails mails_ = empty;
  uint32_t readMailTime_ = 0;  // of the newest one that was there when the list last closed
};

class MailWindow : public WidgetWindow {
 public:
  Live<MailListWidget> list;
  FIELDS(base<WidgetWindow>(this), list)
  static void plain(Node& node);
  void Show(bool show) override;
};

struct MailNotifier : Notifier {
  int check() override { return MailStock::mailCount(); }
};

// --- to write one

class MailWriteWindow : public WidgetWindow {
 public:
  Live<TextInput> title, msg;
  Live<Button> Btn_Send, Btn_Close;
  FIELDS(base<WidgetWindow>(this), title, msg, Btn_Send, Btn_Close)
  void onWake() override;

 protected:
  virtual void OnSend() = 0;
  bool isWritten() const;  // else the player is told what is missing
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

// Mail to all members of the guild.
class MailWriteGuildWindow : public MailWriteWindow {
 public:
  FIELDS(base<MailWriteWindow>(this))
  void OnSend() override;
};

}  // namespace Kelvo
