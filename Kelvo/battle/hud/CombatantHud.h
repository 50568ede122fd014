#pragma once
#include <vector>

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

// A fighter's name, guild and health, and the numbers that rise from him.
class CombatantHud : public HudBase<Combatant>, public IVisibleHUD {
 public:
  ENUM(HudType, Player, Boss, Monster, NPC, Pet, Chaos);
  static constexpr std::string_view dmgCounterResrcPath = "Ui/Combat/DamageCounter";
  static constexpr Colour FriendlyHpColor{198 / 255.f, 248 / 255.f, 54 / 255.f, 1};
  static constexpr Colour EnemyHpColor{1, 80 / 255.f, 80 / 255.f, 1};
  static inline bool ShowAlways = false;  // the bars never fade

  // --- what the template has; the marks, the icon and the guild's name may be missing
  Live<NationWidget> nationality;
  Live<GuildMarkWidget> guildmark;
  float markspace = 10;  // between marks and texts
  Live<Image> attrIcon;
  Live<Label> tmp_name, tmp_guildname;
  Live<ChaoMarkWidget> chaoMark;
  Live<Node> root;       // what goes when the player hides plates of this kind
  Live<Node> hpBarRoot;  // the four bars, over each other
  Live<Slider> hp, none, magical, physical;
  bool fixedHud = false;        // stays where it is
  float highlightDuration = 3;  // seconds after a hit
  float highlightFade = 1;      // the last ones of these, in which the bars fade
  float fullAlpha = 0;          // of bars at rest, of somebody untouched
  float normalAlpha = 0.5f;     // and of all others
  FIELDS(nationality, guildmark, markspace, attrIcon, tmp_name, tmp_guildname, chaoMark, root, hpBarRoot, hp, none,
         magical, physical, fixedHud, highlightDuration, highlightFade, fullAlpha, normalAlpha)
  static void plain(Node& node);

  HudType type{};

  // --- what he is to the hero
  struct Facts {
    HudType type{};
    bool company = false, guard = false;  // of monsters
    int levelsAbove = 0;                  // the hero
    bool hero = false, observer = false;  // of players
    bool party = false, guild = false;
  };
  static HudTypeSub relationOf(const Facts& facts, bool isHpColor);
  static bool isFriendly(HudTypeSub relation);
  static Text coloured(HudTypeSub relation, const Text& name);
  HudTypeSub getRelation(bool isHpColor) const;

  // --- how it looks
  // Shares that exceed the whole together are scaled down; each bar ends where the next one begins to be seen.
  static Monster::HpAndShields stacked(const Monster::HpAndShields& shares);
  // By the seconds that its highlight still lasts.
  static float barAlpha(float highlight, float fade, float resting);

  void init(Combatant& combatant) override;
  void destroy() override;
  void activate(bool show);  // after its fighter has been shown or hidden
  void Refresh();            // its bars, in each frame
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
  bool SetChaotic(ChaoticDefinition::ChaoGrade step, const Text& name);  // whether he has killed players
  bool SetCastleBattle(int teamFlag, const Text& name);                  // false where guilds don't fight
  static bool IsUnionFieldCheck();                                       // whether guilds in union are allies here
  void showStat();                                                       // his abilities in place of his name

  void onFrame() override;
  void OnVisibleUpdated() override;
  void Invalidate() override;
  void RefreshHudType() override;
  HudTypeSub GetHudType() const override { return relationType; }
  void SetVisible(bool show) override;

 private:
  // A label's width, measured only when something about it has changed.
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
  bool visible = true;  // its kind is
  float highlightTimer = 0;
  Live<DamageCounter> _damageCounter;
  std::vector<Live<Graphic>> hpBarGraphics;
  bool _isDirty = false;
  TextWidth nameWidth_, guildWidth_;
};

}  // namespace Kelvo
