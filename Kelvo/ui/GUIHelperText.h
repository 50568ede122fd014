#pragma once
#include <concepts>

#include "engine/scene/Live.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/Number.h"

// Formats numbers and texts as the game shows them. Null labels are ignored.
namespace Kelvo::GUIHelper {

void setText(Live<PlainLabel> label, const Text& text);
std::string buildInt(int val, bool withComma);
void setInt(Live<Label> label, int val, bool withComma = true);
std::string buildCount(int val);  // "x1,500"; empty for 0
void setCount(Live<Label> label, int val);
void setLong(Live<Label> label, int64_t val, bool withComma = true);
void setLevel(Live<Label> label, int lv);
std::string getStrengthenString(int strengthen);
void setStrengthen(Live<Label> label, int strengthen);
std::string getTierString(int tier);  // tag of the tier's icon in the label's sprite sheet
void setTier(Live<Label> label, int tier);
void setRange(Live<Label> label, int64_t aval, int64_t bval);
void setRate(Live<Label> label, int64_t aval, int64_t bval, bool withSpace = true);
template <std::floating_point F>
void setRate(Live<Label> label, F aval, F bval) {  // shown as whole numbers
  setRate(label, toLong(aval), toLong(bval));
}
// If aval is less than bval, the two numbers are shown in these colours (hex without "#").
void setRate(Live<Label> label, int aval, int bval, std::string_view notenough1, std::string_view notenough2);
// Shows 0 to 5 decimals, or only the whole number if withComma is set.
std::string buildFloat(float number, int places, bool withComma);
void setFloat(Live<Label> label, float number, int places, bool withComma = false);
void setFloat(Live<PlainLabel> label, float number, int places);
// Formats a ratio: 0.5 is "50%". The percentage is rounded to this many places, but shows one decimal at most.
// setPercent2() shows all of them, and never more than 100%.
bool hasDecimalPoint(float value);  // whether the number has decimals when formatted
std::string buildPercent(float rate, int places, bool limit100Percent = false);
void setPercent(Live<Label> label, float rate, int places, bool limit100Percent = false);
void setPercent2(Live<Label> label, float rate, int places);

// Shows the experience within the level, or "MAX" at the last level. The second overload finds the level itself; for
// monsters, it still fills the gauge at the last level.
void SetExp(const Text& type, GradeType grade, int level, int64_t totalExp, Live<Label> label, Live<Slider> gauge);
void SetExp(const Text& type, GradeType grade, int64_t totalExp, Live<Label> label, Live<Slider> gauge);

// Replaces the placeholders of a text, and corrects the particles in Korean.
Text fillText(const Text& pattern, const FormatArgs& args);
// Inserts the values into the format of the label's LabelLocalFormat. Without one, shows the values alone.
void setParamToLocalString(Live<Label> label, FormatArgs args);
void setFormat(Live<Label> label, FormatArgs args);
void setFormat(Live<Label> label, const Text& category, const Text& key, const FormatValue& value);
void setFormat2(Live<Label> label, const Text& pattern, const FormatValue& value);

// Removes the first tag and all its repetitions. Returns false if there is no tag.
bool RemoveTag(Text& text);
bool RemoveTagAndCRLF(Text& text);  // also removes all line breaks, but only if there is a tag
void RemoveTagOfInput(TextInput& input);

}  // namespace Kelvo::GUIHelper
