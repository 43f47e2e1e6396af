#pragma once
#include "gacha/gacha.h"
#include "gacha/gacha_page.h"

// What a draw gave, and what comes next.
namespace Velnor {

enum class GachaResultAnswer { Finish, OneMore, Redraw, Commit };

// One that was drawn: a character on a card, a still as a print, anything else as its icon on either.
class GachaRewardIconView : public TypedViewBase<Models::GachaItemObject> {
 public:
  Ref<Image> rewardIcon, back, frame;
  Ref<FactPicture> attribute;
  Ref<Label> nameText;
  std::vector<Ref<Object>> stars;
  Ref<RewardIconView> thing;
  Ref<Object> isNewIcon, special, effectRare, effectSuperRare;  // `special` only on a character
  LAYOUT_OF(ViewBase, GachaRewardIconView, rewardIcon, back, frame, attribute, nameText, stars, thing, isNewIcon, special, effectRare,
            effectSuperRare);
  void Refresh(const Models::GachaItemObject& item) override;
  Tween Land(float delay);  // unseen before that

 private:
  void ShowCard(const Models::GachaItemObject& item, bool isThing);
  std::optional<Vec3> naturalScale;
  Subscription picture;
};

// All that was drawn. A single card stands large in the middle.
class GachaRewardView : public TypedViewBase<std::vector<Models::GachaItemObject>> {
 public:
  Ref<GachaRewardIconView> onceRewardIcon;
  std::vector<Ref<GachaRewardIconView>> tenRewardIcons;
  Ref<Object> rays;  // behind the rarest
  LAYOUT_OF(ViewBase, GachaRewardView, onceRewardIcon, tenRewardIcons, rays);
  void Refresh(const std::vector<Models::GachaItemObject>& items) override;
  Task<> Arrive();  // one after another, the rarest last

 private:
  std::vector<Ref<GachaRewardIconView>> shown;
  std::size_t best = 0;
  bool isRare = false;
};

using ResultGachaButtonView = GachaButtonView;  // draws the same once more

class GachaResultView : public ViewBase {
 public:
  Ref<GachaRewardView> characterRewardView, stillRewardView;
  Ref<Object> buttonView, confirmRoot;  // the foot, and what stands there as long as it can be drawn again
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
  Task<> Show();       // uncovers the screen; the cards arrive while the player may go on
  Task<> CloseView();  // covers it
  Task<> Arrival() const { return WaitUntil([this] { return !arrival.IsRunning(); }); }  // ends when they lie there
  Task<GachaResultAnswer> Answer() const;

 private:
  Ref<GachaResultView> view;
  Task<> arrival;
};

}  // namespace Velnor
