/*
 * Collects automatic error reports in a queue, lets managers write their own in a form, and posts
 * both kinds as multipart uploads. Automatic reports pass a duplicate check and wait in waiting_,
 * which one routine empties report by report. Manager reports go from a touch gesture through a
 * screenshot to the form, whose callback hands the finished document to DoReport(). Both paths
 * meet there and in Upload(), which builds the body on another thread and then posts it. The
 * handles sending_ and opening_ keep either routine from running twice at the same time.
 */
#include "Kelvo/platform/ErrorReportModule.h"

#include <algorithm>

#include "engine/assets/Texture.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Input.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/ErrorReportUI.h"
#include "Kelvo/platform/LogWriter.h"
#include "Kelvo/platform/MaskSecrets.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- automatic reports

void ErrorReportModule::ReportAuto(const Text& subject, const Text& desc) {
  constexpr size_t most = 10;  // a text with a changing number counts as a new error each time
  // The limit is tested first, so a report dropped for lack of room isn't remembered as reported
  // and may get through later.
  if (waiting_.size() >= most || !reported_.add(subject + desc)) return;
  Logger::log("## [ReportAuto] " + subject);
  waiting_.push_back({maskSecrets(subject), maskSecrets(desc) + "\n\nStacktrace" + Error("").stack()});
  // A routine still at work finds the new entry by itself, as its loop tests waiting_ again after
  // each upload.
  if (!sending_ || sending_->done()) sending_ = start(sendWaiting());
}

Routine ErrorReportModule::sendWaiting() {
  while (!waiting_.empty()) {
    co_await frameDrawn();
    auto picture = GetScreenShot();
    co_await picture;
    auto next = std::move(waiting_.front());
    waiting_.pop_front();
    auto log = LogWriter::Instance;
    if (!log) continue;
    ReportDocument doc;
    doc.reporterName = ReporterName();
    doc.subject = next.subject;
    doc.desc = next.desc + "\n\n" + log->envText();
    doc.screenShot = picture->result;
    doc.attachments = {{"deepLog.txt", log->GetDeepLog()}};
    co_await DoReport(std::move(doc));
  }
}

// --- reports by managers

void ErrorReportModule::onFrame() {
  constexpr int fingers = 3;
  if (Session::IsManager() && std::ranges::count_if(input().touches(), &Touch::held) > fingers) ShowReportUI();
}

// The form exists only at the end of showForm(), so opening_ covers the frames before that, while
// the fingers are still held.
void ErrorReportModule::ShowReportUI() {
  if (!ErrorReportUI::instance && (!opening_ || opening_->done())) opening_ = start(showForm());
}

// Takes the screenshot first, since it would otherwise show the form.
Routine ErrorReportModule::showForm() {
  co_await frameDrawn();
  auto picture = GetScreenShot();
  co_await picture;
  auto log = LogWriter::Instance ? LogWriter::Instance->GetDeepLog() : "LogWriter.Instance is null";
  ErrorReportUI::Show(ReporterName(), errorReportSetting().canEditName, picture->result, log, [](ReportDocument doc) {
    // The form may stay open for long, so the module is looked up again when the report is handed
    // over.
    if (Instance)
      Instance->DoReport(std::move(doc), [](const Text& error) {
        Toast::ShowMsg(Toast::Key(error.isEmpty() ? "bugreported" : "bugreport.failed"));
      });
  });
}

// --- sending

// Whoever reads a transfer code can take over the account.
static bool isTransferCodeShown() {
  return LoginMappingKeyDisplayPopUp::instance || LoginMappingKeyLinkPopUp::instance;
}

Ref<Background<Bytes>> ErrorReportModule::GetScreenShot() {
  // The capture runs here, on the calling thread, when the lambda is created; just the JPEG
  // encoding moves to the background.
  return inBackground([picture = isTransferCodeShown() ? nullptr : captureScreen()] {
    return picture ? picture->toJpeg(25) : Bytes();
  });
}

Text ErrorReportModule::ReporterName() {
  if (errorReportSetting().canEditName) return ClientSaveData::LastReporterName.get();
  return Session::instance ? Session::teamName() : "NotLoggedIn";
}

const ErrorReportSetting& ErrorReportModule::errorReportSetting() {
  return *KelvoBuildSetting::currentSetting().errorReportSetting;
}

Handle ErrorReportModule::DoReport(ReportDocument doc, Callback<const Text&> callback, double timeout) {
  doc.stage = toText(KelvoBuildSetting::currentSetting().buildStage);
  doc.version = VersionCheckModule::appVersion();
  auto check = VersionCheckModule::Instance;
  return start(Upload(check ? check->ErrorReportUrl() : "", std::move(doc), std::move(callback), timeout));
}

// Runs on a background thread, so it works from its arguments alone and gets isManager from the
// caller, who reads the session.
static HttpBody bodyOf(const ReportDocument& doc, bool isManager) {
  List<HttpBody::Part> parts = empty;
  auto add = [&](const char* name, const Text& text) {
    auto bytes = bytesOf(text);
    parts.add({name, Bytes(bytes.begin(), bytes.end())});
  };
  add("isManager", isManager ? "True" : "False");
  add("stage", doc.stage);
  add("reporter", doc.reporterName.isEmpty() ? "none" : doc.reporterName);
  add("subject", doc.subject);
  add("desc", doc.desc);
  add("version", doc.version);
  if (!doc.screenShot.isEmpty()) parts.add({"screenshot.jpg", doc.screenShot, "screenshot.jpg", "image/jpeg"});
  for (auto& file : doc.zipped()) parts.add({file.name, file.content, file.name, "application/zip"});
  return HttpBody::multipart(parts);
}

Routine ErrorReportModule::Upload(Text url, ReportDocument doc, Callback<const Text&> callback, double timeout) {
  auto body = inBackground([doc, isManager = Session::IsManager()] { return bodyOf(doc, isManager); });
  co_await body;
  auto post = make<HttpRequest>(url, "POST");
  post->body = body->result;
  post->start();
  // The limit starts once the body is built, so slow zipping doesn't use it up.
  double end = frameTime.sinceStart + timeout;
  co_await until([=] { return post->done() || frameTime.sinceStart > end; });
  // An answer counts even if it came in the same frame as the time limit.
  Text error = post->done() ? post->error() : "no answer";
  post->dispose();
  if (!error.isEmpty()) Logger::warning("[DONTSEND]An error report couldn't be sent: " + error.str());
  if (callback) callback(error);
}

}  // namespace Kelvo
