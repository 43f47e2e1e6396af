#pragma once
#include "engine/motion/animator.h"
#include "gacha/gacha.h"
#include "ui/movie_player.h"

// Animation of a draw: a movie, a window that is broken, then the cards. The results are known beforehand; taps only skip ahead.
namespace Velnor {

// The window. With each hit its light shows a higher rarity, up to that of the best card.
class GlassAnimationView : public ViewBase, public IClipEvents {
 public:
  LAYOUT_OF(ViewBase, GlassAnimationView);
  Task<> Play(GachaRarityMode mode);
  void OnClipEvent(const std::string& name, int number) override;
};

// A card. Its content appears as a silhouette first.
class GachaAnimationView : public ViewBase, public IClipEvents {
 public:
  Ref<Image> ground, emblem, burst, characterCard, stillCard;
  Ref<RewardIconView> thing;  // for items that are neither characters nor stills
  Ref<Object> still, serif, special;  // serif: the character's line of speech; special: "SP" badge
  std::vector<Ref<Object>> stars;
  Ref<Label> titleText, nameText, serifText;
  std::vector<Color> teamColors;  // by team id, starting at 1; the last one is for all others
  LAYOUT_OF(ViewBase, GachaAnimationView, ground, emblem, burst, characterCard, stillCard, thing, still, serif, special, stars,
            titleText, nameText, serifText, teamColors);

  void SetData(const Models::GachaItemObject& item);
  Task<> PlayAnimator();
  void FinishAnimator();  // jumps to the end of the animation
  void OnClipEvent(const std::string& name, int number) override;

 private:
  Animator& Motion() const { return *object->Get<Animator>(); }
  std::string State() const;  // name of the animator's state
  void SetCharacterData(int characterId);
  void SetTeam(int teamId);
  GachaRarityMode mode{};
  int rarity = 0, characterMasterId = 0;
  Subscription imageLoad, emblemLoad;
};

class GachaPlayView : public ViewBase {
 public:
  Ref<VelnorButton> skipSectionButton, skipAllButton;  // skipSectionButton covers the whole screen
  Ref<MoviePlayer> startMoviePlayer;
  Ref<GlassAnimationView> glass;
  Ref<GachaAnimationView> card;
  Ref<Object> tapToNext;
  LAYOUT_OF(ViewBase, GachaPlayView, skipSectionButton, skipAllButton, startMoviePlayer, glass, card, tapToNext);

  void Show();
  Task<> PlayAll(std::vector<Models::GachaItemObject> items);  // stops when the task is destroyed
  void StopSound();

 private:
  Task<> PlayMovie();
  Task<> PlayCard(Models::GachaItemObject item);
};

class GachaPlayPresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, GachaPlayPresenter, view);
  Task<> Play(std::vector<Models::GachaItemObject> items);  // the screen must be faded out before, and is faded out afterwards
  void CloseView() { view->object->SetActive(false); }

 private:
  Ref<GachaPlayView> view;
};

}  // namespace Velnor
