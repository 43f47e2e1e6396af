#pragma once
#include "gacha/gacha.h"
#include "gacha/gacha_page.h"

// Result screen of a draw.
namespace Velnor {

enum class GachaResultAnswer { Finish, OneMore, Redraw, Commit };

// A drawn item: characters are shown as cards, stills as prints, anything else as an icon on a card or print.
class GachaRewardIconView : public TypedViewBase<Models::GachaItemObject> {
 public:
  Ref<Image> rewardIcon, back, frame;
  Ref<FactImage> attribute;
  Ref<Label> nameText;
  std::vector<Ref<Object>> stars;
  Ref<RewardIconView> thing;
  Ref<Object> isNewIcon, special, effectRare, effectSuperRare;  // `special` exists only in the layout for characters
  LAYOUT_OF(ViewBase, GachaRewardIconView, rewardIcon, back, frame, attribute, nameText, stars, thing, isNewIcon, special, effectRare,
            effectSuperRare);
  void Refresh(const Models::GachaItemObject& item) override;
  Tween Land(float delay);  // entrance animation; invisible until it starts

 private:
  void ShowCard(const Models::GachaItemObject& item, bool isThing);
  std::optional<Vec3> naturalScale;
  Subscription imageLoad;
};

// All results of a draw. A single one is shown large in the middle.
class GachaRewardView : public TypedViewBase<std::vector<Models::GachaItemObject>> {
 public:
  Ref<GachaRewardIconView> onceRewardIcon;
  std::vector<Ref<GachaRewardIconView>> tenRewardIcons;
  Ref<Object> rays;  // behind the rarest result
  LAYOUT_OF(ViewBase, GachaRewardView, onceRewardIcon, tenRewardIcons, rays);
  void Refresh(const std::vector<Models::GachaItemObject>& items) override;
  Task<> Arrive();  // entrance animation, one after another, the rarest last

 private:
  std::vector<Ref<GachaRewardIconView>> shown;
  std::size_t best = 0;
  bool isRare = false;
};

using ResultGachaButtonView = GachaButtonView;  // repeats the same draw

class GachaResultView : public ViewBase {
 public:
  Ref<GachaRewardView> characterRewardView, stillRewardView;
  Ref<Object> buttonView, confirmRoot;  // bottom bar; confirmRoot replaces it while the result can be redrawn
  Ref<GachaCurrencyListView> currencies;
  Ref<ResultGachaButtonView> oneMoreGachaButton;
  Ref<VelnorButton> finishButton, redrawButton, commitButton;
  Ref<Label> confirmMessage, warningMessage;
  LAYOUT_OF(ViewBase, GachaResultView, characterRewardView, stillRewardView, buttonView, confirmRoot, currencies, oneMoreGachaButton,
            finishButton, redrawButton, commitButton, confirmMessage, warningMessage);
  void Set(const std::vector<Models::GachaItemObject>& items, const GachaResultParameter& result);
  Task<> Arrive() { return shown->Arrive(); }

 private:
  void SetRedrawMessage(const std::vector<Models::GachaItemObject>& items);
  void SetOneMoreButton(const GachaResultParameter& result);
  Ref<GachaRewardView> shown;
};

class GachaResultPresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, GachaResultPresenter, view);
  void SetView(const std::vector<Models::GachaItemObject>& items, const GachaResultParameter& result);
  Task<> Show();       // fades in while the cards arrive; their entrance can last longer and doesn't block input
  Task<> CloseView();  // fades out first
  Task<> Arrival() const { return WaitUntil([this] { return !arrival.IsRunning(); }); }  // completes when all cards are shown
  Task<GachaResultAnswer> Answer() const;

 private:
  Ref<GachaResultView> view;
  Task<> arrival;
};

}  // namespace Velnor
