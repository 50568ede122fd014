#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

Live<LobbyNpc> LobbyNpc::create(Ref<NpcPointData>, Node&, Live<FieldSettingNpc>, BattleStage&) { return {}; }
void LobbyNpc::Reset() {}
void LobbyNpc::Show() {}
void LobbyNpc::Hide() {}
Live<FieldSettingNpc> LobbyNpc::setting() const { return {}; }
Live<NpcHud> LobbyNpc::hud() const { return {}; }
Live<ChatBalloon> LobbyNpc::baloon() { return {}; }
Live<NpcChatBalloonTrigger> LobbyNpc::getChatBalloon() const { return {}; }
void LobbyNpc::setPos(const Vector3&) {}
void LobbyNpc::PickedNPC(bool) {}
void LobbyNpc::updateQuest(const List<Ref<QuestInfo>>&, const Text&, bool) {}
float LobbyNpc::startVisit(int, int, bool) { return 0; }
void LobbyNpc::stopVisit(int, int) {}
void LobbyNpc::completeVisit(int, int) {}
Live<LobbyNpcMove> LobbyNpc::followPath(const List<Vector3>&) { return {}; }
void LobbyNpc::fireTaskComplete(int, int) {}
float LobbyNpc::operateDist() const { return 0; }
bool LobbyNpc::isOperatable() const { return false; }
uint64_t LobbyNpc::getUid() const { return {}; }
Vector3 LobbyNpc::getPos() const { return {}; }
Text LobbyNpc::getName() const { return {}; }
void LobbyNpc::operate(Monster&, SkillUseHandler&, int, int) {}
void LobbyNpc::destroy() {}
PickingTarget::TargetType LobbyNpc::getTargetType() const { return {}; }
void LobbyNpc::onClick() {}
bool LobbyNpc::isValid() const { return false; }
Vector3 LobbyNpc::getTagPos() const { return {}; }
Vector3 LobbyNpc::getTagAddPos() const { return {}; }
void LobbyNpc::onPicked(bool) {}
Live<EventShopProxy> EventShopProxy::create(EventShop&, WorldProxy&, Node&, BattleStage&) { return {}; }

}  // namespace Kelvo
