#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine
namespace KelvoBattleLib {
class BattleSimulation;
class Monster;
struct FieldData;
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class AlertAutoMovePopUp;
class BattleWavePopup;
class BossTargetHud;
class Combatant;
class DieHelpPopUp;
class DiePopUp;
class EnterFieldPopUp;
class FieldBossRewardPopUp;
class HeroControlWidget;
class HeroController;
class InfoBar;
class MainMenuWindow;
class MainTargetHud;
class MainUI;
class Modal;
class ReadyStart;
class SkillUseHandler;
class WarpFieldPopUp;
class WorldProxy;
struct GetItemInfo;

// Something that waits for its turn to be shown over the game.
struct IPopupQueue : Object {
  virtual bool show(MainUI& ui) = 0;  // false while it can't start
  virtual void hide(MainUI& ui) = 0;
  virtual bool isCompleted(MainUI& ui) = 0;
};

// The frame around every field and dungeon. It outlives them.
class MainUI : public Component, public IReceiveFilter {
 public:
  static inline Live<MainUI> instance;

  Live<Canvas> mainCanvas;
  Live<Camera> uiCamera;
  Live<Node> hudTextRoot;
  Live<InfoBar> infoBar;
  Live<Modal> modal;
  int ChannelNumber = -1;  // of the field
  FIELDS(mainCanvas, uiCamera, hudTextRoot, infoBar, modal)

  Live<AlertAutoMovePopUp> alertAutoMove;
  struct PopUps {
    Live<DiePopUp> die, dungeonDie;
    Live<DieHelpPopUp> dieHelp;
    Live<ReadyStart> readyStart;
    Live<BattleWavePopup> battleWave;
    Live<EnterFieldPopUp> enterField;
    Live<WarpFieldPopUp> warpField;
    Live<FieldBossRewardPopUp> fieldBossReward;
    FIELDS(die, dungeonDie, dieHelp, readyStart, battleWave, enterField, warpField, fieldBossReward)
  } popups;

  // init once, then clear and reset with each stage that ends and begins.
  void init(Ptr<const FieldData> field);
  void clear();
  void reset(Ptr<const FieldData> field);
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  bool clearing() const { return clearing_; }

  // The battle that runs, and then the hero whenever he enters it.
  void setWorld(Ref<WorldProxy> worldProxy, Ref<BattleSimulation> simul);
  void setHero(Ref<Monster> hero);
  void setHUD(bool active);
  void onBattleEnd(bool isField, bool isFieldDungeon);
  void OnSocialGroupSet();
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }
  const Ref<SkillUseHandler>& skillUseHandler() const { return skillUseHandler_; }
  const Ref<HeroController>& heroController() const { return heroController_; }
  const Ref<Monster>& hero() const { return hero_; }
  Live<Combatant> heroCombatant() const;

  // Of the main menu; none without it.
  Live<HeroControlWidget> heroControlWidget() const;
  Live<MainTargetHud> mainTargetHud() const;
  Live<BossTargetHud> bossTargetHud() const;
  Live<Node> hudRoot() const;
  Live<Node> chatBaloonRoot() const;

  Live<MainMenuWindow> mainMenuWindow();  // loaded when it is missing
  Live<Node> dungeonUIPivot();
  // A new one of the class below that pivot.
  template <class T>
  Live<T> createDungeonUI() {
    auto made = createDungeonUI(typeName<T>());
    return made ? made->template get<T>() : nullptr;
  }
  bool isMainWndOpened() const;
  bool isIdle();
  void showUI();
  void hideUI();
  void showOtherChrInfoByName(const Text& name);

  void popUpGetItem(Ref<GetItemInfo> item);  // when its turn comes
  void OnTempInventoryActivated();           // the first thing that expires has come in
  Ref<IPopupQueue> enqueue(Ref<IPopupQueue> entry);
  void clearPopupQueue();

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Live<Node> createDungeonUI(std::string_view name);
  Ptr<const FieldData> fieldData_;
  bool clearing_ = false;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> skillUseHandler_;
  Ref<HeroController> heroController_;
  Ref<Monster> hero_;
};

}  // namespace Kelvo
