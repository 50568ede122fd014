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

// The current state of a raid or dungeon that a guild opens with its stones.
struct GuildSummon {
  using State = GuildRaidSchema::State;
  Text fieldId, name;
  Ptr<const FieldInfoData> info;
  State state{};
  bool isActive = false;  // already open
  bool isClosed = false;  // can't be opened now
  uint32_t playEnd = 0;   // Unix time; this and curPlayers are only set while it is open
  int curPlayers = 0;

  bool isDeveloping() const;
  int reqLevel() const;
  int reqStones() const;
};

// A raid or dungeon in the list, with its state.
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

  void setEffectActive(bool on);  // shows or hides the effect for its state
  void OnClick();                 // also selects an entry that the guild can't open yet
  void onWake() override;

 protected:
  static void plainItem(Node& node, const char* callable);  // text key for entries that can be opened
  void draw(GuildSummon summon, bool selected, Callback<> onSelected);
  Ref<DataStore::Guild> guild() const;  // the guild that the window shows
  bool isLocked() const;

 private:
  GuildSummon summon_;
  Callback<> onSelected_;
};

// Base of the pages for raids and for dungeons. Stones, level and rank are those of the guild that the window shows;
// the opened raids and dungeons are those of the player's own guild. The page requests them again after each change in
// the guild, and at midnight.
class GuildSummonPage : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<GuildRaidStoneWidget> stoneWidget;
  Live<Label> tmp_name, tmp_desc, tmp_duration, tmp_participants, tmp_playTime;
  Live<Node> readyPanel, battlePanel, cooltimePanel;
  Live<Node> summonEffect, summonedEffect, joinableEffect;
  // Lower ranks see Btn_Enter_Fake, which only explains why they can't open it.
  Live<Button> Btn_Create, Btn_Enter_Fake, Btn_Enter;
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

  virtual void requestSummons() = 0;    // requests what the guild has opened
  Ref<DataStore::Guild> guild() const;  // null if the player has no guild
  void drawSummon(const GuildSummon& summon, const GuildBattleRules::OpeningTexts& texts, int maxPlayers, bool rests);

  // Opens the raid or dungeon, and pays with the guild's stones. Passes the record from the reply to `keep`.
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
                                       if (!self.isDestroyed()) self.onCreated();
                                     });
  }

 private:
  static bool mayCreate(const DataStore::Guild& guild, ContentType content, const GuildSummon& summon);
  void onCreated();

  USec nextRequest_ = 0;
};

}  // namespace Kelvo
