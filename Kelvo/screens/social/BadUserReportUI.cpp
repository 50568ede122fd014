#include "Kelvo/screens/social/BadUserReportUI.h"

#include "engine/play/Tween.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(BadUserReportUI)

void BadUserReportUI::plain(Node& node) {
  node.name = "ReportAPlayerWindow";  // the name gives it the plain look of a window
  PlainParts::addCanvas(node, 930);
  reporterName = addPlain<TextInput>(node, "You");
  badUserName = addPlain<TextInput>(node, "Player to report");
  description = addPlain<TextInput>(node, "What did they do?");
  for (auto& field : {reporterName, badUserName}) {
    field->hint = nullptr;  // keeps the hint visible as the caption of the name
    field->label->side = TextSide::Right;
  }
  description->manyLines = true;
  Rect::of(description->node()).setSize({look.column, 4 * look.line});
  skipPlainFields(node, {"btnClose"});  // btnCancel does the same
}

// --- reporter

Text BadUserReportUI::ReporterName() { return Session::getTeamInfo() ? Session::teamName() : "NotLoggedIn"; }
uint64_t BadUserReportUI::ReporterId() { return Session::teamId(); }
bool BadUserReportUI::IsMyUserInfo(const Text& badUserName, uint64_t badUserId) {
  return badUserName == ReporterName() || badUserId == ReporterId();
}

// --- form

Routine BadUserReportUI::Show(Text badUserName, uint64_t badUserId, Callback<> onSubmitReported,
                              Callback<> onSubmitCanceled) {
  co_await frameDrawn();
  auto picture = ErrorReportModule::GetScreenShot();
  co_await picture;
  auto form = Show(ReporterName(), ReporterId(), badUserName, badUserId, picture->result, std::move(onSubmitReported),
                   std::move(onSubmitCanceled));
  if (!form) co_return;
  form->node().setActive(false);
  co_await nextFrame();
  SceneHelper::setActive(form, true);
}

Live<BadUserReportUI> BadUserReportUI::Show(const Text& reporterName, uint64_t reporterId, const Text& badUserName,
                                            uint64_t badUserId, const Bytes& screenshot, Callback<> onSubmitReported,
                                            Callback<> onSubmitCanceled) {
  if (!AssetLoader::Instance) return nullptr;
  auto form = AssetLoader::Instance->LoadUI<BadUserReportUI>(ResourcePath("ui/BadUserReportUI"), nullptr, false);
  if (!form) return nullptr;
  for (auto& [field, name] : {std::pair(form->reporterName, reporterName), {form->badUserName, badUserName}}) {
    field->setText(name);
    GUIHelper::SetInteractable(field, false);
  }
  form->reporterId_ = reporterId;
  form->badUserId_ = badUserId;
  form->screenshot_ = screenshot;
  form->onSubmitReported_ = std::move(onSubmitReported);
  form->onSubmitCanceled_ = std::move(onSubmitCanceled);
  return form;
}

void BadUserReportUI::onWake() {
  Layer::add(node(), *this, &BadUserReportUI::OnCancel);
  GUIHelper::AddButtonHandler(btnSubmit, *this, &BadUserReportUI::OnSubmit);
  GUIHelper::AddButtonHandler(btnCancel, *this, &BadUserReportUI::OnCancel);
  GUIHelper::AddButtonHandler(btnClose, *this, &BadUserReportUI::OnCancel);
}

void BadUserReportUI::OnCancel() {
  auto callback = onSubmitCanceled_;
  destroy(node());
  if (callback) callback();
}

// Returns whether all fields are filled in, and shakes the first empty one.
bool BadUserReportUI::isComplete() {
  for (auto& [field, strength] : {std::pair(reporterName, 2.f), {badUserName, 10.f}, {description, 10.f}}) {
    if (!field->text().isEmpty()) continue;
    finishTweens(&field->node());
    tweenShake(field->node(), {strength, strength, 0}, 1);
    return false;
  }
  return true;
}

void BadUserReportUI::OnSubmit() {
  if (!isComplete()) return;
  ReportDocument document;
  document.reporterName = reporterName->text();
  document.subject = "[BAD USER] " + badUserName->text();
  document.desc = description->text();
  document.screenShot = screenshot_;
  auto onReported = [callback = onSubmitReported_] {
    Toast::ShowMsg(Toast::Key("bugreported"));
    if (callback) callback();
  };
  auto onFailure = [callback = onSubmitCanceled_] {
    Toast::ShowMsg(Toast::Key("bugreport.failed"));
    if (callback) callback();
  };
  destroy(node());
  SubmitReport(reporterId_, badUserId_, std::move(document), onReported, onFailure);
}

void BadUserReportUI::SubmitReport(uint64_t reporterId, uint64_t badUserId, ReportDocument document,
                                   Callback<> onReported, Callback<> onFailure) {
  constexpr double timeout = 30;  // seconds
  auto check = VersionCheckModule::Instance;
  auto url = check ? check->ErrorReportUrl() : Text("");
  Logger::log(">> Upload BadUserReport START: url=" + url);
  auto onEnd = [=](const Text& error) {
    Logger::log(">> Upload BadUserReport END: url=" + url);
    if (!error.isEmpty()) Logger::log(">> Bad User Report failed : " + error);
    auto& callback = error.isEmpty() ? onReported : onFailure;
    if (callback) callback();
  };
  if (auto reports = ErrorReportModule::Instance) reports->DoReport(std::move(document), onEnd, timeout);
  auto request = make<BadUserReport>();
  request->reporterId = reporterId;
  request->badUserId = badUserId;
  NetMsgExtension::Request(request);
}

}  // namespace Kelvo
