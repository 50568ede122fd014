/*
 * Fills a row about a player, first with the name the caller knows and then with the record. Set()
 * notes the player's id and asks AvatarManager, which may call back at once or after a reply; both
 * this callback and OnAvatarInfo(), which goes through the listed widgets, lead to
 * SetAvatarInfo(). Both compare the id, because rows are reused and a late reply may belong to the
 * previous player. The last record stays in info_ for the marks and the clicks. plain() builds the
 * row in code.
 */
#include "Kelvo/ui/game/AvatarWidget.h"

#include "engine/ResetAtStart.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/ChaoDescTool.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AvatarWidget)

using SceneHelper::setActive;

static constexpr float textLeft = look.icon + 2 * look.gap;

// The photo is on the left, with two lines beside it: name and level, guild and class.
void AvatarWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{340, look.icon + look.gap};
  setFixedLayout(node, size);
  Photo = addPlain<PhotoWidget>(node, "Photo");
  pin(Photo->node(), {0, 0.5f}, {look.gap / 2, 0});
  chaoMark = addPlain<ChaoMarkWidget>(Photo->node(), "chaoMark");
  stretch(chaoMark->node(), {0, 0.65f}, {0.35f, 1});
  // A line is half the row high. Those that start at the left edge are moved right to clear the
  // photo.
  auto line = [&](const char* name, float low, float left, float right, TextSide side) -> Live<Label> {
    return addLine(node, name, {left, low}, {right, low + 0.5f}, left == 0 ? textLeft : 0, look.gap, side);
  };
  tmp_name = line("tmp_name", 0.45f, 0, 0.72f, TextSide::Left);
  tmp_name->setSize(look.normal);
  tmp_level = line("tmp_level", 0.45f, 0.72f, 1, TextSide::Right);
  guildMark = addPlain<GuildMarkWidget>(node, "guildMark");
  guildMark->setNative = false;
  Rect::of(guildMark->node()).setSize({20, 20});
  pin(guildMark->node(), {0, 0}, {textLeft, 8});
  constexpr float guildShare = 0.64f;  // of the width; the rest is for the class
  tmp_guildname = line("tmp_guildname", 0.02f, 0, guildShare, TextSide::Left);
  // Leaves room for the guild mark: it starts at textLeft and is 20 wide, so the text begins 4
  // units after it.
  stretch(tmp_guildname->node(), {0, 0.02f}, {guildShare, 0.52f}, {textLeft + 24, 0}, {look.gap / 2, 0});
  classWidget = addPlain<MonsterClassWidget>(node, "classWidget");
  stretch(classWidget->node(), {guildShare, 0.02f}, {1, 0.52f}, {look.gap / 2, 0}, {look.gap, 0});
  classWidget->tmp_label->setSize(look.small);
  classWidget->tmp_label->side = TextSide::Right;
  for (auto& label : {tmp_name, tmp_guildname, classWidget->tmp_label}) shrinkToFit(*label);
  // showMarks() creates the first two on demand and addPlainLastLogin() the third.
  skipPlainFields(node, {"imgGender", "imgNation", "tmp_lastLoginTime", "noGuild", "leaderMark", "loading"});
}

// Needs the parts from plain(), including the class widget, so call it before removePlainClass().
void AvatarWidget::addPlainLastLogin() {
  using namespace PlainParts;
  // Three lines instead of two: name and level take the top third, guild and class the middle one,
  // the last login the bottom one.
  constexpr float line = 1 / 3.f;
  auto move = [](Component& part, float low) {
    auto& rect = Rect::of(part.node());
    rect.setAnchors({rect.anchorMin().x, low}, {rect.anchorMax().x, low + line});
  };
  move(*tmp_name, 2 * line);
  move(*tmp_level, 2 * line);
  move(*tmp_guildname, line);
  move(*classWidget, line);
  pin(guildMark->node(), {0, 0.5f}, {textLeft, 0});
  tmp_lastLoginTime = addLine(node(), "tmp_lastLoginTime", {0, 0}, {1, line}, textLeft, look.gap);
  addCaption(*tmp_lastLoginTime, "GuildWindow", "seen");
}

