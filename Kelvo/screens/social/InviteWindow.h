#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Lets the player choose whom he invites.
class InviteWindow : public WidgetWindow {
 public:
  struct Context {  // a component
    virtual ~Context() = default;
    virtual bool onlyGuild() const { return false; }
    virtual void onInvite(uint64_t teamId) = 0;
  };
  using WidgetWindow::Show;
  void Show(Live<Context> /*context*/) {}
};

}  // namespace Kelvo
