/*
 * Creates a tracker issue over HTTP in two stages. First the files are uploaded one by one, and
 * each successful reply supplies a token; then the issue is posted as JSON with these tokens in
 * `uploads`. The order matters, because the issue refers to its files by token.
 */
#include "Kelvo/platform/RedmineReporter.h"

#include "engine/net/HttpRequest.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/net/WebClientExtension.h"
#include "Kelvo/platform/InBackground.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

struct Issue : Record {
  Text project_id = "1", subject, description;
  int priority_id = 1;
  List<Ref<RedmineReporter::Attachment>> uploads = empty;
  FIELDS(project_id, subject, description, priority_id, uploads)
};
// Gives the JSON its outer object, as in {"issue": {"subject": "..."}}.
struct PostIssue : Record {
  Ref<Issue> issue = make<Issue>();
  FIELDS(issue)
};
struct Upload : Record {
  int id = 0;
  Text token;
  FIELDS(id, token)
};
struct UploadImageResult : Record {
  Ref<Upload> upload;
  FIELDS(upload)
};

// Only starts the request. The caller must await it before reading the error or the reply.
Ref<HttpRequest> post(const Text& address, const Secret<Text>& key, Bytes content, const Text& type) {
  auto request = make<HttpRequest>(address, "POST");
  request->headers.set("X-Redmine-API-Key", key.reveal());
  request->body = {std::move(content), type};
  request->start();
  return request;
}

// Leaves out a file that can't be uploaded.
Routine UploadFile(Ref<ErrorReportSetting> setting, ReportDocument::File file, Text type, Ref<Issue> issue) {
  // The tracker takes uploads as plain bytes of this type; the file's real type goes into the
  // attachment below.
  auto request = post(format(setting->uploadFileUrlFmt, urlEscape(file.name)), setting->apikey, file.content,
                      "application/octet-stream");
  co_await request;
  auto reply = request->error().isEmpty() ? JsonSerialize::deserializeFromJson<UploadImageResult>(
                                                WebClientExtension::readText(*request), false)
                                          : nullptr;
  // A reply without a token counts as a failure even if the request succeeded, since the issue
  // couldn't refer to the file.
  if (!reply || !reply->upload || reply->upload->token.isEmpty()) {
    Logger::warning(format("[DONTSEND]The attachment {0} couldn't be uploaded: {1}", file.name, request->error()));
    co_return;
  }
  auto attachment = issue->uploads.add(make<RedmineReporter::Attachment>());
  attachment->token = reply->upload->token;
  attachment->filename = file.name;
  attachment->content_type = type;
}

}  // namespace

RECORDS(RedmineReporter::Attachment, Issue, PostIssue, Upload, UploadImageResult)

Routine RedmineReporter::DoReportRoutine(Ref<ErrorReportSetting> setting, ReportDocument doc, Callback<bool> callback) {
  PostIssue all;
  // Shares the object with `all`, so what is filled in here and by UploadFile() becomes part of
  // the JSON.
  auto issue = all.issue;
  issue->project_id = setting->projectId;
  issue->subject = format("{0} - {1}", doc.subject, doc.reporterName);
  issue->description = doc.desc;
  if (!doc.screenShot.isEmpty()) co_await UploadFile(setting, {"screenshot.jpg", doc.screenShot}, "image/jpeg", issue);
  // Compressing is slow, so it runs in the background, on a copy of the document.
  auto zipped = inBackground([doc] { return doc.zipped(); });
  co_await zipped;
  for (auto& file : zipped->result) co_await UploadFile(setting, file, "application/zip", issue);

  auto json = JsonSerialize::serializeToJson(all);
  auto request = post(setting->uploadUrl, setting->apikey, Bytes(json.begin(), json.end()), "application/json");
  co_await request;
  if (!request->error().isEmpty()) Logger::warning("[DONTSEND]An issue couldn't be created: " + request->error().str());
  // Files that were left out don't count: the result is that of the last request.
  if (callback) callback(request->error().isEmpty());
}

}  // namespace Kelvo
