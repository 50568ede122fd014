/*
 * Reads and writes conversations of several lines, answers how they are displayed, and takes raw
 * rows into a table reduced to one language. In column format, a dialog syncs its id and then its
 * steps, each of which joins its voice files into a single cell. SetFromRawData() works on copies,
 * so that the raw rows stay complete.
 */
#include "KelvoBattleLib/tables/presentation/DialogTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/base/Split.h"

namespace KelvoBattleLib {

namespace {

// Splits a cell into files at each ';', including empty names. Ignores line breaks, since authors use them in long
// cells.
List<SoundPath> parseFiles(std::string text) {
  std::erase_if(text, [](char c) { return c == '\r' || c == '\n'; });
  List<SoundPath> files = empty;
  if (!text.empty())
    for (auto file : split(text, ";")) files.add(SoundPath(file));
  return files;
}

}  // namespace

void DialogData::Step::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  // An empty cell leaves the value as it is, so this makes Left the default for steps read from
  // columns.
  if (s.reading()) dialogType = DialogType::Left;
  SYNC(s, talkerL, tag, talkerName, talkerR, dialogType, msg, time, waitfor, btn, indicate, fullscreen,
       reversehighlight);
  Text files = join(voicefiles.convertAll([](auto& file) { return file.path(); }), ";");
  s.sync(files);
  if (s.reading()) voicefiles = parseFiles(files.str());
}

// The first line may also contain a step, but is written without one.
void DialogData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s.sync(id);
  auto onLines = lines(steps);
  onLines.withFirst = s.reading();
  s.sync(onLines);
}

int DialogData::getVoiceFileCount() const {
  return steps.sum([](auto& step) { return step->voicefiles.size(); });
}

void DialogData::SetNation(LanguageType nation) {
  for (auto& step : steps) asMutable(step).msg.SetNation(nation);
}

bool DialogTable::isRightTopDialog(const Text& dlg) const {
  auto row = Get(dlg);
  // The first step decides for the whole dialog.
  if (!row || row->steps.isEmpty()) return false;
  auto type = row->steps[0]->dialogType;
  return type == DialogType::RightTop || type == DialogType::RightTop_;
}

bool DialogTable::shouldWait(const List<Text>& dlgs) const {
  return dlgs.any([&](auto& dlg) {
    auto row = Get(dlg);
    // An unknown dialog counts as one to wait for, but a dialog without steps doesn't. RightTop_
    // also causes a wait, although isRightTopDialog() treats it like RightTop.
    return !row || row->steps.any([](auto& step) { return step->dialogType != DialogType::RightTop; });
  });
}

void DialogTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<DialogData>(dynamic_cast<const DialogData&>(csvData));
  // The copied row still refers to the steps of the raw row. SetNation() changes steps in place,
  // so without this copy it would remove texts from the raw row too.
  for (auto& step : row->steps) step = make<DialogData::Step>(*step);
  row->SetNation(supportedLanguage(nation));
  Remove(row->id);
  Add(std::move(row));
}

}  // namespace KelvoBattleLib