void AvatarWidget::removePlainClass() {
  destroyNow(classWidget->node());
  auto& guild = Rect::of(tmp_guildname->node());
  // Only the right edge changes, so this works for the layout with two lines and with three.
  guild.setAnchors(guild.anchorMin(), {1, guild.anchorMax().y});
}

void AvatarWidget::onWake() {
  if (Photo) GUIHelper::AddButtonHandler(Live<Node>(Photo->node()), *this, &AvatarWidget::OnPhotoClicked);
  // Checked once here, so the click handler exists only if the player is a manager when the widget
  // wakes.
  if (tmp_name && Session::IsManager())
    GUIHelper::AddButtonHandler(Live<Node>(tmp_name->node()), *this, &AvatarWidget::OnCheatClick);
}

// --- selecting the player

static std::vector<Live<AvatarWidget>>& activeAvatarWidgets = resetAtStart();

void AvatarWidget::Set(uint64_t teamId, const Text& teamName, bool setClear, bool isSameServerAvatar) {
  isSameServerAvatar_ = isSameServerAvatar;
  // Must come before Get(), which may call OnRequestCompleted() at once: with the old id still
  // there, the cached record would be ignored.
  SetReqTeamId(teamId, teamName);
  if (setClear) ClearAvatarInfo();
  bool isKnown = AvatarManager::Get(teamId, node(), whileAlive(*this, &AvatarWidget::OnRequestCompleted));
  if (!isKnown) ClearAvatarInfo();
}

void AvatarWidget::SetReqTeamId(uint64_t teamId, const Text& teamName) {
  if (teamId != std::exchange(reqTeamId_, teamId)) {  // a reused row must not show the previous player
    // Without a record, a tap on the photo opens no info window, so it can't open the previous
    // player's.
    info_ = nullptr;
    if (Photo) Photo->Clear();
    setActive(imgGender, false);
  }
  SetTeamName(teamName);
  // Listed once, at the first player. A widget leaves the list only after its destruction, which
  // OnAvatarInfo() notices.
  if (!std::exchange(isListed_, true)) activeAvatarWidgets.push_back(*this);
}

void AvatarWidget::OnRequestCompleted(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar) {
  if (teamId == reqTeamId_) SetAvatarInfo(avatar);
}

void AvatarWidget::OnAvatarInfo(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar) {
  std::erase_if(activeAvatarWidgets, [](auto& widget) { return !widget; });
  // Walks a copy and checks each widget again, so the loop stays valid if an update adds a row to
  // the list or destroys one.
  for (auto& widget : std::vector(activeAvatarWidgets))
    if (widget && widget->reqTeamId_ == teamId) widget->SetAvatarInfo(avatar);
}

// --- showing the record

void AvatarWidget::SetTeamName(const Text& teamName) {
  setActive(tmp_name, !teamName.isEmpty());
  if (tmp_name && !teamName.isEmpty()) tmp_name->setText(teamName);
}

void AvatarWidget::ClearAvatarInfo() {
  setActive(loading, false);
  setActive(imgNation, false);
  setActive(tmp_level, false);
  setActive(classWidget, false);
  if (tmp_lastLoginTime) UITimeUpdater::Clear(tmp_lastLoginTime);
  if (tmp_guildname) tmp_guildname->setText("");
  setActive(guildMark, false);
  setActive(noGuild, true);
  setActive(leaderMark, false);
  if (chaoMark) chaoMark->Set({});
}

