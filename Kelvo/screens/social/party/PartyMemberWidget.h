#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct PartyMemberState;
}

namespace Kelvo {

class AvatarWidget;
class ExpGainWidget;

// A party member, with his state, or with his location if he is somewhere else.
class PartyMemberWidget : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Colour onlineColor{0, 0.4f, 0.6f, 1}, offlineColor{0.2f, 0.2f, 0.2f, 0.67f},
      disabledColor{0.12f, 0.12f, 0.12f, 0.67f};
  Live<Image> bg;
  Live<Node> inviting, disconnected, questDungeon, buff, debuff, following, flagHolder;
  Live<Node> info, gauge;  // shown for online members; the second only for those in the same battle
  Live<Slider> hp, mp;
  Live<Label> mapChannel, expPenalty;
  Live<ExpGainWidget> expGain;
  Live<Node> hidable, clickAreaOnMinimized;
  FIELDS(avatar, onlineColor, offlineColor, disabledColor, bg, inviting, disconnected, questDungeon, buff, debuff,
         following, flagHolder, info, gauge, hp, mp, mapChannel, expPenalty, expGain, hidable, clickAreaOnMinimized)
  void plain(Node& node);

  struct View {
    bool isMaster = false;  // leads the party in the field
    bool isFieldParty = true;
    bool maximized = true;
    bool partyDisabled = false;  // a dungeon party or companions have priority
  };
  void Set(uint64_t teamId, const Ref<PartyMemberState>& state, const View& view, Callback<uint64_t> onSelect);
  bool IsFor(uint64_t memberUid) const { return teamId_ == memberUid; }
  void AddExp(int64_t exp);
  void onWake() override;

 private:
  void setState(const Ref<PartyMemberState>& state, bool partyDisabled);
  void activeState(PartyMemberState& state);
  void OnClick();
  uint64_t teamId_ = 0;
  bool isFieldParty_ = true, isQuestDungeon_ = false, maximized_ = true;
  Callback<uint64_t> onClickCallback_;
};

// Menu for a party member: follow him, make him the leader, ban him, or leave the party.
class PartyPopUpMenu : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<Label> buffCnt, debuffCnt, expPenalty;
  Live<Button> Btn_Ban, Btn_SetMaster, Btn_Leave, Btn_Follow;
  Live<Button> beside;  // covers the rest of the screen; a press closes the menu
  FIELDS(avatar, buffCnt, debuffCnt, expPenalty, Btn_Ban, Btn_SetMaster, Btn_Leave, Btn_Follow, beside)
  void plain(Node& node);

  using WidgetBase::Show;
  // `isMaster` is true if the hero leads this party.
  void Show(uint64_t teamId, const Ref<PartyMemberState>& state, bool isMaster, bool isFieldParty);
  uint64_t teamId() const { return teamId_; }
  void onWake() override;

 private:
  void follow();
  uint64_t teamId_ = 0;
  Ref<PartyMemberState> state_;
};

}  // namespace Kelvo
