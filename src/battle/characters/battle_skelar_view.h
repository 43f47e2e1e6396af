#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"
#include "engine/draw/figure.h"
#include "ui/billboard_base.h"

// Components for battle layouts: figures that aren't fighters, billboards, and letterboxing.
namespace Velnor::Battle {

// Figure without a fighter's logic, which only plays animations.
class BattleSkelarView : public VorbexBase {
 public:
  Subject<std::string> OnComplete{this};  // name of the finished animation
  LAYOUT_OF(VorbexBase, BattleSkelarView);

  void Load(const std::string& name);  // from resources/Character/; replaces the previous figure
  void Unload();
  const Ref<Figure>& SkelarObject() const { return skelar; }
  void Play(const std::string& motion, bool isForce = false);  // isForce: moves even while paused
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

// Tilts a figure towards the battle camera, which looks down, so that it isn't foreshortened.
class BattleBillboard final : public BillboardBase {
 public:
  void OnStart() override;
  void OnLateFrame() override;
  LAYOUT_OF(BillboardBase, BattleBillboard);
};

// Both limit their content to a centered 16:9 area on other screens. The first one covers the rest of the camera image with black bars.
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
