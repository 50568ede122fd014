#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {

// The picture of a field or an attribute.
struct ImgData : CSVTableData {
  Text id;
  TexturePath img;
  bool isValid() const { return !id.isEmpty(); }
  FIELDS(id, img)
};
struct ImgTable : DataTable<ImgData> {
  // Returns an empty path if there is no row.
  TexturePath getFieldImg(const Text& id) const;
  TexturePath getAttrImg(AttributeType attr) const { return getFieldImg(TovakCoreLib::toText(attr)); }
};

struct ImgRewardBoxItem : Record {
  TexturePath img;
  Text type;
  bool open = false;
  bool isNull() const { return type.isEmpty(); }
  FIELDS(img, type, open)
};

// The images that are shown next to a store offer.
struct ImgRewardBoxData : CSVTableDataMultiLine {
  Text id;
  List<Ref<const ImgRewardBoxItem>> items = empty;
  FIELDS(id, items)

  bool IsOpend(int index) const { return items.has(index) && items[index]->open; }
};
struct ImgRewardBoxTable : DataTable<ImgRewardBoxData> {};

}  // namespace KelvoBattleLib
