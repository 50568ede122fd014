#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/core/LocalStringMgr.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

// Numbers and texts in the forms of the game. A label that is none stays so.
namespace Kelvo::GUIHelper {

std::string buildInt(int val, bool withComma);
void setInt(Live<Label> label, int val, bool withComma = true);
std::string buildCount(int val);
void setCount(Live<Label> label, int val);
void setLong(Live<Label> label, int64_t val, bool withComma = true);
void setLevel(Live<Label> label, int lv);
std::string getStrengthenString(int strengthen);
void setStrengthen(Live<Label> label, int strengthen);
std::string getTierString(int tier);
void setTier(Live<Label> label, int tier);
void setRange(Live<Label> label, int64_t aval, int64_t bval);
void setRate(Live<Label> label, int64_t aval, int64_t bval, bool withSpace = true);
// What is missing shows in the two colours, codes without "#".
void setRate(Live<Label> label, int aval, int bval, std::string_view notenough1, std::string_view notenough2);
std::string buildFloat(float number, int places, bool withComma);
void setFloat(Live<Label> label, float number, int places, bool withComma = false);
std::string buildPercent(float rate, int places, bool limit100Percent = false);
void setPercent(Live<Label> label, float rate, int places, bool limit100Percent = false);
void setPercent2(Live<Label> label, float rate, int places);

void setParamToLocalString(Live<Label> label, FormatArgs args);  // where the label has a format of its own
void setFormat(Live<Label> label, FormatArgs args);
void setFormat(Live<Label> label, const Text& category, const Text& key, const FormatValue& value);
void setFormat2(Live<Label> label, const Text& pattern, const FormatValue& value);

bool RemoveTag(Text& text);

}  // namespace Kelvo::GUIHelper
