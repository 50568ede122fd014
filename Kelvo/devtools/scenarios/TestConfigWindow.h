#pragma once
#include <any>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

class OptionSlider;
class TabMenu;

// Lets a tester choose the options of a scenario. It belongs to the console.
class TestConfigWindow : public Component {
 public:
  ENUM(ConfigType, Toggle, MultiSelect, SingleSelect, Slider);
  struct ConfigElem : Object {
    bool selected = false;  // for a toggle, whether it is on
    std::any val;
    Text caption;
  };
  struct ConfigVal : Object {
    ConfigType type{};
    Text name;                           // also used as the label
    List<Ref<ConfigElem>> list = empty;  // the values; for a slider, its minimum and maximum
    int sliderVal = 0;
  };

  // Options by name. Adding one that already exists has no effect, so the tester's previous choices are kept.
  struct Config : Object {
    List<Ref<ConfigVal>> configs = empty;

    void AddToggle(const Text& name, bool selected);
    void AddSlider(const Text& name, int min, int max, int defVal);  // defVal may be outside of the range
    template <class T>
    void AddMultiSelect(const Text& name, const List<T>& values) {  // all values are selected by default
      addValues(name, ConfigType::MultiSelect, values);
    }
    template <class T>
    void AddSingleSelect(const Text& name, const List<T>& values) {  // no value is selected by default
      addValues(name, ConfigType::SingleSelect, values);
    }

    Ref<ConfigVal> Get(const Text& name, ConfigType type) const;
    bool GetToggle(const Text& name) const;
    int GetSlider(const Text& name) const;
    template <class T>
    List<T> GetMultiSelecteds(const Text& name) const {
      return valuesOf<T>(name, ConfigType::MultiSelect);
    }
    template <class T>
    T GetSingleSelected(const Text& name) const {
      return valuesOf<T>(name, ConfigType::SingleSelect).get(0, T());
    }

   private:
    Ref<ConfigVal> add(const Text& name, ConfigType type);  // null if the name is taken
    template <class T>
    void addValues(const Text& name, ConfigType type, const List<T>& values) {
      auto option = add(name, type);
      if (!option) return;
      for (auto& value : values) {
        auto elem = option->list.add(make<ConfigElem>());
        elem->selected = type == ConfigType::MultiSelect;
        elem->val = T(value);
        elem->caption = format("{0}", value);
      }
    }
    template <class T>
    List<T> valuesOf(const Text& name, ConfigType type) const {
      List<T> values = empty;
      if (auto option = Get(name, type))
        for (auto& elem : option->list)
          if (elem->selected) values.add(std::any_cast<T>(elem->val));
      return values;
    }
  };

  Live<Node> widgetRoot;
  Live<Button> Btn_Confirm;
  Live<TabMenu> toggleTemplate;
  Live<OptionSlider> sliderTemplate;
  Live<Node> multiTemplate;  // row with a label for its name
  FIELDS(widgetRoot, Btn_Confirm, toggleTemplate, sliderTemplate, multiTemplate)
  void plain(Node& node);

  // Stores each choice in `config` immediately. The callback receives the same object when the tester confirms.
  void Show(Ref<Config> config, Callback<Ref<Config>> callback);
  const List<Live<Node>>& widgets() const { return widgets_; }  // in the order of the options

  void onWake() override;

 private:
  void OnConfirm();
  void ClearWidgets();
  Live<Node> CreateWidget(const Ref<ConfigVal>& option);
  Node& CreateToggle(Node& parent, const Text& caption, const Ref<ConfigElem>& elem);
  Node& CreateMultiSelect(const ConfigVal& option);
  Node& CreateSlider(const Ref<ConfigVal>& option);

  List<Live<Node>> widgets_ = empty;
  Ref<Config> config_;
  Callback<Ref<Config>> callback_;
};

}  // namespace Kelvo
