#pragma once
#include "engine/ui/Image.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// The badge of a grade. Cash shop grades have none.
class ItemGradeWidget : public WidgetBase {
 public:
  Live<Image> img;
  Live<Node> selected;  // shown by code that lets players select a grade
  bool setNativeSize = true;
  FIELDS(img, selected, setNativeSize)
  void plain(Node& node);

  GradeType grade() const { return grade_; }
  void Set(GradeType grade);
  void ClearGrade() { grade_ = GradeType::None; }  // keeps the image until the next Set()
  void SetCallback(Callback<GradeType> action);    // makes it a button
  void OnClick() { callback_(grade_); }

 private:
  GradeType grade_{};
  Callback<GradeType> callback_;
  bool isButton_ = false;
};

}  // namespace Kelvo
