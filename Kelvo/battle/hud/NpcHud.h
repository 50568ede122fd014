#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

class OperateBtn;

// The name of an NPC, with its marks and its button.
class NpcHud : public HudBase<LobbyNpc> {
 public:
  static constexpr Colour _nameColor{1, 0.8f, 0.2f, 1}, _nameColorQuest{1, 1, 0, 1};
  static constexpr std::string_view IconPath_Fishing = "images/main_default/fishing.png",
                                    IconPath_Mining = "images/main_default/mining.png",
                                    IconPath_Gathering = "images/main_default/gathering.png",
                                    IconPath_CastleBattleTowerPoint = "images/battle_castle/icon_castlewar_point.png";

  Live<Image> questTarget;  // a quest requires this NPC
  Live<Image> questReward;  // the reward of a quest is available here
  Live<Image> shopIcon;
  Live<Node> textObj;
  Live<Label> tmp_text;
  Live<Node> operateBtnPivot;
  FIELDS(questTarget, questReward, shopIcon, textObj, tmp_text, operateBtnPivot)
  void plain(Node& node);

  static bool Check(const LobbyNpc& npc);  // whether this NPC has a HUD
  static bool Check(NpcType type);
  void init(LobbyNpc& npc) override;
  void Invalidate() override;
  bool checkVisible() override;
  void setQuest(bool reward);
  void clearQuest();
  void setColor(const Colour& color);
  Live<OperateBtn> operateBtn() const { return operateBtn_; }

 private:
  void createOperateBtn();
  TexturePath operateIcon() const;
  TexturePath shopImage() const;
  void setName(const Text& name, NpcType type);
  void setShop();
  void OnOperateBtn();
  Live<OperateBtn> operateBtn_;
  bool shopIsButton_ = false;
};

}  // namespace Kelvo
