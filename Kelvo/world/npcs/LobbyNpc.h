#pragma once
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/world/npcs/LobbyNpcMove.h"
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"
#include "KelvoBattleLib/battle/EntityProxy.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace KelvoBattleLib {
class EventShop;
}

namespace Kelvo {

class BattleStage;
class ChatBalloon;
class Combatant;
class FieldSettingNpc;
class NpcHud;
class TargetCircleEffect;
class WorldProxy;

// An NPC of a field: people, shops, gates to other fields, ore. He comes from the field's data and from what its makers
// have set on the map.
class LobbyNpc : public ClientProxy, public PickingTarget::IHandler, public NpcChatBalloonTrigger::IHandler {
 public:
  // Model of an NPC on the screen.
  struct INpcModel {
    virtual ~INpcModel() = default;
    virtual bool raytest(const Ray& ray) = 0;
    virtual void setStatus(bool show) = 0;
    virtual void setMoving(const Vector3& /*dir*/) {}  // walks there; zero to stand
    virtual bool isOperatable() = 0;                   // shown, and of use now
    virtual void startVisit(int /*questId*/, int /*taskIdx*/, bool /*isMain*/) {}
    virtual void completeVisit(int /*questId*/, int /*taskIdx*/) {}
    virtual void destroy() = 0;
    virtual Vector3 forward() const = 0;
    virtual Live<Node> getModel() const = 0;
    virtual float getHeight() const = 0;
    virtual void Reset() {}  // he is used again
  };

  static Live<LobbyNpc> create(Ref<const NpcPointData> npcpoint, Node& npcParent, Live<FieldSettingNpc> setting,
                               BattleStage& battleStage);
  void Reset();  // he is used again
  void Show() { shouldShow_ = true; }
  void Hide() { shouldShow_ = false; }
  bool isShow() const { return isOperatable(); }

  Live<LobbyNpc> showingChild;  // who stands there for a quest in his place
  const Ref<const NpcPointData>& npcPoint() const { return npcPoint_; }
  Live<FieldSettingNpc> setting() const { return setting_; }
  Live<INpcModel> model() const { return model_; }
  Live<Node> getModel() const { return model_ ? model_->getModel() : nullptr; }
  Live<NpcHud> hud() const { return hud_; }
  Live<ChatBalloon> baloon();  // made on first use; none without a main screen
  Live<NpcChatBalloonTrigger> getChatBalloon() const { return node().get<NpcChatBalloonTrigger>(); }
  void setPos(const Vector3& pos) { node().setWorldPos(pos); }
  static Text doGetName(const NpcPointData& point);

  // The ring on the ground below him.
  void showCircle(const Text& circleType);
  void hideCircle();
  void PickedNPC(bool show);

  // --- quests
  void updateQuest(const List<Ref<QuestInfo>>& quests, const Text& fieldId, bool cheat);
  bool HaveMoved(const QuestInfo& quest) const;  // for an earlier task
  void setQuest(bool isForQuest, bool reward, Ref<QuestInfo> questForNpc);
  const Ref<QuestInfo>& questForNpc() const { return questForNpc_; }  // whose task is at him now
  float startVisit(int questId, int taskIdx, bool isMain);            // its length in seconds
  void stopVisit(int questId, int taskIdx);
  void completeVisit(int questId, int taskIdx);
  void setHeroDir(Combatant& hero);
  // Whoever has a walker already goes on with it. None without a path.
  Live<LobbyNpcMove> followPath(const List<Vector3>& path);  // as fast as the hero
  Live<LobbyNpcMove> followPathAlone(const List<Vector3>& path, LobbyNpcMove::MoveType type, float speed);
  void fireTaskComplete(int questId, int taskIdx);

  float operateDist() const override;
  bool isOperatable() const override { return model_ && model_->isOperatable(); }
  uint64_t getUid() const override { return npcPoint_ ? npcPoint_->uid() : 0; }
  Vector3 getPos() const override { return node().worldPos(); }
  Text getName() const override { return npcPoint_ ? doGetName(*npcPoint_) : Text(""); }
  void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) override;
  void destroy() override;

  Text getTagName() const override { return getName(); }
  PickingTarget::TargetType getTargetType() const override;
  void onClick() override;
  bool isValid() const override;
  Vector3 getTagPos() const override { return getPos(); }
  Vector3 getTagAddPos() const override { return {0, model_ ? model_->getHeight() : 2, 0}; }
  void onPicked(bool show) override { PickedNPC(show); }

  void onStay() override;
  void onQuestProcess(NpcChatType type) override;

  void onFrame() override { updateStatus(); }
  void onDestroy() override { letGo(); }

 protected:
  void stand(Ref<const NpcPointData> point, Live<FieldSettingNpc> setting);

 private:
  struct Role;
  struct Operation {
    Monster& hero;
    SkillUseHandler& useHandler;
    int questId, taskIdx;
  };
  static const Role& roleOf(NpcType type);
  void warp(const Operation& by);
  void gather(const Operation& by);
  void buildTower(const Operation& by);
  void openShop(const Operation& by);
  void openEventShop(const Operation& by);
  void openIdentify(const Operation& by);
  void openFamilyShop(const Operation& by);

  void updateStatus();
  void setStatus(bool shouldShow);
  void doCreateModel();
  Live<INpcModel> makeModel();
  void bindChatBalloon();
  void createHud();
  void doCreateHud();
  void markQuest();
  void destroyHud();
  void setHudPivot();
  void walk(const List<Vector3>& path, LobbyNpcMove::MoveType type, float speed);
  void placeForQuest(const QuestInfo& quest, bool cheat);
  void letGo();

  Ref<const NpcPointData> npcPoint_;
  Live<FieldSettingNpc> setting_;
  bool shouldShow_ = false;
  bool showing_ = false;
  Live<INpcModel> model_;  // made when he is first shown
  Live<TargetCircleEffect> circle_;
  Live<LobbyNpcMove> move_;
  Live<NpcHud> hud_;
  Live<ChatBalloon> baloon_;
  bool isQuestNpc_ = false, isReward_ = false;
  Ref<QuestInfo> questForNpc_;
};

// A shop that the server opens on a field for a while.
class EventShopProxy : public LobbyNpc, public IEntityProxy {
 public:
  static constexpr std::string_view ICON_IMAGE = "Icon/Etc/icon_shop_etc.png", DIALOG_ID = "shop_event";
  static Live<EventShopProxy> create(EventShop& eshop, WorldProxy& worldProxy, Node& npcParent,
                                     BattleStage& battleStage);
  const Ref<EventShop>& eshop() const { return eshop_; }
  void destroy() override;

 private:
  Ref<EventShop> eshop_;
};

}  // namespace Kelvo
