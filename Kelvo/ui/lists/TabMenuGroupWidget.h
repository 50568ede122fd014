#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

// A grid that spreads its cells evenly over the lines, instead of filling line after line.
class TabLines : public GridLayout {
 public:
  void place(Axis axis) override;
};

// A bar with a tab for each ITabData. Missing tabs are copied from the first one.
class TabMenuGroupWidget : public Component {
 public:
  struct ITabData : Object {
    virtual Text getText() const = 0;
    virtual void initNotifier(TabMenu& /*tab*/, Live<NotifierWidget> /*badge*/) {}  // sets what the badge counts
  };

  void plain(Node& node);

  // `callback` receives the data of each selected tab. `tabIdx` is selected at once; a negative value selects none.
  template <class T>
  void init(std::function<void(T&)> callback, int tabIdx, const List<Ref<T>>& datas) {
    callback_ = [callback = std::move(callback)](ITabData& data) {
      if (callback) callback(static_cast<T&>(data));
    };
    init(List<Ref<ITabData>>(datas.begin(), datas.end()), tabIdx);
  }

  const List<Ref<ITabData>>& GetDatas() const { return datas_; }
  const Ref<ITabData>& GetSelected() const { return selectedData_; }
  void SetSelected(const Ref<ITabData>& data);  // null deselects all tabs
  void setScrollPos(int idx);
  int calcViewLineCount(const ScrollView& scroll) const;

 private:
  void init(List<Ref<ITabData>> datas, int tabIdx);
  void OnTabClicked(TabMenu& tab);
  Live<ScrollView> scroll() const { return node().getAbove<ScrollView>(); }

  List<Ref<ITabData>> datas_ = empty;
  Ref<ITabData> selectedData_;
  std::function<void(ITabData&)> callback_;
  List<Live<TabMenu>> tabs_ = empty;
  Ref<TabMenuGroup> group_;
};

}  // namespace Kelvo
