#pragma once
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace KelvoBattleLib {
class EventShop;
struct QuestInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleStage;
class ChatBalloon;
class FieldSettingNpc;
class LobbyNpcMove;
class NpcChatBalloonTrigger;
class NpcHud;
class WorldProxy;

// An NPC of a field: people, shops, gates to other fields, ore. He comes from the field's data and from what its makers
// have set on the map.
class LobbyNpc : public ClientProxy, public PickingTarget::IHandler {
 public:
  // What is seen of him.
  struct INpcModel {
    virtual ~INpcModel() = default;
    virtual bool raytest(const Ray& ray) = 0;
    virtual void setStatus(bool show) = 0;
    virtual void setMoving(const Vector3& dir) = 0;
    virtual bool isOperatable() const = 0;
    virtual void startVisit(int questId, int taskIdx, bool isMain) = 0;
    virtual void completeVisit(int questId, int taskIdx) = 0;
    virtual void destroy() = 0;
    virtual Vector3 forward() const = 0;
    virtual Live<Node> getModel() const = 0;
    virtual float getHeight() const = 0;
    virtual void Reset() {}
  };

  static Live<LobbyNpc> create(Ref<NpcPointData> npcpoint, Node& npcParent, Live<FieldSettingNpc> setting,
                               BattleStage& battleStage);
  void Reset();  // he is used again
  void Show();
  void Hide();

  Live<LobbyNpc> showingChild;  // who stands there for a quest in his place
  const Ref<NpcPointData>& npcPoint() const { return npcPoint_; }
  Live<FieldSettingNpc> setting() const;
  Live<NpcHud> hud() const;
  Live<ChatBalloon> baloon();
  Live<NpcChatBalloonTrigger> getChatBalloon() const;
  void setPos(const Vector3& pos);
  void PickedNPC(bool show);

  void updateQuest(const List<Ref<QuestInfo>>& quests, const Text& fieldId, bool cheat);
  float startVisit(int questId, int taskIdx, bool isMain);  // its length in seconds
  void stopVisit(int questId, int taskIdx);
  void completeVisit(int questId, int taskIdx);
  Live<LobbyNpcMove> followPath(const List<Vector3>& path);
  void fireTaskComplete(int questId, int taskIdx);

  float operateDist() const override;
  bool isOperatable() const override;
  uint64_t getUid() const override;
  Vector3 getPos() const override;
  Text getName() const override;
  void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) override;
  void destroy() override;

  Text getTagName() const override { return getName(); }
  PickingTarget::TargetType getTargetType() const override;
  void onClick() override;
  bool isValid() const override;
  Vector3 getTagPos() const override;
  Vector3 getTagAddPos() const override;
  void onPicked(bool show) override;

 protected:
  Ref<NpcPointData> npcPoint_;
};

// A shop that the server opens on a field for a while.
class EventShopProxy : public LobbyNpc {
 public:
  static Live<EventShopProxy> create(EventShop& eshop, WorldProxy& worldProxy, Node& npcParent,
                                     BattleStage& battleStage);
  const Ref<EventShop>& eshop() const { return eshop_; }

 protected:
  Ref<EventShop> eshop_;
};

}  // namespace Kelvo
