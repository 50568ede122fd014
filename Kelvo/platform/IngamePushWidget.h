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

// A notice, as a row of the list or as a pop-up.
class IngamePushItem : public Component {
 public:
  Live<Node> panel;
  Live<Image> icon;
  Live<Label> desc;
  Live<Node> btn_close;
  FIELDS(panel, icon, desc, btn_close)
  void plain(Node& node);

  // Receives the id of the notice, and whether the player only wants to dismiss it.
  using OnTap = std::function<void(const Text& id, bool justClose)>;
  void Set(const IngamePushManager::PushData& data, OnTap onTap);
  IngamePushManager::PushType type() const { return type_; }

  void onWake() override;

 protected:
  virtual void answer(bool justClose);

 private:
  Text id_;
  IngamePushManager::PushType type_{};
  OnTap onTap_;
};

// Shows a new notice for two seconds.
class IngamePushPopUp : public IngamePushItem {
 public:
  FIELDS(base<IngamePushItem>(this))
  void plain(Node& node);

  static inline Live<IngamePushPopUp> instance;  // the one on the main screen
  void SetInstant(const IngamePushManager::PushData& data, OnTap onTap);

 private:
  void answer(bool justClose) override;
};

// The list of all notices. It also shows new ones as pop-ups, one after another.
class IngamePushWidget : public Component {
 public:
  Live<Node> pushListPanel;  // a press on it closes the list
  Live<Node> btn_removeAll;
  Live<SmartGrid> grid;
  Live<Rect> resizablePanel;  // resized to the height of the list
  Live<Node> eff;             // shown together with the list
  FIELDS(pushListPanel, btn_removeAll, grid, resizablePanel, eff)
  void plain(Node& node);

  void Show();  // does nothing if there are no notices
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
