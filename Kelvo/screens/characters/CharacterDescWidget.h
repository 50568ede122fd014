#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class ChaoMarkWidget;
class CharacterStatsWidget;
class GuildMarkWidget;
class MonsterClassWidget;
class SkillIconWidget;
class SmartGrid;

// Character sheet: level, power, abilities, skills, guild.
class CharacterDescWidget : public WidgetBase {
 public:
  Live<Label> tmp_name, tmp_race, tmp_lv, tmp_exp, tmp_createdate, tmp_desc, tmp_battlepower, tmp_attack, tmp_defense,
      tmp_guildName, tmp_guildPosition, tmp_guildJoinDate, tmp_chaoName;
  Live<Slider> expSlider;
  Live<MonsterClassWidget> classType;
  Live<Node> guildPanel, noGuildPanel;
  Live<GuildMarkWidget> guildMark;
  Live<ChaoMarkWidget> chaoMark;
  Live<SmartGrid> skills;
  FIELDS(tmp_name, tmp_race, tmp_lv, tmp_exp, tmp_createdate, tmp_desc, tmp_battlepower, tmp_attack, tmp_defense,
         tmp_guildName, tmp_guildPosition, tmp_guildJoinDate, tmp_chaoName, expSlider, classType, guildPanel,
         noGuildPanel, guildMark, chaoMark, skills)
  void plain(Node& node);

  Callback<const SkillData&> onSkillClicked;  // called after the skill's description is shown

  // Shows a unit with its current abilities, or a MonsterInfo as it was passed. `guild` may be null.
  void Set(const Ref<Monster>& who, const Ref<GuildJoinStateSchema>& guild);
  void Set(const Ref<MonsterInfo>& who, const Ref<GuildJoinStateSchema>& guild);
  void Set(const Ref<MonsterInfo>& who, uint64_t guildId, const Text& guildName, uint64_t guildMark);
  void DoInvalidate() override;
  void onWake() override;

 private:
  struct Guild {
    uint64_t id = 0, mark = 0;
    Text name = "";
    uint32_t joined = 0;
    GuildSchema::MemberType rank{};
  };
  void DoSet(const Ref<MonsterInfo>& who, const Ref<GuildJoinStateSchema>& guild);
  MonsterAbilityContext* abilities() const;
  void showCharacter();
  void showOwn();
  void showPower();
  void showSkills();
  void clear();
  void showGuild();
  void onSkillSelected(const SkillIconWidget& icon);

  std::vector<Live<CharacterStatsWidget>> stats_;
  Ref<MonsterInfo> info_;
  // Null if a MonsterInfo was passed. Its abilities() aren't stored, since the server's snapshots replace them.
  Ref<Monster> unit_;
  std::shared_ptr<MonsterAbilityContext> ownContext_;
  Guild guild_;
  ChaoticDefinition::ChaoGrade chaoStep_{};
};

// Character sheet in a scroll view.
class InfoWidget : public WidgetBase {
 public:
  Live<CharacterDescWidget> desc;
  Live<ScrollView> scroll;
  FIELDS(desc, scroll)
  void plain(Node& node);

  template <class Who>  // a Monster or a MonsterInfo
  void Set(const Ref<Who>& who, const Ref<GuildJoinStateSchema>& guild, bool resetScroll) {
    if (resetScroll) toTop();
    if (desc) desc->Set(who, guild);
    Invalidate();
  }
  void DoInvalidate() override;

 private:
  void toTop();
};

}  // namespace Kelvo
