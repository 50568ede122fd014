/*
 * Fills the screens that introduce the players of a battle. In a duel, ArenaVSWindow::Show() takes
 * both sides from the window's parameter and gives each to a widget with a model viewer and an
 * avatar; hiding cleans the viewers up again. The showdown shares the backdrop and caption of
 * plainVersus(), and its widget shows a player from an avatar record instead of a duel's opponent
 * info.
 */
#include "Kelvo/screens/arena/VersusWindows.h"

#include "engine/play/Particles.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ArenaVSWidget, ArenaVSWindow, ShowDownSingleVSWidget, ShowDownSingleVSWindow)

static constexpr auto standing = "idle";

// --- duel

void ArenaVSWidget::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  modelViewer = addPlain<ModelViewer>(node, "figure");
  modelViewer->texSize = {600, 700};
  // Leaves 80 free at the lower edge, where the avatar is pinned.
  stretch(modelViewer->node(), {0, 0}, {1, 1}, {0, 80}, {});
  avatar = addPlain<AvatarWidget>(node, "player");
  pin(avatar->node(), {0.5f, 0}, {0, look.gap});
  skipPlainFields(node, {"tmp_rank"});
}

void ArenaVSWidget::Set(const ArenaOpponentInfo& info, const Ref<MonsterInfo>& unit) {
  if (modelViewer) modelViewer->LoadCharacter(unit, standing);
  SceneHelper::setActive(tmp_rank, false);
  if (avatar) avatar->Set(info.teamId, {});
}

// Fills the whole screen with a panel and a caption, which is returned. In a duel, each player takes one half of the
// screen, in portrait as in landscape.
static Label& plainVersus(Node& node, const char* key) {
  using namespace PlainParts;
  node.add<FitContent>();
  Rect::of(node).fill();
  auto& back = node.add<Image>();
  back.bare = look.panel;
  auto& word = addText(node, key, {}, {300, 80}, 2 * look.large);
  word.colour = look.title;
  localize(word, "arena", key);
  skipPlainFields(node, {"slots"});
  return word;
}

void ArenaVSWindow::plain(Node& node) {
  showCloseBtn = false;
  // Near the lower edge, since the models are close together in portrait.
  auto& word = plainVersus(node, "versus").node();
  PlainParts::pin(word, {0.5f, 0}, {0, 76});
  vsEff = LevelEffects::addSparks(word, look.title);
  // Each side takes half the width, from 0 to 0.5 and from 0.5 to 1. Index 0 puts it ahead of the
  // caption, which was added first and would otherwise lie under the figures.
  for (auto [side, name, left] : {std::tuple(&vs_me, "me", 0.f), {&vs_other, "other", 0.5f}}) {
    *side = addPlain<ArenaVSWidget>(node, name);
    PlainParts::stretch((*side)->node(), {left, 0}, {left + 0.5f, 1});
    (*side)->node().setIndex(0);
  }
}

void ArenaVSWindow::Show(bool show) {
  auto battle = show ? getParam<Param>() : nullptr;
  // Without a parameter the sides keep what they had, and the sparks aren't started again.
  if (battle) {
    auto me = Session::teamId();
    for (auto& [side, isMe] : {std::pair(vs_me, true), {vs_other, false}})
      if (side) side->Set(*battle->getInfo(me, isMe), battle->getMonster(me, isMe));
    if (vsEff) {
      // Cleared between stop and play, so that no sparks of an earlier showing remain.
      vsEff->stop();
      vsEff->clear();
      vsEff->play();
    }
  }
  if (!show)
    for (auto& side : {vs_me, vs_other})
      if (side && side->modelViewer) side->modelViewer->Cleanup();
  WidgetWindow::Show(show);
}

// --- showdown

void ShowDownSingleVSWidget::Set(const Ref<AvatarGuildSchema>& who, const Ref<MonsterInfo>& unit) {
  if (modelViewer) modelViewer->LoadCharacter(unit, standing);
  SceneHelper::setActive(tmp_rank, false);
  if (!avatar) return;
  avatar->SetReqTeamId(who->teamId, who->teamName);
  avatar->SetAvatarInfo(who);
}

void ShowDownSingleVSWindow::plain(Node& node) {
  node.get<ShowDownSingleVSWindow>()->showCloseBtn = false;
  // Unlike in the duel, the caption stays where plainVersus() puts it, since no figures are laid
  // out here.
  vsEff = LevelEffects::addSparks(plainVersus(node, "allagainstall").node(), look.title);
}

}  // namespace Kelvo
