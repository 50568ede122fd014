#pragma once
#include <concepts>

#include "engine/scene/Live.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/Number.h"

// Numbers and texts in the forms of the game. A label that is none stays so.
namespace Kelvo::GUIHelper {

std::string buildInt(int val, bool withComma);
void setInt(Live<Label> label, int val, bool withComma = true);
std::string buildCount(int val);  // x1,500; nothing for 0
void setCount(Live<Label> label, int val);
void setLong(Live<Label> label, int64_t val, bool withComma = true);
void setLevel(Live<Label> label, int lv);
std::string getStrengthenString(int strengthen);
void setStrengthen(Live<Label> label, int strengthen);
std::string getTierString(int tier);  // a picture of the label's sheet
void setTier(Live<Label> label, int tier);
void setRange(Live<Label> label, int64_t aval, int64_t bval);
void setRate(Live<Label> label, int64_t aval, int64_t bval, bool withSpace = true);
template <std::floating_point F>
void setRate(Live<Label> label, F aval, F bval) {  // whole numbers show
  setRate(label, toLong(aval), toLong(bval));
}
// What is missing shows in the two colours, codes without "#".
void setRate(Live<Label> label, int aval, int bval, std::string_view notenough1, std::string_view notenough2);
// With 0 to 5 decimals; with commas, only the whole number.
std::string buildFloat(float number, int places, bool withComma);
void setFloat(Live<Label> label, float number, int places, bool withComma = false);
void setFloat(Live<PlainLabel> label, float number, int places);
// Of a share. It is rounded to that many places, but shows one at most; setPercent2 shows them all, and never more than
// 100%.
bool hasDecimalPoint(float value);  // as players see it
std::string buildPercent(float rate, int places, bool limit100Percent = false);
void setPercent(Live<Label> label, float rate, int places, bool limit100Percent = false);
void setPercent2(Live<Label> label, float rate, int places);

// "MAX" at the end of the curve. The second finds the level; monsters go on filling the gauge in their last one.
void SetExp(const Text& type, GradeType grade, int level, int64_t totalExp, Live<Label> label, Live<Slider> gauge);
void SetExp(const Text& type, GradeType grade, int64_t totalExp, Live<Label> label, Live<Slider> gauge);

// Fills the places of a text, and corrects the particles of a Korean one.
Text fillText(const Text& pattern, const FormatArgs& args);
// Into the format that the label has in its template; where it has none, the bare values show.
void setParamToLocalString(Live<Label> label, FormatArgs args);
void setFormat(Live<Label> label, FormatArgs args);
void setFormat(Live<Label> label, const Text& category, const Text& key, const FormatValue& value);
void setFormat2(Live<Label> label, const Text& pattern, const FormatValue& value);

// Takes out the first tag, wherever it stands again. False when there is none.
bool RemoveTag(Text& text);
bool RemoveTagAndCRLF(Text& text);  // with a tag, all line ends go, too
void RemoveTagOfInput(TextInput& input);

}  // namespace Kelvo::GUIHelper
