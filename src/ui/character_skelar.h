#pragma once
#include <list>

#include "common/velnor.h"
#include "engine/draw/figure.h"

namespace Velnor {

// Slot for one animated figure. Its display settings persist when the figure is replaced.
class SkelarObjectBase : public VorbexBase {
 public:
  Observable<int> OrderInLayer{this};
  Observable<bool> Visible{this, true}, FlipX{this}, Paused{this};
  Subject<> OnFinish{this};  // a non-looping animation has ended
  Ref<Figure> Renderer;      // null: the slot is empty

  void Setup(const std::string& path);  // path in content/resources/; replaces the current figure
  virtual void Release();
  void Play(const std::string& animationName);  // name of a clip in content/clips/figure/
  void SetTime(float time) { if (Renderer) Renderer->Seek(time); }
  float GetNormalizedTime() const { return Renderer && Renderer->Length() > 0 ? Renderer->Time() / Renderer->Length() : 0; }
  void ManualUpdate(float deltaTime);  // pauses automatic playback and advances by `deltaTime`

  void OnCreate() override;

 protected:
  virtual void Apply();
};

// Figure of a character, with its origin at the feet and with the sounds of its animations. Shows a loading indicator until its textures
// are loaded.
class CharacterSkelar : public SkelarObjectBase {
 public:
  Task<> Load(std::string avatarName);
  void Release() override;

  const Engine::Color& Color() const { return color; }
  void SetColor(const Engine::Color& value) { color = value, Apply(); }
  void SetAlpha(float value) { color.a = value, Apply(); }
  void Fill(const Engine::Color& over, float phase) { fill = over, fillPhase = phase, Apply(); }  // phase: opacity, 0 to 1
  void SetOutlineColor(const Engine::Color& value) { outline = value, Apply(); }
  LAYOUT_OF(SkelarObjectBase, CharacterSkelar);

 protected:
  void Apply() override;

 private:
  Engine::Color color, fill, outline{0, 0, 0};
  float fillPhase = 0;
  Ref<Object> loadingSkelar;
};

// LRU cache of figure textures, so that recently shown figures appear without loading.
class CharacterSkelarLoader {
 public:
  static constexpr std::size_t cacheCount = 16;
  static Task<bool> LoadSkelarAsset(std::string avatarName) { return Load("Character/" + avatarName); }
  static Task<bool> LoadEffectTemplate(std::string effectName) { return Load("Effect/" + effectName); }
  static void Clear() { kept.clear(); }  // textures in use stay loaded

 private:
  static Task<bool> Load(std::string path);  // false: not found, which is logged as an error
  struct Kept {
    std::string path;
    std::vector<std::shared_ptr<const Sprite>> images;
  };
  static inline auto& kept = *new std::list<Kept>;  // most recently used first
};

NAMED_ENUM(SkelarMoveType, Up, Down, Front, Back)

// Converts the events in the clips of a figure: `sound_...` names a cue; `move_...` events come in pairs, for the start and end of a
// movement.
class CharacterSkelarEvent : public VorbexBase, public IClipEvents {
 public:
  using MoveType = SkelarMoveType;
  struct Move {
    MoveType type;
    float duration;
  };
  Subject<std::string> OnPlaySound{this};  // name of the cue
  Subject<Move> OnMoveStart{this};
  Subject<MoveType> OnMoveEnd{this};
  static MoveType ToMoveType(const std::string& eventName);

  void OnClipEvent(const std::string& name, int number) override;
  LAYOUT_OF(VorbexBase, CharacterSkelarEvent);
};

}  // namespace Velnor
