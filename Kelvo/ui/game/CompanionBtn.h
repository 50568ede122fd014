#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ExpiredAlertWidget;
class ItemGradeWidget;

// A pet or vehicle with its marks. All parts of the template are optional.
//
//   button.Set(pet);
//   button.callback = [self = Live(*this)](const Ref<PetSchema>& pet) { if (self) self->pick(pet); };
template <class Schema>
class CompanionBtn : public Component {
 public:
  Live<Node> riding, selected, rebuyable, locked;
  Live<Image> icon;
  Live<Slider> fatigueGauge;
  Live<Label> tmp_fatigueLabel, tmp_level;  // tmp_level is always hidden
  Live<ItemGradeWidget> grade;
  Live<ExpiredAlertWidget> expiredAlert;

  Callback<const Ref<Schema>&> callback;  // called when the button is pressed

  const Ref<Schema>& info() const { return info_; }
  auto data() const { return info_ ? info_->data() : nullptr; }
  virtual void Set(const Ref<Schema>& owned);
  void SetSelected(bool on);

  void onWake() override;
  void onFrame() override { refresh(); }

 protected:
  virtual void refresh() = 0;  // updates what changes over time

 private:
  void OnClick();
  Ref<Schema> info_;
};

}  // namespace Kelvo
