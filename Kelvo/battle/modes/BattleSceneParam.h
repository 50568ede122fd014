#pragma once
#include <functional>
#include <map>

#include "Kelvo/battle/control/HeroBehaviour.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
class BattleWorld;
struct AreaData;
struct AreaEndedNotify;
struct AreaPreparedNotify;
struct AreaStartedNotify;
struct QuestTask;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleController;
class BattleStage;
class Combatant;
class DiePopUp;
class DungeonUI;
class WorldProxy;

// Base of all battle modes: the rules of a mode on the client. A child node of the stage.
//
// The server controls the areas of a dungeon. It prepares an area, waits until the client is ready, then starts and
// ends it. Each step runs as a routine on the client, so one area may still be ending while the next is being prepared.
class BattleSceneParam : public Component {
 public:
  int maxUser = 0;
  Live<Node> victory;  // position of the hero after the battle
  Text postDungeonDlg;
  FIELDS(maxUser, victory, postDungeonDlg)

  Ref<BattleParam> battleParam() const;
  Ref<WorldProxy> worldProxy() const;  // null during init()
  Live<BattleStage> stage() const;
  int curArea() const;
  const Ref<BattleSimulation>& simul() const { return simul_; }
  Live<BattleController> battleController() const { return battleController_; }

  // Called by BattleController, in this order.
  void init(Ref<BattleSimulation> simul, BattleController& battleController);
  void start();
  void onMsg(const Ref<NetMsgResult>& message);
  void end(int winTeamFlag);

  // --- overridden by modes

  virtual BattleType battleType() const = 0;
  virtual int myTeamFlag() const { return 0; }
  virtual Routine initTest(Text fieldId);
  bool wasRefused() const { return wasRefused_; }  // whether the server refused to start the battle for initTest()
  virtual void doInit() {}
  virtual void doStart() { SetWave(0); }
  virtual void doEnd(int /*winTeamFlag*/) {}
  virtual void onMonsterDie(Monster& /*monster*/) {}
  virtual void onMonsterRevive(Monster& monster);
  virtual void save(FieldData& data) const;
  virtual Live<DungeonUI> getUI() const { return ui_; }
  virtual Routine doPrepareArea(int area, Ref<AreaPreparedNotify> notify);
  virtual Routine doStartArea(int area, Ref<AreaStartedNotify> notify);
  virtual Routine doEndArea(int area, Ref<AreaEndedNotify> notify, bool fromServer);
  virtual int getTotalWaveNum(int area) const;
  virtual int getCurWaveNum(int area) const;
  virtual void SetWave(int area);
  virtual void onQuestActionStart(Monster& hero, SkillUseHandler& useHandler);
  virtual void onQuestActionStop(Monster& hero, SkillUseHandler& useHandler, bool isIdle);
  virtual HeroBehaviour::Status onQuestActionUpdate(Monster& hero, SkillUseHandler& useHandler, bool isIdle);
  virtual void onHeroEntered(Entity& entity);
  virtual void onEntityAdded(Entity& entity);
  virtual void onEntityRemoved(Entity& entity);
  virtual List<Ref<ItemSchema>> GetOverrideItems(bool myChr, Monster& monster) const;

  // --- helpers for modes

  // Returns the parameters of this battle, or of the battle being watched. Null if there are none; throws if they have
  // another type.
  template <class T>
  Ref<T> getParam() const {
    if (auto own = battleParam().template as<T>()) return own;
    auto param = paramOfBattle();
    auto found = param.template as<T>();
    if (param && !found) throw Error(format("The parameters of the battle aren't a {0}", typeName<T>()));
    return found;
  }
  template <class T>
  bool isValid() const {
    return battleParam().template as<T>() || paramOfBattle().template as<T>();
  }
  template <class T>
  Ptr<const T> getData() const {
    auto data = fieldData();
    auto* found = dynamic_cast<const T*>(data.get());
    if (data && !found) throw Error(format("The field data isn't a {0}", typeName<T>()));
    return found;
  }

  // Creates the UI of the mode: doInit() { m_ui = makeUI<ArenaUI>(); }
  template <class T>
  Live<T> makeUI() {
    auto made = createUI(typeName<T>());
    auto ui = made ? made->template get<T>() : nullptr;
    if (ui) beginUI(*ui);
    return ui;
  }

