#pragma once
#include <algorithm>
#include <functional>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"
#include "Kelvo/ui/lists/PlainCell.h"

namespace Kelvo {

// A list of any length with no more cells than its screen holds. It stands on the content of a scroll view, beside the
// grid layout. Cells never move by themselves: the padding before them grows, and the content is as large as all
// entries would be.
//
// `show` says what it lists. When something in there has changed, Refresh(true) shows it.
class SmartGrid : public Component {
 public:
  struct IDataProvider : Object {
    virtual int count() = 0;
    virtual void Set(int idx, Node& cell) = 0;  // fills the cell with the entry
  };
  struct IEmptyChecker : Object {
    virtual bool isEmpty() = 0;
  };

  struct NullProvider : IDataProvider {
    static const Ref<NullProvider>& instance();
    int count() override { return 0; }
    void Set(int, Node&) override {}
  };

  // Hands each entry to the component U of its cell.
  template <class T, class U>
  struct DataProvider2 : IDataProvider {
    using InitFunc = std::function<void(const T&, U&)>;
    DataProvider2(List<T> datas, InitFunc initFunc) : datas(std::move(datas)), initFunc(std::move(initFunc)) {}
    int count() override { return datas.size(); }
    void Set(int idx, Node& cell) override {
      cell.setActive(datas.has(idx));
      if (datas.has(idx)) show(datas[idx], *cell.get<U>());
    }
    virtual void show(const T& data, U& cell) {
      if (initFunc) initFunc(data, cell);
    }
    List<T> datas;
    InitFunc initFunc;
  };
  // The cell shows the entry by its own Set first.
  template <class T, class U>
  struct DataProvider : DataProvider2<T, U> {
    using DataProvider2<T, U>::DataProvider2;
    void show(const T& data, U& cell) override {
      cell.Set(data);
      DataProvider2<T, U>::show(data, cell);
    }
  };

  struct DataProvider3 : IDataProvider {
    DataProvider3() = default;
    DataProvider3(std::function<int()> getCount, std::function<void(int, Node&)> setter)
        : getCount(std::move(getCount)), setter(std::move(setter)) {}
    int count() override { return getCount ? getCount() : 0; }
    void Set(int idx, Node& cell) override {
      if (setter) setter(idx, cell);
    }
    std::function<int()> getCount;
    std::function<void(int, Node&)> setter;
  };

  // Shows those entries that pass, in an order of its own.
  template <class T, class U>
  class FilteredDataProvider : public DataProvider2<T, U> {
   public:
    using Filter = std::function<bool(const T&)>;
    using Comparison = std::function<bool(const T&, const T&)>;  // whether the first one comes before the second
    using typename DataProvider2<T, U>::InitFunc;

    explicit FilteredDataProvider(InitFunc initFunc) : DataProvider2<T, U>(empty, std::move(initFunc)) {}
    FilteredDataProvider(List<T> datas, InitFunc initFunc) : FilteredDataProvider(std::move(initFunc)) {
      SetDatas(std::move(datas));
    }
    bool IsInvalidated = false;  // for the owner to clear

    const List<T>& filtered() const { return this->datas; }
    void SetFilter(Filter filter, Comparison comparison) {
      filter_ = std::move(filter);
      comparison_ = std::move(comparison);
      RefreshFiltered();
    }
    void SetDatas(List<T> datas) {
      all_ = std::move(datas);
      RefreshFiltered();
    }
    void RefreshFiltered() {
      List<T> passed = empty;
      for (auto& data : all_)
        if (!filter_ || filter_(data)) passed.add(data);
      if (comparison_) std::stable_sort(passed.begin(), passed.end(), comparison_);
      this->datas = std::move(passed);
      IsInvalidated = true;
    }

   private:
    List<T> all_ = empty;
    Filter filter_;
    Comparison comparison_;
  };

  Live<ScrollView> scroll;  // the parent's when there is none
  Live<Node> title;         // takes a whole line
  Live<Node> cell;          // the template of all cells; the first child when there is none
  Vector3 localScale = Vector3::one;
  Live<Node> nothing;  // seen while the list is empty
  bool keepInitialSize = true;
  bool reverse = false;
  bool fromBottom = false;
  bool controlScrollSize = false;  // the scroll view is as large as the content
  Vector2 scrollMaxSize;           // but no larger than this; 0 leaves it as it is
  FIELDS(scroll, title, named("template", cell), localScale, nothing, keepInitialSize, reverse, fromBottom,
         controlScrollSize, scrollMaxSize)
  static void plain(Node& node);
  // For plain forms: which text stands in an empty list, in place of "Nothing here". An empty category: none.
  void sayWhenEmpty(const Text& category, const Text& key);

