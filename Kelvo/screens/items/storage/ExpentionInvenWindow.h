#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PriceWidget;

// Sells more places, a few at a time. Whoever has bought some is offered the next.
class ExpentionWindow : public WidgetWindow {
 public:
  Live<Label> before, after, addCount;  // the number of places now, then, and of those that come
  Live<PriceWidget> price;
  Live<Button> Btn_Yes;
  FIELDS(base<WidgetWindow>(this), before, after, addCount, price, Btn_Yes)
  static void plain(Node& node);

  void OnYes();
  void DoInvalidate() override;
  void onWake() override;

 protected:
  struct Room;
  static const Room bag, storage;
  static void Offer(const Room& room);
  virtual const Room& room() const = 0;

 private:
  void show();
  static inline Live<ExpentionWindow> wnd_;  // the open one
};

class ExpentionInvenWindow : public ExpentionWindow {
 public:
  FIELDS(base<ExpentionWindow>(this))
  static void Offer() { ExpentionWindow::Offer(bag); }  // or tells that there are no more

 protected:
  const Room& room() const override { return bag; }
};

class ExpentionWarehouseWindow : public ExpentionWindow {
 public:
  FIELDS(base<ExpentionWindow>(this))
  static void Offer() { ExpentionWindow::Offer(storage); }

 protected:
  const Room& room() const override { return storage; }
};

}  // namespace Kelvo
