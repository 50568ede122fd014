#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemAbilityWidget;
class ItemIconWidget;
class ModelViewer;
class SfxHandle;

// Result of strengthening an item, as a film. A tap goes to its end, the next one closes it. Without a film the result
// is there at once.
class ItemStrengthenResultEff : public WidgetWindow {
 public:
  using EResult = StrengthenItem::EResult;

  Live<TimelinePlayer> pd;
  Live<Node> resultRoot, successEff, failEff, damagedEff;
  Live<ItemIconWidget> mat0, mat1, icon;  // the item as it was, the stone, the item as it is
  Live<ItemAbilityWidget> abilBefore, abilAfter;
  Live<ModelViewer> modelViewer;
  Live<Label> tmp_success, tmp_fail, tmp_damaged;
  FIELDS(base<WidgetWindow>(this), pd, resultRoot, successEff, failEff, damagedEff, mat0, mat1, icon, abilBefore,
         abilAfter, modelViewer, tmp_success, tmp_fail, tmp_damaged)
  static void plain(Node& node);

  // The routine ends with the film; until then the player can't try again.
  Handle Play(EResult success, int before, const Ref<ItemSchema>& after, ItemType stoneType);
  static Live<SfxHandle> playSound(EResult success);

  // For the film.
  void setActive(bool on);
  void OnDisolve();  // an item that breaks isn't seen from here on

  bool closeOthers() const override { return false; }
  bool Close() override;
  void onFrame() override;

 private:
  Routine doPlay(int before, Ref<ItemSchema> after, ItemType stoneType);
  bool runs() const;

  Live<SfxHandle> sfxResult_;
  Handle playing_;
  EResult success_{};
};

}  // namespace Kelvo
