#pragma once
#include <functional>
#include <map>

#include "Kelvo/battle/control/HeroBehaviour.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {
class BattleSimulation;
class Entity;
struct AreaEndedNotify;
struct AreaPreparedNotify;
struct AreaStartedNotify;
struct FieldData;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleController;
class BattleStage;
class Combatant;
class DungeonUI;
class WorldProxy;

// The rules of one game mode on this side. It stands below its stage, and every mode derives from it.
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

  // A mode answers these.
  virtual BattleType battleType() const = 0;
  virtual int myTeamFlag() const { return 0; }
  virtual Routine initTest(Text fieldId);
  virtual void doInit() {}
  virtual void doStart();
  virtual void doEnd(int /*winTeamFlag*/) {}
  virtual void onMonsterDie(Monster& /*monster*/) {}
  virtual void onMonsterRevive(Monster& monster);
  virtual void save(FieldData& data);
  virtual Live<DungeonUI> getUI() const = 0;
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

  // The parameters of the mode's own class; also those of a battle that is watched.
  template <class T>
  Ref<T> getParam() const {
    auto param = battleParam();
    if (auto found = param.template as<T>()) return found;
    auto watched = param.template as<ObserverBattleParam>();
    return watched ? watched->targetParam.template as<T>() : nullptr;
  }

  // What a mode hears beside the controller. By the exact type of the message; a later one replaces the former.
  template <class T, class X>
  void addMsgHandler(X& self, void (X::*method)(T&)) {
    msgHandlers_[T::Code] = [&self, method](NetMsgResult& message) { (self.*method)(static_cast<T&>(message)); };
  }

  void setResult(Monster& hero, bool win, Callback<> callback);  // the scene after a battle
  void setCombatantPosition(Combatant& combatant, Node& place, bool setMainCameraTarget);
  void setWatching(Live<Combatant> combatant);
  Live<Combatant> getWatching() const;

 private:
  Ref<BattleSimulation> simul_;
  Live<BattleController> battleController_;
  std::map<int, std::function<void(NetMsgResult&)>> msgHandlers_;
};

}  // namespace Kelvo
