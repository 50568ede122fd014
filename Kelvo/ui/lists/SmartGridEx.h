#pragma once
#include <unordered_map>

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"
#include "Kelvo/ui/lists/PlainCell.h"

namespace Kelvo {

// A vertical list of entries with different heights, such as a chat, that creates only as many cells as the view needs.
// It belongs on the content node of a scroll view, together with a vertical LineLayout. Pulling the list beyond its
// upper end requests older entries; until they are set, the list neither scrolls nor refreshes.
class SmartGridEx : public Component {
 public:
  // Implemented by a component of the cell template to measure entries.
  struct ILayoutItem : LayoutElement {
    virtual Vector2 getLayoutSize(Object& entry) = 0;  // size of a cell that shows the entry
  };
  struct IDataGetter : Object {
    virtual int count() = 0;
    virtual Ref<Object> Get(int idx) = 0;
    virtual void Set(int idx, Node& cell) = 0;
  };
  template <class T, class U>
  struct DataProvider : IDataGetter {
    using InitFunc = std::function<void(T&, U&)>;
    DataProvider(List<Ref<T>> datas, InitFunc initFunc) : datas(std::move(datas)), initFunc(std::move(initFunc)) {}
    int count() override { return datas.size(); }
    Ref<Object> Get(int idx) override { return datas.has(idx) ? Ref<Object>(datas[idx]) : nullptr; }
    void Set(int idx, Node& cell) override {
      cell.setActive(datas.has(idx));
      if (initFunc && datas.has(idx)) initFunc(*datas[idx], *cell.get<U>());
    }
    List<Ref<T>> datas;
    InitFunc initFunc;
  };

  Live<Node> cell;  // template of all cells; defaults to the first child
  Vector3 localScale = Vector3::one;
  Live<Node> nothing;  // shown while the list is empty
  bool keepInitialSize = true;
  bool reverse = false;     // inserts new cells at the front of Objs()
  bool fromBottom = false;  // aligns the entries to the bottom if they don't fill the view
  FIELDS(named("template", cell), localScale, nothing, keepInitialSize, reverse, fromBottom)
  void plain(Node& node);

  void Init();
  // Shows each entry in a cell with the component U, by U::Set(): grid->show<ChatLogWidget>(logs).
  // Pulling the list requests older entries while `remainCount` is above 0: `moreDataCallback` receives the number of
  // entries already loaded.
  template <class U, class T>
  void show(List<Ref<T>> entries, std::function<void(int)> moreDataCallback = {}, int remainCount = 0) {
    SetData<T, U>(
        std::move(entries), [](T& entry, U& cell) { cell.Set(&entry); }, std::move(moreDataCallback), remainCount);
  }
  void SetData(Ref<IDataGetter> provider, bool refresh);
  template <class T, class U>
  void SetData(List<Ref<T>> datas, typename DataProvider<T, U>::InitFunc initFunc,
               std::function<void(int)> moreDataCallback = {}, int remainCount = 0) {
    needCell(componentClass<U>());
    bind(make<DataProvider<T, U>>(std::move(datas), std::move(initFunc)), std::move(moreDataCallback), remainCount);
  }
  void setVisible(bool isSeen);  // shows or hides the list together with its scroll view
  void Refresh(bool force);
  void setPos(int idx);  // 0 scrolls to the bottom, where the newest entry is

  int FindIndex(const Node& cell) const;  // -1 if it isn't one of the cells
  bool HasData() const { return bool(provider_); }
  const std::vector<Live<Node>>& Objs() const { return objs_; }
  Live<Node> getFirst() const { return objs_.empty() ? nullptr : objs_.front(); }
  void setInitSize(const Vector2& size) { initSize_ = size; }
  bool isLoadingMoreData() const { return isLoadingMoreData_; }

  float getLength(int dataIdx);  // total height of the entries up to this one, without spacing
  float getDataLength() { return getLength(calcLineCount() - 1); }
  int calcLineCount() const { return provider_ ? provider_->count() : 0; }
  int calcViewLineCount();
  int calcStartViewLine();

  void onBegin() override;
  void onFrame() override;

 private:
  Rect& rect() const { return Rect::of(node()); }
  LineLayout& layoutGroup() const;
  Live<ILayoutItem> tempLayout() const { return cell ? cell->get<ILayoutItem>() : nullptr; }
  float viewHeight() const { return (scroll_ ? Rect::of(scroll_->node()) : rect()).size().y; }
  float spacing() const { return layoutGroup().spacing(); }
  float top(int idx) { return getLength(idx - 1) + spacing() * float(idx); }  // position of the entry's upper edge
  void needCell(const ComponentClass& type);
  void bind(Ref<IDataGetter> provider, std::function<void(int)> moreDataCallback, int remainCount);
  bool isMeasured() const;
  void measure();
  void resize();
  void reserveObj(int need);

  bool inited_ = false;
  Live<ScrollView> scroll_;
  Padding initPadding_;
  Vector2 initPos_, initSize_;
  int lastStartLine_ = -1;
  Vector2 seenSize_;  // size of the view at the last refresh
  Ref<IDataGetter> provider_;
  std::vector<Live<Node>> objs_;
  int objStartIdx_ = 0;
  PlainCell plainCell_;

  // Heights are stored by entry, not by index, since lists gain new entries and lose the oldest while they are shown.
  struct Height {
    Ref<Object> entry;
    float height;
  };
  std::unordered_map<const Object*, Height> heights_;
  std::vector<float> lengths_;  // total height up to each entry
  Ref<Object> first_, last_;    // first and last entry when lengths_ was computed
  float width_ = 0;             // width of the cells at that time

  int remainCount_ = 0;
  float onLoadPosition_ = 0;
  bool isLoadingMoreData_ = false;
  std::function<void(int)> onLoadMoreDataCallback_;
};

}  // namespace Kelvo
