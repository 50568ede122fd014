#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// A badge that sums up those below it, once a minute.
class MenuNotifierWidget : public NotifierWidget {
 public:
  Live<Node> childParent;  // its own node when there is none
  FIELDS(base<NotifierWidget>(this), childParent)

  const std::vector<Live<NotifierWidget>>& Childs();  // as they were at the first call
  int Check() override;
  void onBegin() override;
  void onEnable() override;

 private:
  Routine refresh();
  std::vector<Live<NotifierWidget>> childs_;
  bool collected_ = false;
};

// Tells that a content has tickets, or is open at this hour.
class ContentNotifierWidget : public NotifierWidget {
 public:
  ContentType contentType{};
  FIELDS(base<NotifierWidget>(this), contentType)
  int Check() override;
  void onEnable() override { Invalidate(); }
};

// Combining has nothing to tell.
struct CombineNotifier : Notifier {
  int check() override { return 0; }
};

// Nor has the storage.
struct WarehouseNotifier : Notifier {
  int check() override { return 0; }
};

}  // namespace Kelvo
