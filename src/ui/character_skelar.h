#pragma once
#include <list>

#include "common/velnor.h"
#include "engine/draw/figure.h"

namespace Velnor {

// A place for one figure, which keeps how it is shown whoever stands there.
class SkelarObjectBase : public VorbexBase {
 public:
  Observable<int> OrderInLayer{this};
  Observable<bool> Visible{this, true}, FlipX{this}, Paused{this};
  Subject<> OnFinish{this};  // what was played has ended, and is no loop
  Ref<Figure> Renderer;      // none: nobody stands there

  void Setup(const std::string& path);  // of resources/; whoever stood there goes
  virtual void Release();
  void Play(const std::string& animationName);  // a clip of content/clips/figure/
  void SetTime(float time) { if (Renderer) Renderer->Seek(time); }
  float GetNormalizedTime() const { return Renderer && Renderer->Length() > 0 ? Renderer->Time() / Renderer->Length() : 0; }
  void ManualUpdate(float deltaTime);  // from now on only this moves it

  void OnCreate() override;

 protected:
  virtual void Apply();
};

// One of the cast, his feet where its object is, heard as he moves. Until his pictures are there, a sign of loading stands in his place.
class CharacterSkelar : public SkelarObjectBase {
 public:
  Task<> Load(std::string avatarName);
  void Release() override;

  const Engine::Color& Color() const { return color; }
  void SetColor(const Engine::Color& value) { color = value, Apply(); }
  void SetAlpha(float value) { color.a = value, Apply(); }
  void Fill(const Engine::Color& over, float phase) { fill = over, fillPhase = phase, Apply(); }
  void SetOutlineColor(const Engine::Color& value) { outline = value, Apply(); }
  LAYOUT_OF(SkelarObjectBase, CharacterSkelar);

 protected:
  void Apply() override;

 private:
  Engine::Color color, fill, outline{0, 0, 0};
  float fillPhase = 0;
  Ref<Object> loadingSkelar;
};

// Keeps the pictures of who was shown last, so that they come at once the next time.
class CharacterSkelarLoader {
 public:
  static constexpr std::size_t cacheCount = 16;
  static Task<bool> LoadSkelarAsset(std::string avatarName) { return Load("Character/" + avatarName); }
  static Task<bool> LoadEffectTemplate(std::string effectName) { return Load("Effect/" + effectName); }
  static void Clear() { kept.clear(); }  // what is still shown stays

 private:
  static Task<bool> Load(std::string path);  // false: there is none, and the log says so
  struct Kept {
    std::string path;
    std::vector<std::shared_ptr<const Sprite>> pictures;
  };
  static inline auto& kept = *new std::list<Kept>;  // the last one used first
};

// What a figure's clips call for: sounds, and ways through the field from one key to the next of that name.
NAMED_ENUM(SkelarMoveType, Up, Down, Front, Back)
class CharacterSkelarEvent : public VorbexBase, public IClipEvents {
 public:
  using MoveType = SkelarMoveType;
  struct Move {
    MoveType type;
    float duration;
  };
  Subject<std::string> OnPlaySound{this};  // a cue
  Subject<Move> OnMoveStart{this};
  Subject<MoveType> OnMoveEnd{this};
  static MoveType ToMoveType(const std::string& eventName);

  void OnClipEvent(const std::string& name, int number) override;
  LAYOUT_OF(VorbexBase, CharacterSkelarEvent);
};

}  // namespace Velnor
