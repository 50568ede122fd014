/*
 * Shows the report form and turns its fields into a ReportDocument. Show() loads the form and
 * stores the screenshot, log and callback given by the caller; OnReport() checks the fields,
 * closes the form and passes the document to that callback. The static instance marks the open
 * form and is cleared in Close().
 */
#include "Kelvo/platform/ErrorReportUI.h"

#include "engine/play/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/platform/LogWriter.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ErrorReportUI)

Live<ErrorReportUI> ErrorReportUI::Show(const Text& reporterName, bool canEditName, const Bytes& screenshot,
                                        const Text& deepLog, Callback<ReportDocument> callback) {
  if (instance || !AssetLoader::Instance) return nullptr;
  instance = AssetLoader::Instance->LoadUI<ErrorReportUI>(ResourcePath("ui/ErrorReportUI"), nullptr, false);
  if (!instance) return nullptr;
  auto& form = *instance;
  form.screenshot_ = screenshot;
  form.deepLog_ = deepLog;
  form.callback_ = std::move(callback);
  form.reporterName->setText(reporterName);
  GUIHelper::SetInteractable(form.reporterName, canEditName);
  return instance;
}

void ErrorReportUI::onWake() {
  Layer::add(node(), *this, &ErrorReportUI::Close);
  GUIHelper::AddButtonHandler(Btn_Report, *this, &ErrorReportUI::OnReport);
  GUIHelper::AddButtonHandler(Btn_Cancel, *this, &ErrorReportUI::Close);
}

void ErrorReportUI::Close() {
  // Cleared at once, so Show() can open another form without waiting for the node to go.
  instance = nullptr;
  destroy(node());
}

void ErrorReportUI::OnReport() {
  // Stops at the first empty field, name before subject, and shakes it; the description may stay
  // empty.
  for (auto& [field, strength] : {std::pair(reporterName, 2.f), {subject, 10.f}}) {
    if (!field->text().isEmpty()) continue;
    // Ends a shake that is still running, so that the new one starts from the field's resting
    // place.
    finishTweens(&field->node());
    tweenShake(field->node(), {strength, strength, 0}, 1);
    return;
  }
  ClientSaveData::LastReporterName.set(reporterName->text());
  ReportDocument doc;
  doc.reporterName = reporterName->text();
  doc.subject = subject->text();
  doc.desc = desc->text() + " \n\n " + (LogWriter::Instance ? LogWriter::Instance->envText() : "");
  doc.screenShot = screenshot_;
  doc.attachments = {{"deepLog.txt", deepLog_}};
  // Copied, because Close() destroys the component that owns callback_.
  auto callback = callback_;
  Close();
  if (callback) callback(doc);
}

void ErrorReportUI::plain(Node& node) {
  PlainParts::addCanvas(node, 930);
  reporterName = addPlain<TextInput>(node, "Reporter");
  subject = addPlain<TextInput>(node, "Subject");
  desc = addPlain<TextInput>(node, "What happened?");
  desc->manyLines = true;
  Rect::of(desc->node()).setSize({look.column, 4 * look.line});
}

}  // namespace Kelvo