void AvatarWidget::SetAvatarInfo(const Ref<AvatarGuildSchema>& info) {
  if (!info) {
    SetTeamName(translated("Deleted"));
    return ClearAvatarInfo();
  }
  // Set before showMarks(), which reads it.
  info_ = info;
  setActive(loading, false);
  if (Photo) showMarks();
  setActive(tmp_level, true);
  if (levelNumberOnly)
    GUIHelper::setInt(tmp_level, info->level);
  else
    GUIHelper::setLevel(tmp_level, info->level);

  setActive(tmp_name, !info->teamName.isEmpty());
  if (tmp_name && !info->teamName.isEmpty()) {
    auto name = ChaoDescTool::ConvertTextToColorText(info->teamName, info->chaoGrade, true, "ffffff");
    auto format = tmp_name->node().get<LabelLocalFormat>();
    if (format && !format->textSetByCode)
      format->setParams({name});
    else
      tmp_name->setText(name);
  }
  setActive(classWidget, true);
  if (classWidget) classWidget->Set(info->raceType);
  // A login time of 0 counts as none and clears the label.
  if (tmp_lastLoginTime && info->lastLoginTime)
    UITimeUpdater::SetElapsedTime(tmp_lastLoginTime, info->lastLoginTime, true);
  else if (tmp_lastLoginTime)
    UITimeUpdater::Clear(tmp_lastLoginTime);

  bool hasGuild = info->guildId != 0, hasName = !info->guildName.isEmpty();
  setActive(tmp_guildname, hasGuild);
  if (tmp_guildname && hasGuild && hasName) tmp_guildname->setText(info->guildName);
  setActive(guildMark, hasGuild);
  if (guildMark && hasGuild && hasName) guildMark->Set(info->guildId, info->guildMark);
  setActive(noGuild, !hasGuild);
  setActive(leaderMark, IsLeader);
  if (chaoMark) chaoMark->Set(info->chaoGrade);
}

// --- photo and marks in its corners

TexturePath AvatarWidget::GetGenderIcon(int gender) {
  static const TexturePath icons[] = {TexturePath(maleDefault), TexturePath(femaleDefault), TexturePath(otherDefault)};
  // The index is 0 for man, 1 for women and 2 for other; -1 or 3 gives an empty path.
  return gender >= 0 && gender < int(std::size(icons)) ? icons[gender] : TexturePath();
}

// The corners are shares of the photo, from bottom left to top right: {0.7, 0} and {1, 0.3} cover
// 30% of its width and height at the bottom right. With a size delta of zero the mark scales with
// the photo.
Image& AvatarWidget::addMark(const char* name, const Vector2& low, const Vector2& high) {
  auto& image = create(name, &Photo->node()).add<Image>();
  // Otherwise the mark could catch taps meant for the photo.
  image.hitTarget = false;
  auto& rect = image.rect();
  rect.setPivot({1, 1});
  rect.setAnchors(low, high);
  rect.setAnchoredPos({-1, 1});
  rect.setSizeDelta({});
  return image;
}

// Needs Photo and info_. A mark is created for the first player who needs it and then kept, only
// hidden for others.
void AvatarWidget::showMarks() {
  auto& info = *info_;
  Photo->Set(info_);
  if (info.gender >= 0) {
    if (!imgGender) imgGender = addMark("gender", {0.7f, 0}, {1, 0.3f});
    GUIHelper::setSprite(imgGender, GetGenderIcon(info.gender));
  }
  setActive(imgGender, info.gender >= 0);
  if (info.nation >= 0 && !isKorean(KelvoBuildSetting::runtimeStage())) {
    if (!imgNation) {
      auto& image = addMark("nation", {0.6f, 0.6f}, {1, 1});
      imgNation = image.node().add<NationWidget>();
      imgNation->img = image;
    }
    imgNation->Set(info.GetNation());
  } else {
    setActive(imgNation, false);
  }
  // Called for online players too, to take the gray off a reused row.
  GUIHelper::setGrayScale(Photo->img, setGrayOnOffline && !info.online);
}

// --- clicks

void AvatarWidget::OnPhotoClicked() {
  if (!showOtherInfoWindow) return;
  if (!isSameServerAvatar_) return Toast::ShowMsg(Toast::Key("userinfo.notsameserver"));  // no record ever comes
  if (info_) MainUI::showOtherChrInfo(info_->teamId);
}

// For managers: several quick clicks on the name offer to inspect the player.
void AvatarWidget::OnCheatClick() {
  // click() comes first, so that clicks count even before the record is there.
  if (!cheatClick_.click() || !info_) return;
  // The id is copied into the callback, because the row may show another player by the time the
  // manager agrees.
  MessageWindow::ask(format("inspect {0}", info_->teamName), [id = info_->teamId] {
    auto request = make<CheatServerCommand>();
    request->cmd = "inspect";
    request->arg0 = format("{0}", id);
    NetMsgExtension::Request(request, [](CheatServerCommand::Result& reply) { Toast::ShowMsg(reply.msg); });
  });
}

}  // namespace Kelvo
