#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct ResourceData;
}

namespace Kelvo {

// Progress of gathering, or of other work that takes time. Then it shows what the hero has got, and how much his trade
// has grown.
class HarvestWidget : public Component {
 public:
  TexturePath texPathFishing{"Images/craft_icon/icon_craft_fishing_grade_1.png"};
  TexturePath texPathHerbalism{"Images/craft_icon/icon_craft_herbalism_grade_1.png"};
  TexturePath texPathMining{"Images/craft_icon/icon_craft_mining_grade_1.png"};
  Live<Node> objJob, objOther;  // for who learns a trade by it, and for all other work
  float textWidthMargin = 0;
  Live<Slider> sliderOther;
  Live<Rect> rtSliderOhter;  // is as wide as its text
  Live<Label> tmpOtherSystemMsg;
  Live<Slider> sliderJob, sliderJobExp;
  Live<Image> imgJobIcon;
  Live<Label> tmpJobSystemMsg, tmpJobLevel;
  Live<Image> resourceIcon;
  Live<Label> tmpItemCount;
  FIELDS(texPathFishing, texPathHerbalism, texPathMining, objJob, objOther, textWidthMargin, sliderOther, rtSliderOhter,
         tmpOtherSystemMsg, sliderJob, sliderJobExp, imgJobIcon, tmpJobSystemMsg, tmpJobLevel, resourceIcon,
         tmpItemCount)
  static void plain(Node& node);

  Ref<RewardInfo> rewardInfo;  // of what he gathered last
  void show(float harvestTime, Entity* target, const Text& message);
  void show(float harvestTime, const Text& message);
  void hide(bool finished, bool success);  // with success it stays until the trade has grown
  void dropJobExp() { staysOpen_ = false; }

  void onFrame() override;
  void onDisable() override;

 private:
  void begin(float harvestTime);
  void showJob(const Text& message);
  void showOther(const Text& message);
  void showLevel();
  void showGain();
  bool hasJob() const;
  Routine growJobExp();

  Ptr<const ResourceData> data_;  // what he gathers, if it is a resource
  float harvestTime_ = 0;
  double startedAt_ = 0;
  int jobLevel_ = 0;  // that is shown
  Handle growing_;
  bool staysOpen_ = false;  // while that runs
};

}  // namespace Kelvo
