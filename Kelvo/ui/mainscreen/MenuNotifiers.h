#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// A badge with the sum of all badges below it, updated once a minute.
class MenuNotifierWidget : public NotifierWidget {
 public:
  Live<Node> childParent;  // defaults to its own node
  FIELDS(base<NotifierWidget>(this), childParent)

  const std::vector<Live<NotifierWidget>>& Childs();  // as found by the first call
  int Check() override;
  void onBegin() override;
  void onEnable() override;

 private:
  Routine refresh();
  std::vector<Live<NotifierWidget>> childs_;
  bool collected_ = false;
};

// A badge that shows whether a feature has tickets, or is open at this time.
class ContentNotifierWidget : public NotifierWidget {
 public:
  ContentType contentType{};
  FIELDS(base<NotifierWidget>(this), contentType)
  int Check() override;
  void onEnable() override { Invalidate(); }
};

// Combining has no notifications.
struct CombineNotifier : Notifier {
  int check() override { return 0; }
};

// The storage has no notifications.
struct WarehouseNotifier : Notifier {
  int check() override { return 0; }
};

}  // namespace Kelvo
