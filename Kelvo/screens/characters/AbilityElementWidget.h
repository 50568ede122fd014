#pragma once
#include "engine/assets/Asset.h"
#include "engine/view/Colour.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {
struct Amount;
}

namespace Kelvo {

// For plain templates. The arrow points down; scale its height by -1 to flip it.
Image& addPlainArrow(Node& parent, std::string name, const Vector2& pos, float size);

// An ability with its value or its change.
class AbilityElementWidget : public Component {
 public:
  static constexpr Colour upColor{0.2f, 0.8f, 1, 1}, downColor{1, 0.2f, 0.4f, 1};
  static constexpr auto upArrow = "Images/com/allow_up.png", downArrow = "Images/com/allow_down.png";

  MonsterAbilityType abilType{};
  Live<Image> icon, arrowImg;  // the arrow's sprite points down
  Live<Label> tmp_type, tmp_val, tmp_before;
  FIELDS(abilType, icon, arrowImg, tmp_type, tmp_val, tmp_before)
  void plain(Node& node);

  void Set(const MonsterAbilityContext& context);  // shows `abilType` and keeps the template's icon
  void Set(MonsterAbilityType type, float value);
  void Set(MonsterAbilityType type, const Amount& amount);
  void Set(MonsterAbilityType type, float before, float after);

 private:
  void show(MonsterAbilityType type, bool hasChanged = false);
};

// Shows the abilities of a unit that the template lists in `elems`.
class AbilityInfoWidget : public WidgetBase {
 public:
  List<Live<AbilityElementWidget>> elems;
  FIELDS(elems)
  void Set(const Ref<MonsterInfo>& info);
  void DoInvalidate() override;

 private:
  std::shared_ptr<const MonsterAbilityContext> context_;
};

// Ability icons of a template.
struct AbilitySpriteDictionary {
  struct Entry {
    MonsterAbilityType type{};
    Asset<Sprite> sprite;
    FIELDS(type, sprite)
  };
  List<Entry> sprites;
  FIELDS(sprites)
};

}  // namespace Kelvo
