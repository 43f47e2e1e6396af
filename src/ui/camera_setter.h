#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// The bands in which cameras draw, each with a layer of its own.
NAMED_ENUM(DepthType, Non = 0, Background = 100, Scene_Under = 1000, Scene_Middle = 1010, Scene_Over = 1020, Header = 10000,
           Adv = 12000, CommonDialog = 15000, ScreenMask = 20000, SystemDialog = 21000, TouchEffect = 30000,
           RenderTexture1 = 40000, RenderTexture2 = 41000)
std::vector<std::string> LayerNames();  // for the engine, once at the start

NAMED_ENUM(CameraSettingType, Non = 0, DepthOnly = 100, Standard2D = 1000, Standard2D_ExceptCullingMask = 1001, Standard3D = 2000,
           SkelarViewer = 2001, StandardRenderTexture = 3000, Vuvo = 4000)
NAMED_ENUM(CanvasSettingType, Non = 0, OrderOnly = 100, Standard = 1000, Background = 2000, Debug = 90000)
NAMED_ENUM(OrderType, Non = 0, Under = 1000, Middle = 1010, Over = 1020)

// Sets up the camera on its object by its kind and its band.
class CameraSetter : public VorbexBase {
 public:
  using SettingType = CameraSettingType;
  static constexpr float DefaultFieldOfView = 60, RenderTextureOrthographicSize = 60;

  void Setup();
  void ReInitializeDepth(int depth);  // within the band: a higher one draws later
  void SetDepth(DepthType depth);
  int GetDepthOffset() const { return DepthOffset; }
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, CameraSetter, Type, Depth, DepthOffset);

 private:
  SettingType Type = SettingType::Standard2D;
  DepthType Depth = DepthType::Scene_Middle;
  int DepthOffset = 0;
};

// Sets up the canvas on its object by its kind and its place among the canvases of one camera.
class CanvasSetter : public VorbexBase {
 public:
  using SettingType = CanvasSettingType;

  void Setup();
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, CanvasSetter, Type, Order, OrderOffset);

 private:
  SettingType Type = SettingType::Standard;
  Velnor::OrderType Order = OrderType::Middle;
  int OrderOffset = 0;
};

}  // namespace Velnor
