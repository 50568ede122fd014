#include "Kelvo/ui/GUIHelperText.h"

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Kelvo::GUIHelper {

std::string buildInt(int, bool) { return {}; }
void setInt(Live<Label>, int, bool) {}
std::string buildCount(int) { return {}; }
void setCount(Live<Label>, int) {}
void setLong(Live<Label>, int64_t, bool) {}
void setLevel(Live<Label>, int) {}
std::string getStrengthenString(int) { return {}; }
void setStrengthen(Live<Label>, int) {}
std::string getTierString(int) { return {}; }
void setTier(Live<Label>, int) {}
void setRange(Live<Label>, int64_t, int64_t) {}
void setRate(Live<Label>, int64_t, int64_t, bool) {}
void setRate(Live<Label>, int, int, std::string_view, std::string_view) {}
std::string buildFloat(float, int, bool) { return {}; }
void setFloat(Live<Label>, float, int, bool) {}
std::string buildPercent(float, int, bool) { return {}; }
void setPercent(Live<Label>, float, int, bool) {}
void setPercent2(Live<Label>, float, int) {}
void setParamToLocalString(Live<Label>, FormatArgs) {}
void setFormat(Live<Label>, FormatArgs) {}
void setFormat(Live<Label>, const Text&, const Text&, const FormatValue&) {}
void setFormat2(Live<Label>, const Text&, const FormatValue&) {}
bool RemoveTag(Text&) { return {}; }

}  // namespace Kelvo::GUIHelper