  void Init();
  // Fills the component U of each cell that is seen, for as long as the owner lives:
  //   grid->show<ItemCell>(*this, items, [](BagWindow& self, auto& item, ItemCell& cell) { … });
  // The list is copied: show it again when it has others. A count in its place gives the entries their numbers, and is
  // asked again by each Refresh if it is a function:
  //   grid->show<ItemCell>(*this, &BagWindow::count, &BagWindow::fill);  // void fill(int idx, ItemCell& cell)
  // Cells that need nothing of a window go without an owner, and those that show an entry by their Set without `fill`.
  template <class U, class X, class Source, class F>
  void show(X& owner, Source source, F fill) {
    if constexpr (std::is_invocable_v<Source&, X&>)
      show<U>([self = Live<X>(owner), source] { return self ? std::invoke(source, *self) : 0; },
              whileAlive(owner, std::move(fill)));
    else
      show<U>(std::move(source), whileAlive(owner, std::move(fill)));
  }
  template <class U, class Source, class F>
  void show(Source source, F fill) {
    needCell<U>();
    if constexpr (std::is_integral_v<Source>)
      show<U>([source] { return source; }, std::move(fill));
    else if constexpr (std::is_invocable_v<Source&>)
      SetData3(std::move(source), [fill](int idx, Node& cell) {
        if (auto shown = cell.get<U>()) fill(idx, *shown);
      });
    else
      SetData2<typename Source::value_type, U>(std::move(source), std::move(fill));
  }
  template <class U, class Source>
  void show(Source entries) {
    show<U>(std::move(entries), [](auto& entry, U& cell) {
      if constexpr (requires { cell.Set(entry); })
        cell.Set(entry);
      else
        cell.Set(*entry);
    });
  }
  // The same by providers, of which `show` makes one. SetData has a cell show the entry by its own Set first.
  void SetData(Ref<IDataProvider> provider, bool refresh = true);
  template <class T, class U>
  void SetData2(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    needCell<U>();
    SetData(make<DataProvider2<T, U>>(std::move(datas), std::move(initFunc)), refresh);
  }
  template <class T, class U>
  void SetData(List<T> datas, std::function<void(const T&, U&)> initFunc, bool refresh = true) {
    needCell<U>();
    SetData(make<DataProvider<T, U>>(std::move(datas), std::move(initFunc)), refresh);
  }
  void SetData3(std::function<int()> getCount, std::function<void(int, Node&)> setter);
  void Clear();
  void setSeen(bool isSeen);  // with the view that it scrolls in
  void Refresh(bool force);
  void setPos(int idx);  // its line is the first one seen
  void setPos2(const Vector2& pos);
  Vector2 GetScrollPos() const;

  // Who fills cells by SetData3 or a provider of its own says so first; a plain grid has none before that.
  template <class U>
  void needCell() {
    if constexpr (std::derived_from<U, Component> && std::is_default_constructible_v<U>) needCell(componentClass<U>());
  }

  void SetEmptyChecker(Ref<IEmptyChecker> checker) { emptyChecker_ = std::move(checker); }
  void SetEmptyChecker(std::function<bool()> isEmpty);
  bool HasData() const { return bool(provider_); }
  int FindIndex(const Node& cell) const;  // -1 for what is none of its cells; in `reverse` the place, not the entry
  bool IsDataShowing(const std::function<bool(Node&)>& test) const;
  Live<Node> getFirst() const { return objs_.empty() ? nullptr : objs_.front(); }
  Live<Node> getFirstActivated() const;
  const std::vector<Live<Node>>& Objs() const { return objs_; }
  int objStartIdx() const { return objStartIdx_; }
  Vector2 getCellSize() const { return grid().cell(); }
  Vector2 getSize() const { return rect().size(); }
  void setInitSize(const Vector2& size) { initSize_ = size; }

  // Lines are rows in a vertical grid, and columns in others.
  bool scroll_vertical() const;
  bool grid_vertical() const;
  float getLength(const Vector2& size) const { return grid_vertical() ? size.y : size.x; }
  float getBreadth(const Vector2& size) const { return grid_vertical() ? size.x : size.y; }
  float getScrollLength(const Vector2& size) const { return scroll_vertical() ? size.y : size.x; }
  int calcCountPerLine() const;
  int calcLineCount() const;
  int calcViewLineCount() const;  // one more than fits, since two may be seen in part
  int calcViewObjCount() const { return calcViewLineCount() * calcCountPerLine(); }
  int calcStartViewLine() const;

  void onBegin() override;
  void onFrame() override;

 private:
  Rect& rect() const { return Rect::of(node()); }
  GridLayout& grid() const;
  int count() const { return provider_ ? provider_->count() : 0; }
  Vector2 viewSize() const { return scroll ? Rect::of(scroll->node()).size() : getSize(); }
  float step(Axis axis) const { return along(axis, grid().cell()) + along(axis, grid().spacing()); }
  Axis lineAxis() const { return grid_vertical() ? Axis::Vertical : Axis::Horizontal; }
  Axis scrollAxis() const { return scroll_vertical() ? Axis::Vertical : Axis::Horizontal; }
  bool hasTitle() const { return title && title->active(); }
  float hiddenLength() const;  // of the content, out of view
  void needCell(const ComponentClass& type);
  void resize();
  void reserveObj(int need);
  bool addPooled();
  void addObj(Node& made);
  void fill(int startLine);
  void showFrom(int startLine);
  void scrollTo(int idx);

  bool inited_ = false;
  Padding initPadding_;  // every computation uses this one, never the live padding
  Vector2 initPos_, initSize_;
  int lastStartLine_ = -1;
  Vector2 seenSize_;  // of the view, when cells were made for it
  Ref<IDataProvider> provider_;
  Ref<IEmptyChecker> emptyChecker_;
  std::vector<Live<Node>> objs_;
  int objStartIdx_ = 0;  // the entry in the first of them
  int topEntry_ = 0;     // that somebody scrolled to, and that comes back however often the device is turned
  PlainCell plainCell_;
};

// A cell that can be pressed: SmartGridItem::Set(cell, idx, *this, &ItemWindow::select).
class SmartGridItem : public Component {
 public:
  int idx = 0;
  Event<int> callback;

  template <class X, class F>
  static void Set(Node& cell, int idx, X& owner, F action) {
    auto& item = of(cell);
    item.idx = idx;
    item.callback.clear();
    item.callback.add(owner, action);
  }
  void onWake() override;

 private:
  static SmartGridItem& of(Node& cell);
};

}  // namespace Kelvo
