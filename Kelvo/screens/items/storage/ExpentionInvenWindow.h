#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PriceWidget;

// Sells additional places for items, a few at a time. After a purchase it offers the next ones.
class ExpentionWindow : public WidgetWindow {
 public:
  Live<Label> before, after, addCount;  // number of places now, after the purchase, and added by it
  Live<PriceWidget> price;
  Live<Button> Btn_Yes;
  FIELDS(base<WidgetWindow>(this), before, after, addCount, price, Btn_Yes)
  void plain(Node& node);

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
  static inline Live<ExpentionWindow> wnd_;  // the open window
};

class ExpentionInvenWindow : public ExpentionWindow {
 public:
  FIELDS(base<ExpentionWindow>(this))
  static void Offer() { ExpentionWindow::Offer(bag); }  // shows a toast if no more places are available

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
