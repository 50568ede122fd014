#pragma once
#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// A slider with two handles that selects a range of a list's values. The range is given by two indices into the list,
// both inclusive.
class RangeSlider : public WidgetBase, public DragBeginHandler, public DragMoveHandler, public DragEndHandler {
 public:
  struct IDataProvider : Object {
    virtual int elemCount() const = 0;
    virtual void SetMarker(int idx, Node& marker) = 0;
  };
  template <class T>
  struct DataProvider : IDataProvider {
    using MarkerSetter = std::function<void(const T&, Node&)>;
    DataProvider(List<T> list, MarkerSetter setter) : list(std::move(list)), markerSetter(std::move(setter)) {}
    int elemCount() const override { return list.size(); }
    T GetValue(int idx) const { return list.has(idx) ? list[idx] : T(); }
    int GetIdx(const T& value) const { return list.indexOf(value); }
    void SetMarker(int idx, Node& marker) override {
      if (markerSetter) markerSetter(GetValue(idx), marker);
    }
    List<T> list;
    MarkerSetter markerSetter;
  };

  Live<Node> markerTemplate;
  Live<Rect> markerPivot;  // the track
  Live<Rect> slideRect;    // the bar between the handles
  FIELDS(markerTemplate, markerPivot, slideRect)
  void plain(Node& node);

  Event<int, int> onValueChanged;  // raised by drags and by Reset(), but not by SetRange()

  template <class T>
  void Init(List<T> list, typename DataProvider<T>::MarkerSetter setter = {}) {
    SetProvider(make<DataProvider<T>>(std::move(list), std::move(setter)));
  }
  template <class T>
  std::pair<T, T> GetRangeValue() const {
    auto* provider = providerOf<T>();
    return provider ? std::pair(provider->GetValue(startIdx_), provider->GetValue(endIdx_)) : std::pair<T, T>();
  }
  template <class T>
  void SetRangeValue(const T& start, const T& end) {
    if (auto* provider = providerOf<T>()) SetRange(provider->GetIdx(start), provider->GetIdx(end));
  }

  int startIdx() const { return startIdx_; }
  int endIdx() const { return endIdx_; }
  void SetRange(int start, int end) { DoSetRange(start, end, false); }
  void Reset();  // selects the whole list
  void CreateMarkers(int count);
  float CalcLocalPos(int idx) const;  // distance from the left end of the track
  int CalcIdx(float localPosX) const;

  void onFrame() override;
  void onDragBegin(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent&) override { draggingLeft_ = draggingRight_ = false; }

 private:
  template <class T>
  DataProvider<T>* providerOf() const {
    auto* provider = dynamic_cast<DataProvider<T>*>(provider_.get());
    if (!provider) logWrongType(typeName<T>());
    return provider;
  }
  static void logWrongType(std::string_view type);
  void SetProvider(Ref<IDataProvider> provider);
  int elemCount() const { return provider_ ? provider_->elemCount() : 0; }
  float step() const;  // distance between two values; 0 if there are fewer than two
  void DoSetRange(int start, int end, bool notify);
  bool find(const PointerEvent& event, int& idx) const;

  Ref<IDataProvider> provider_;
  std::vector<Live<Node>> markers_;
  float width_ = 0;  // width of the track when the markers were placed
  int startIdx_ = 0, endIdx_ = 0;
  bool draggingLeft_ = false, draggingRight_ = false;
};

}  // namespace Kelvo
