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

// The rules of one game mode on this side. It stands below its stage, and every mode derives from it.
//
// The server leads a dungeon through its areas: it prepares one, the client says when it is ready, then it is started
// and ended. What the client does at each step is a routine; one area may still end while the next is being prepared.
class BattleSceneParam : public Component {
 public:
  int maxUser = 0;
  Live<Node> victory;  // where the hero stands at the end
  Text postDungeonDlg;
  FIELDS(maxUser, victory, postDungeonDlg)

  Ref<BattleParam> battleParam() const;
  Ref<WorldProxy> worldProxy() const;  // none while init runs
  Live<BattleStage> stage() const;
  int curArea() const;
  const Ref<BattleSimulation>& simul() const { return simul_; }
  Live<BattleController> battleController() const { return battleController_; }

  // Of the controller, in this order.
  void init(Ref<BattleSimulation> simul, BattleController& battleController);
  void start();
  void onMsg(const Ref<NetMsgResult>& message);
  void end(int winTeamFlag);

  // --- a mode answers these

  virtual BattleType battleType() const = 0;
  virtual int myTeamFlag() const { return 0; }
  virtual Routine initTest(Text fieldId);
  bool wasRefused() const { return wasRefused_; }  // the server began no battle for initTest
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

  // --- what modes use

  // The parameters of the mode's own class; also those of a battle that is watched. None without any.
  template <class T>
  Ref<T> getParam() const {
    if (auto own = battleParam().template as<T>()) return own;
    auto param = paramOfBattle();
    auto found = param.template as<T>();
    if (param && !found) throw Error(format("the battle has no {0}", typeName<T>()));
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
    if (data && !found) throw Error(format("the field has no {0}", typeName<T>()));
    return found;
  }

  // The widget of the mode, for its battle: doInit() { m_ui = makeUI<ArenaUI>(); }
  template <class T>
  Live<T> makeUI() {
    auto made = createUI(typeName<T>());
    auto ui = made ? made->template get<T>() : nullptr;
    if (ui) beginUI(*ui);
    return ui;
  }

  // Callback of a mode for a message, beside the controller's. By its exact type; a later one replaces the former.
  template <class T, class X>
  void addMsgHandler(X& self, void (X::*method)(T&)) {
    msgHandlers_[T::Code] = [&self, method](NetMsgResult& message) { (self.*method)(static_cast<T&>(message)); };
  }
  Handle C(Routine routine) { return RoutineHost::start(std::move(routine)); }

  // The scene after a battle, and then the callback. The simulation stands still from here on.
  void setResult(Combatant& hero, bool win, Callback<> callback);
  void setCombatantPosition(Combatant& combatant, Live<Node> place, bool setMainCameraTarget);
  // Once nothing lies over the main screen.
  template <class T>
  static void openResultWindow(Callback<T&> callback) {
    openResultWindow<T>(0.5f, std::move(callback));
  }
  template <class T>
  static void openResultWindow(float delay, Callback<T&> callback) {
    Callback<T&> opened = [callback](T& window) {
      MessageWindow::CloseWnd();  // the question whether he leaves, which would lie over it
      if (callback) callback(window);
    };
    WindowManager::delayedOpen<T>(delay, true, {}, opened, mayShowResult);
  }

  // End of a battle: its reward, or that it came by mail. Then the hero leaves his vehicle, the scene is played, and
  // the window T opens, which `fill` gets.
  //   takeReward(message.reward, message.rewardMailSent);
  //   showResult<DungeonResult>(win, [=](DungeonResult& window) { window.Set(win, mailed, reward, openMenu); });
  static void takeReward(const Ref<RewardInfo>& reward, bool rewardMailSent);
  template <class T>
  void showResult(bool win, Callback<T&> fill) {
    endBattle(win, [fill] { openResultWindow<T>(fill); });
  }
  void endBattle(bool win, Callback<> callback);  // the same without a window
  Live<Combatant> dismountHero();                 // nothing floats over the fight any more; none without him

  // Death of the hero, alike in all modes. His quest rests, the stick lets go, and three seconds after the sound comes
  // the pop-up in place of a question that was open:
  //   if (isHero(monster)) heroDies(MainUI::popups.dungeonDie);
  bool isHero(const Monster& monster) const;
  void heroDies(Live<DiePopUp> popUp, const Text& sound = "field_char_die");
  void hearOfDeadHero();  // for doStart: who comes in dead is told so, too

  // Tells the hero's death at once by the sound, and after the delay by the pop-up, if he is still dead.
  static Routine showDiePopUp(float delaySeconds, Live<DiePopUp> popUp, Text soundID = {}, bool soundLoop = false,
                              Callback<> onShow = {});

  // Whom the camera follows while the hero is out of the fight.
  Routine watchOtherPlayer();
  void setWatching(Live<Combatant> combatant);
  Live<Combatant> getWatching() const { return watching_; }

 protected:
  // Requests of the areas to the server; a test hears them instead.
  virtual void send(const Ref<NetMsgBase>& request);
  virtual Routine playDialog(Text dialogId);  // ends with it

  bool wasRefused_ = false;

 private:
  static bool mayShowResult();
  static Live<Node> createUI(std::string_view name);
  void beginUI(DungeonUI& ui);
  Ref<BattleParam> paramOfBattle() const;  // that is fought here, or watched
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
