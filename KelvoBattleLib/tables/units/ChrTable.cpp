/*
 * Completes the rows of units after loading and links each to its model. Raw rows first get their
 * hero numbers and the ids inherited from a base unit; only then can FindModels look up the right
 * modelId.
 */
#include "KelvoBattleLib/tables/units/ChrTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ChrData)
TABLES(ChrTable)

RaceType ChrData::GetSeqId() const {
  // The name "None" in the table says there are no animations, while an empty cell means the
  // unit's own id.
  static const RaceType noAnimations("None");
  if (seqId == noAnimations) return {};
  return seqId.isAbsent() ? id : seqId;
}

const ChrModelData& ChrData::model() const {
  static const ChrModelData none;
  return model_ ? *model_ : none;
}

void ChrTable::OnPostLoadData(bool fromRawFiles) {
  if (fromRawFiles) completeRows();  // binary rows already contain this
  // model_ is not among the FIELDS, so it must be looked up after binary loads too.
  if (auto models = Data::table<ChrModelTable>()) FindModels(*models);
}

void ChrTable::completeRows() {
  heroDatas = empty;
  for (auto& row : mutableRows()) {
    if (row->hero()) {
      heroDatas.add(row->id);
      // Taken after the add, so the first hero gets 1. This replaces the flag read from the table.
      row->heroIdx = heroDatas.size();
    }
    // A variant such as Wolf@ice takes the ids it leaves empty from Wolf; ids that are set stay.
    if (auto base = row->id.base(); !base.isAbsent())
      for (auto* source : {&row->seqId, &row->skillId, &row->modelId})
        if (source->isAbsent()) *source = base;
  }
}

void ChrTable::FindModels(const ChrModelTable& models) {
  for (auto& row : mutableRows()) row->model_ = models.Get(row->GetModelId());
}

void ChrTable::sync(ISynchronizer& s) {
  DataTable::sync(s);
  s("heroDatas", heroDatas);
}

}  // namespace KelvoBattleLib