  // Adds a callback for a type of message, in addition to the controller's. A second callback for the same type
  // replaces the first.
  template <class T, class X>
  void addMsgHandler(X& self, void (X::*method)(T&)) {
    msgHandlers_[T::Code] = [&self, method](NetMsgResult& message) { (self.*method)(static_cast<T&>(message)); };
  }
  Handle C(Routine routine) { return RoutineHost::start(std::move(routine)); }

  // Pauses the simulation, plays the scene after the battle, and then runs the callback.
  void setResult(Combatant& hero, bool win, Callback<> callback);
  void setCombatantPosition(Combatant& combatant, Live<Node> place, bool setMainCameraTarget);
  // Opens the window T once no other window covers the main screen.
  template <class T>
  static void openResultWindow(Callback<T&> callback) {
    openResultWindow<T>(0.5f, std::move(callback));
  }
  template <class T>
  static void openResultWindow(float delay, Callback<T&> callback) {
    Callback<T&> opened = [callback](T& window) {
      MessageWindow::CloseWnd();  // it may ask whether to leave, and would cover the window
      if (callback) callback(window);
    };
    WindowManager::delayedOpen<T>(delay, true, {}, opened, mayShowResult);
  }

  // Ends a battle. takeReward() applies the reward, or refreshes the mail if the reward was sent by mail. showResult()
  // dismounts the hero, plays the scene after the battle, and opens the window T, which `fill` receives.
  //   takeReward(message.reward, message.rewardMailSent);
  //   showResult<DungeonResult>(win, [=](DungeonResult& window) { window.Set(win, mailed, reward, openMenu); });
  static void takeReward(const Ref<RewardInfo>& reward, bool rewardMailSent);
  template <class T>
  void showResult(bool win, Callback<T&> fill) {
    endBattle(win, [fill] { openResultWindow<T>(fill); });
  }
  void endBattle(bool win, Callback<> callback);  // like showResult(), but without a window
  Live<Combatant> dismountHero();                 // also hides the damage texts; returns null if there is no hero

  // Handles the death of the hero, in the same way for all modes. Stops the active quest, resets the joystick, and
  // plays the sound. Three seconds later, the pop-up replaces any open question:
  //   if (isHero(monster)) handleHeroDeath(MainUI::popups.dungeonDie);
  bool isHero(const Monster& monster) const;
  void handleHeroDeath(Live<DiePopUp> popUp, const Text& sound = "field_char_die");
  void handleDeadHero();  // for doStart(); handles a hero who enters the battle dead

  // Plays the sound immediately, and shows the pop-up after the delay if the hero is still dead.
  static Routine showDiePopUp(float delaySeconds, Live<DiePopUp> popUp, Text soundID = {}, bool soundLoop = false,
                              Callback<> onShow = {});

  // The player that the camera follows while the hero is out of the fight.
  Routine watchOtherPlayer();
  void setWatching(Live<Combatant> combatant);
  Live<Combatant> getWatching() const { return watching_; }

 protected:
  // Sends a request to the server. Overridden by tests.
  virtual void send(const Ref<NetMsgBase>& request);
  virtual Routine playDialog(Text dialogId);  // ends when the dialog has ended

  bool wasRefused_ = false;

 private:
  static bool mayShowResult();
  static Live<Node> createUI(std::string_view name);
  void beginUI(DungeonUI& ui);
  Ref<BattleParam> paramOfBattle() const;  // of this battle, or of the battle being watched
  Ptr<const FieldData> fieldData() const;

  void OnAreaPrepared(AreaPreparedNotify& message);
  void OnAreaStarted(AreaStartedNotify& message);
  void OnAreaEnded(AreaEndedNotify& message);
  Routine prepareArea(int area, Ref<AreaPreparedNotify> notify);
  Routine startArea(int area, Ref<AreaStartedNotify> notify);
  Routine endArea(int area, Ref<AreaEndedNotify> notify, bool fromServer);
  Routine processCustomTasks(int area, List<Ref<const QuestTask>> tasks);

  Routine doSetResult(Live<Combatant> hero, bool win, Callback<> callback);
  void showVictory(Combatant& hero, bool win);

  Ref<BattleSimulation> simul_;
  Live<BattleController> battleController_;
  std::map<int, std::function<void(NetMsgResult&)>> msgHandlers_;
  Live<DungeonUI> ui_;
  Live<Combatant> watching_;
  Set<int> predlgProcessed_ = empty, postdlgProcessed_ = empty;  // areas whose dialogs were played
};

}  // namespace Kelvo
