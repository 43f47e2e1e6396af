#pragma once
#include "engine/motion/animator.h"
#include "gacha/gacha.h"
#include "ui/movie_player.h"

// The draw, as it is seen: somebody strikes through a dark window, and comes out of the light. What was drawn is known before; whoever
// taps only sees it sooner.
namespace Velnor {

// The dark window. Each blow makes its light rarer, up to that of the best card.
class GlassAnimationView : public ViewBase, public IClipEvents {
 public:
  LAYOUT_OF(ViewBase, GlassAnimationView);
  Task<> Play(GachaRarityMode mode);
  void OnClipEvent(const std::string& name, int number) override;
};

// One card: who it is shows first as an outline.
class GachaAnimationView : public ViewBase, public IClipEvents {
 public:
  Ref<Image> ground, emblem, burst, characterCard, stillCard;
  Ref<RewardIconView> thing;  // neither a character nor a still
  Ref<Object> still, serif, special;
  std::vector<Ref<Object>> stars;
  Ref<Label> titleText, nameText, serifText;
  std::vector<Color> teamColors;  // the last one for all others
  LAYOUT_OF(ViewBase, GachaAnimationView, ground, emblem, burst, characterCard, stillCard, thing, still, serif, special, stars,
            titleText, nameText, serifText, teamColors);

  void SetData(const Models::GachaItemObject& item);
  Task<> PlayAnimator();
  void FinishAnimator();  // at once
  void OnClipEvent(const std::string& name, int number) override;

 private:
  Animator& Motion() const { return *object->Get<Animator>(); }
  std::string State() const;  // of its animator
  void SetCharacterData(int characterId);
  void SetTeam(int teamId);
  GachaRarityMode mode{};
  int rarity = 0, characterMasterId = 0;
  Subscription picture, emblemPicture;
};

class GachaPlayView : public ViewBase {
 public:
  Ref<VelnorButton> skipSectionButton, skipAllButton;  // the first one is the whole screen
  Ref<MoviePlayer> startMoviePlayer;
  Ref<GlassAnimationView> glass;
  Ref<GachaAnimationView> card;
  Ref<Object> tapToNext;
  LAYOUT_OF(ViewBase, GachaPlayView, skipSectionButton, skipAllButton, startMoviePlayer, glass, card, tapToNext);

  void Show();
  Task<> PlayAll(std::vector<Models::GachaItemObject> items);  // dropped, it ends where it is
  void StopSound();

 private:
  Task<> PlayMovie();
  Task<> PlayCard(Models::GachaItemObject item);
};

class GachaPlayPresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, GachaPlayPresenter, view);
  Task<> Play(std::vector<Models::GachaItemObject> items);  // begins and ends with a covered screen
  void CloseView() { view->object->SetActive(false); }

 private:
  Ref<GachaPlayView> view;
};

}  // namespace Velnor
