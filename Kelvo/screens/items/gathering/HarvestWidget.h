#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct ResourceData;
}

namespace Kelvo {

// Shows the progress of gathering, or of other work that takes time. Then it shows the gathered items and the gained
// job experience.
class HarvestWidget : public Component {
 public:
  TexturePath texPathFishing{"Images/craft_icon/icon_craft_fishing_grade_1.png"};
  TexturePath texPathHerbalism{"Images/craft_icon/icon_craft_herbalism_grade_1.png"};
  TexturePath texPathMining{"Images/craft_icon/icon_craft_mining_grade_1.png"};
  Live<Node> objJob, objOther;  // for work that gives job experience, and for all other work
  float textWidthMargin = 0;
  Live<Slider> sliderOther;
  Live<Rect> rtSliderOhter;  // resized to the width of its text
  Live<Label> tmpOtherSystemMsg;
  Live<Slider> sliderJob, sliderJobExp;
  Live<Image> imgJobIcon;
  Live<Label> tmpJobSystemMsg, tmpJobLevel;
  Live<Image> resourceIcon;
  Live<Label> tmpItemCount;
  FIELDS(texPathFishing, texPathHerbalism, texPathMining, objJob, objOther, textWidthMargin, sliderOther, rtSliderOhter,
         tmpOtherSystemMsg, sliderJob, sliderJobExp, imgJobIcon, tmpJobSystemMsg, tmpJobLevel, resourceIcon,
         tmpItemCount)
  void plain(Node& node);

  Ref<RewardInfo> rewardInfo;  // items that were gathered last
  void show(float harvestTime, Entity* target, const Text& message);
  void show(float harvestTime, const Text& message);
  // After a success, the widget stays open until the gained experience has been animated.
  void hide(bool finished, bool success);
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

  Ptr<const ResourceData> data_;  // the resource that is gathered, or null for other work
  float harvestTime_ = 0;
  double startedAt_ = 0;
  int jobLevel_ = 0;  // the level that is shown
  Handle growing_;
  bool staysOpen_ = false;  // true while growing_ runs
};

}  // namespace Kelvo
