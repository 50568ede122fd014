#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
struct FieldInfoData;
}

namespace Kelvo {

class GuildRaidStoneWidget;
class SmartGrid;

// A raid or a dungeon that a guild opens for its stones, as it stands.
struct GuildSummon {
  using State = GuildRaidSchema::State;
  Text fieldId, name;
  Ptr<const FieldInfoData> info;
  State state{};
  bool isActive = false;  // it is open
  bool isClosed = false;  // it can't be opened now
  uint32_t playEnd = 0;   // these two while it is open
  int curPlayers = 0;

  bool isDeveloping() const;
  int reqLevel() const;
  int reqStones() const;
};

// Raid or dungeon in a list, with its state.
class GuildSummonItem : public WidgetBase {
 public:
  Live<Node> stateEmpty, stateActivated, stateInCooltime;
  Live<Node> locked, summonable;
  Live<Label> tmp_name, tmp_remainTime, tmp_cooltime, tmp_reqLevel;
  Live<Image> img;
  Live<Node> bgNormal, bgSelected, bgCooltime, bgCooltimeSelected;
  FIELDS(stateEmpty, stateActivated, stateInCooltime, locked, summonable, tmp_name, tmp_remainTime, tmp_cooltime,
         tmp_reqLevel, img, bgNormal, bgSelected, bgCooltime, bgCooltimeSelected)
  static void plain(Node& node) { plainItem(node, "callable"); }

  void setEffectActive(bool on);  // the mark of its state
  void OnClick();                 // also one that the guild can't open yet is selected
  void onWake() override;

 protected:
  static void plainItem(Node& node, const char* callable);  // the text of what can be opened
  void draw(GuildSummon summon, bool selected, Callback<> onSelected);
  Ref<DataStore::Guild> guild() const;  // that the window shows
  bool isLocked() const;

 private:
  GuildSummon summon_;
  Callback<> onSelected_;
};

// The page of all raids, or of all dungeons. Stones, level and rank are those of the guild that the window shows; what
// was opened belongs to the player's own. It asks for that again whenever something happens in the guild, and at
// midnight.
class GuildSummonPage : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<GuildRaidStoneWidget> stoneWidget;
  Live<Label> tmp_name, tmp_desc, tmp_duration, tmp_participants, tmp_playTime;
  Live<Node> readyPanel, battlePanel, cooltimePanel;
  Live<Node> summonEffect, summonedEffect, joinableEffect;
  Live<Button> Btn_Create, Btn_Enter_Fake, Btn_Enter;  // the second one for those without the rank: it only refuses
  FIELDS(base<WidgetWindow>(this), grid, stoneWidget, tmp_name, tmp_desc, tmp_duration, tmp_participants, tmp_playTime,
         readyPanel, battlePanel, cooltimePanel, summonEffect, summonedEffect, joinableEffect, Btn_Create,
         Btn_Enter_Fake, Btn_Enter)

  virtual void OnCreate() = 0;
  virtual void OnEnter() = 0;
  void Show(bool show) override;
  void onWake() override;
  void onFrame() override;

 protected:
  static constexpr float plainLine = 26;
  static void plainPage(Node& node, const char* openCaption);

  virtual void ask() = 0;               // the server, for what the guild has opened
  Ref<DataStore::Guild> guild() const;  // none for who has no guild himself
  void drawSummon(const GuildSummon& summon, const GuildBattleRules::OpeningTexts& texts, int mostPlayers, bool rests);

  // Opens it for the guild's stones. The reply's record goes to `keep`.
  template <class M, class X, class Keep>
  void create(X& page, ContentType content, const GuildSummon& summon, Keep keep) {
    auto shown = guild();
    if (!shown || !mayCreate(*shown, content, summon)) return;
    auto request = make<M>();
    request->fieldId = summon.fieldId;
    NetMsgExtension::RequestWithLock(request, page,
                                     [shown, keep, stones = summon.reqStones()](X& self, typename M::Result& reply) {
                                       shown->reduceSkylight(stones);
                                       std::invoke(keep, self, reply.info);
                                       if (!self.gone()) self.onCreated();
                                     });
  }

 private:
  static bool mayCreate(const DataStore::Guild& guild, ContentType content, const GuildSummon& summon);
  void onCreated();

  USec nextAsk_ = 0;
};

}  // namespace Kelvo
