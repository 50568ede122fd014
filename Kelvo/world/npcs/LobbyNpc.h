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

// An NPC of a field: a person, a shop, a gate to another field, or a resource. Created from the design data of the
// field and the settings on its map.
class LobbyNpc : public ClientProxy, public PickingTarget::IHandler, public NpcChatBalloonTrigger::IHandler {
 public:
  // The visible model of an NPC.
  struct INpcModel {
    virtual ~INpcModel() = default;
    virtual bool raytest(const Ray& ray) = 0;
    virtual void setStatus(bool show) = 0;
    virtual void setMoving(const Vector3& /*dir*/) {}  // direction of movement; zero to stand still
    virtual bool isOperatable() = 0;                   // whether the NPC is visible and can be used now
    virtual void startVisit(int /*questId*/, int /*taskIdx*/, bool /*isMain*/) {}
    virtual void completeVisit(int /*questId*/, int /*taskIdx*/) {}
    virtual void destroy() = 0;
    virtual Vector3 forward() const = 0;
    virtual Live<Node> getModel() const = 0;
    virtual float getHeight() const = 0;
    virtual void Reset() {}  // called when the NPC is reused
  };

  static Live<LobbyNpc> create(Ref<const NpcPointData> npcpoint, Node& npcParent, Live<FieldSettingNpc> setting,
                               BattleStage& battleStage);
  void Reset();  // called when the NPC is reused after the battle was rebuilt
  void Show() { shouldShow_ = true; }
  void Hide() { shouldShow_ = false; }
  bool isShow() const { return isOperatable(); }

  Live<LobbyNpc> showingChild;  // NPC that replaces this one during a quest
  const Ref<const NpcPointData>& npcPoint() const { return npcPoint_; }
  Live<FieldSettingNpc> setting() const { return setting_; }
  Live<INpcModel> model() const { return model_; }
  Live<Node> getModel() const { return model_ ? model_->getModel() : nullptr; }
  Live<NpcHud> hud() const { return hud_; }
  Live<ChatBalloon> baloon();  // created on first use; null without a main screen
  Live<NpcChatBalloonTrigger> getChatBalloon() const { return node().get<NpcChatBalloonTrigger>(); }
  void setPos(const Vector3& pos) { node().setWorldPos(pos); }
  static Text doGetName(const NpcPointData& point);

  // The ring on the ground below the NPC.
  void showCircle(const Text& circleType);
  void hideCircle();
  void PickedNPC(bool show);

  // --- quests
  void updateQuest(const List<Ref<QuestInfo>>& quests, const Text& fieldId, bool cheat);
  bool HaveMoved(const QuestInfo& quest) const;  // whether the NPC has already walked its path for an earlier task
  void setQuest(bool isForQuest, bool reward, Ref<QuestInfo> questForNpc);
  const Ref<QuestInfo>& questForNpc() const { return questForNpc_; }  // quest whose current task is at this NPC
  float startVisit(int questId, int taskIdx, bool isMain);            // returns the duration in seconds
  void stopVisit(int questId, int taskIdx);
  void completeVisit(int questId, int taskIdx);
  void setHeroDir(Combatant& hero);
  // Both resume the current path if there is one. They return null if `path` is empty.
  Live<LobbyNpcMove> followPath(const List<Vector3>& path);  // at the hero's speed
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
  void onDestroy() override { releaseResources(); }

 protected:
  void init(Ref<const NpcPointData> point, Live<FieldSettingNpc> setting);

 private:
  struct TypeActions;
  struct Operation {
    Monster& hero;
    SkillUseHandler& useHandler;
    int questId, taskIdx;
  };
  static const TypeActions& roleOf(NpcType type);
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
  void releaseResources();

  Ref<const NpcPointData> npcPoint_;
  Live<FieldSettingNpc> setting_;
  bool shouldShow_ = false;
  bool showing_ = false;
  Live<INpcModel> model_;  // created when the NPC is first shown
  Live<TargetCircleEffect> circle_;
  Live<LobbyNpcMove> move_;
  Live<NpcHud> hud_;
  Live<ChatBalloon> baloon_;
  bool isQuestNpc_ = false, isReward_ = false;
  Ref<QuestInfo> questForNpc_;
};

// A shop that the server opens in a field for a limited time.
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
