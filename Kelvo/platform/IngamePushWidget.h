#pragma once
#include <deque>

#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace engine {
class CanvasGroup;
}

namespace Kelvo {

class SmartGrid;

// Notice within the game: a row of the list, or what pops up.
class IngamePushItem : public Component {
 public:
  Live<Node> panel;
  Live<Image> icon;
  Live<Label> desc;
  Live<Node> btn_close;
  FIELDS(panel, icon, desc, btn_close)
  static void plain(Node& node);

  // The callback gets the notice's id, and whether the player only wants it to go.
  using OnTap = std::function<void(const Text& id, bool justClose)>;
  void Set(const IngamePushManager::PushData& data, OnTap onTap);

  void onWake() override;

 protected:
  virtual void answer(bool justClose);

 private:
  Text id_;
  OnTap onTap_;
};

// The newest notice, for two seconds.
class IngamePushPopUp : public IngamePushItem {
 public:
  FIELDS(base<IngamePushItem>(this))
  static void plain(Node& node);

  static inline Live<IngamePushPopUp> instance;  // that of the main screen
  void SetInstant(const IngamePushManager::PushData& data, OnTap onTap);

 private:
  void answer(bool justClose) override;
};

// The list of all notices, and the turns of those that pop up.
class IngamePushWidget : public Component {
 public:
  Live<Node> pushListPanel;  // a press on it closes it
  Live<Node> btn_removeAll;
  Live<SmartGrid> grid;
  Live<Rect> resizablePanel;  // as high as the list
  Live<Node> eff;             // seen with the list
  FIELDS(pushListPanel, btn_removeAll, grid, resizablePanel, eff)
  static void plain(Node& node);

  void Show();  // nothing when there is none
  void Hide();
  bool isOpen() const;
  static TexturePath getIcon(IngamePushManager::PushType type);

  void onWake() override;
  void onFrame() override;

 private:
  void onPushed(const IngamePushManager::PushData& data);
  void popUp(const IngamePushManager::PushData& data);
  void refresh();
  IngamePushItem::OnTap onTap();
  Routine removeAll();
  std::deque<IngamePushManager::PushData> queue_;
  Handle removing_;
};

// The badge of the button that opens the list.
struct IngamePushNotifier : Notifier {
  int check() override { return IngamePushManager::Instance ? IngamePushManager::Instance->Count() : 0; }
};

}  // namespace Kelvo
