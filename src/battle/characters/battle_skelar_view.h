#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"
#include "engine/draw/figure.h"
#include "ui/billboard_base.h"

// What an object of a battle can carry that nobody steers.
namespace Velnor::Battle {

// A figure on its own: it plays one motion after another.
class BattleSkelarView : public VorbexBase {
 public:
  Subject<std::string> OnComplete{this};  // the motion that has ended
  LAYOUT_OF(VorbexBase, BattleSkelarView);

  void Load(const std::string& name);  // of resources/Character/, in place of the one before
  void Unload();
  const Ref<Figure>& SkelarObject() const { return skelar; }
  void Play(const std::string& motion, bool isForce = false);  // a paused one waits with it
  void SetTime(float seconds) { if (skelar) skelar->Seek(seconds); }
  void Stop() { Play("idle"); }
  void Pause() { SetPaused(true); }
  void Resume() { SetPaused(false); }
  void SetFlip(bool flip) { object->transform.scale.x = flip ? -1 : 1; }
  bool IsFlip() const { return skelar && object->transform.scale.x < 0; }
  void SetVisible(bool isVisible) { if (skelar) skelar->object->SetActive(isVisible); }
  void Fill(Color color, float phase);

 private:
  void SetPaused(bool value);
  Ref<Figure> skelar;
  bool isPaused = false;
};

// Leans back as the battle's camera looks down, so that nobody looks shorter than he is drawn.
class BattleBillboard final : public BillboardBase {
 public:
  void OnStart() override;
  void OnLateFrame() override;
  LAYOUT_OF(BillboardBase, BattleBillboard);
};

// These keep to 16 by 9, in the middle of a screen of another shape. The camera does so behind black bars.
class BattleCameraAspectScaleFitter : public VorbexBase {
 public:
  Ref<Camera> scalingCamera;
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, BattleCameraAspectScaleFitter, scalingCamera);
};
class BattleUIAspectScaleFitter : public VorbexBase {
 public:
  Ref<Object> rectTransform;
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, BattleUIAspectScaleFitter, rectTransform);
};

}  // namespace Velnor::Battle
