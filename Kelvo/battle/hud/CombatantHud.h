#pragma once
#include <vector>

#include "engine/ResetAtStart.h"
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/proxies/Combatant.h"

namespace engine {
class Font;
}

namespace Kelvo {

class ChaoMarkWidget;
class DamageCounter;
class GuildMarkWidget;
class NationWidget;

// The plate above a unit: name, guild, health bars and damage numbers.
class CombatantHud : public HudBase<Combatant>, public IVisibleHUD {
 public:
  ENUM(HudType, Player, Boss, Monster, NPC, Pet, Chaos);
  static constexpr std::string_view dmgCounterResrcPath = "Ui/Combat/DamageCounter";
  static constexpr Colour FriendlyHpColor{198 / 255.f, 248 / 255.f, 54 / 255.f, 1};
  static constexpr Colour EnemyHpColor{1, 80 / 255.f, 80 / 255.f, 1};
  static inline bool& ShowAlways = resetAtStart(false);  // if true, the bars never fade

  // --- from the template; the marks, the icon and tmp_guildname are optional
  Live<NationWidget> nationality;
  Live<GuildMarkWidget> guildmark;
  float markspace = 10;  // space between marks and texts
  Live<Image> attrIcon;
  Live<Label> tmp_name, tmp_guildname;
  Live<ChaoMarkWidget> chaoMark;
  Live<Node> root;       // hidden while an option hides plates of this type
  Live<Node> hpBarRoot;  // parent of the four overlapping bars
  Live<Slider> hp, none, magical, physical;
  bool fixedHud = false;        // doesn't follow the unit
  float highlightDuration = 3;  // seconds for which a hit shows the bars
  float highlightFade = 1;      // seconds of the fade at the end of that time
  float fullAlpha = 0;          // alpha of the bars at rest, if the HP haven't changed yet
  float normalAlpha = 0.5f;     // alpha of the bars at rest otherwise
  FIELDS(nationality, guildmark, markspace, attrIcon, tmp_name, tmp_guildname, chaoMark, root, hpBarRoot, hp, none,
         magical, physical, fixedHud, highlightDuration, highlightFade, fullAlpha, normalAlpha)
  void plain(Node& node);

  HudType type{};

  // --- relation to the hero
  struct RelationInfo {
    HudType type{};
    bool company = false, guard = false;  // only for monsters
    int levelsAbove = 0;                  // level minus the hero's level
    bool hero = false, observer = false;  // only for players
    bool party = false, guild = false;
  };
  static HudTypeSub relationOf(const RelationInfo& info, bool isHpColor);
  static bool isFriendly(HudTypeSub relation);
  static Text withRelationColour(HudTypeSub relation, const Text& name);
  HudTypeSub getRelation(bool isHpColor) const;

  // --- appearance
  // Converts the ratios of HP and shields to the ends of the overlapping bars. If their sum exceeds 1, they are scaled
  // down.
  static Monster::HpAndShields toCumulative(const Monster::HpAndShields& shares);
  // Returns the alpha of the bars. `highlight` is the remaining time of the highlight in seconds.
  static float barAlpha(float highlight, float fade, float resting);

  void init(Combatant& combatant) override;
  void destroy() override;
  void activate(bool show);  // called when the unit is shown or hidden
  void Refresh();            // updates the bars every frame
  void SetDirty() { _isDirty = true; }
  void Layout();
  void setNameAlpha(float alpha);
  void setHPBarAlpha(float alpha);
  void setHpRatio(const Monster::HpAndShields& shares);
  void showHitInfo(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void showHeal(float amount, bool isFriend);
  void setHighlight() { highlightTimer = highlightDuration; }
  void onAddState(MonsterState& state, bool showText);
  void onRemoveState(MonsterState& state);
  static bool IsEnabledStateVisible();

  void SetNameAndColor();
  void SetGuild(uint64_t guildId, const Text& guildName, uint64_t markIdx);
  // Returns whether the unit is chaotic, which means that it has killed players.
  bool SetChaotic(ChaoticDefinition::ChaoGrade step, const Text& name);
  bool SetCastleBattle(int teamFlag, const Text& name);  // returns false outside of guild battles
  static bool IsUnionFieldCheck();                       // whether allied guilds count as allies in this battle
  void showStat();                                       // shows the abilities in place of the name

  void onFrame() override;
  void OnVisibleUpdated() override;
  void Invalidate() override;
  void RefreshHudType() override;
  HudTypeSub GetHudType() const override { return relationType; }
  void SetVisible(bool show) override;

 private:
  // Caches the width of a label until its text, font or size changes.
  struct TextWidth {
    float of(const Label& label);
    Text text;
    const Font* font = nullptr;
    float size = 0, width = 0;
  };
  static void layoutSub_pos(Node& target, float posX);
  void doShowBuf(const SkillBuffUnit& unit);
  void setMarks();
  void layOutTexts();

  HudTypeSub relationType = HudTypeSub::Default, relationTypeHp = HudTypeSub::Default;
  Monster::HpAndShields shown_{-1, -1, -1, -1};
  float _nameAlpha = -1, _hpBarAlpha = -1;
  bool visible = true;  // whether the options show plates of this type
  float highlightTimer = 0;
  Live<DamageCounter> _damageCounter;
  std::vector<Live<Graphic>> hpBarGraphics;
  bool _isDirty = false;
  TextWidth nameWidth_, guildWidth_;
};

}  // namespace Kelvo
