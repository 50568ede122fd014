#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemAbilityWidget;
class ItemIconWidget;
class ModelViewer;
class SfxHandle;

// Result of strengthening an item, as an animation. A click skips to its end, the next one closes it. Without an
// animation, the result is shown at once.
class ItemStrengthenResultEff : public WidgetWindow {
 public:
  using EResult = StrengthenItem::EResult;

  Live<TimelinePlayer> pd;
  Live<Node> resultRoot, successEff, failEff, damagedEff;
  Live<ItemIconWidget> mat0, mat1, icon;  // the item before, the stone, the item after
  Live<ItemAbilityWidget> abilBefore, abilAfter;
  Live<ModelViewer> modelViewer;
  Live<Label> tmp_success, tmp_fail, tmp_damaged;
  FIELDS(base<WidgetWindow>(this), pd, resultRoot, successEff, failEff, damagedEff, mat0, mat1, icon, abilBefore,
         abilAfter, modelViewer, tmp_success, tmp_fail, tmp_damaged)
  void plain(Node& node);

  // The returned routine ends with the animation. Until then, the player can't try again.
  Handle Play(EResult success, int before, const Ref<ItemSchema>& after, ItemType stoneType);
  static Live<SfxHandle> playSound(EResult success);

  // Called by the animation.
  void setActive(bool on);
  void OnDisolve();  // hides the item if it has broken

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
