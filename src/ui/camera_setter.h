#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// Depth bands of the cameras. Each band has its own layer.
NAMED_ENUM(DepthType, Non = 0, Background = 100, Scene_Under = 1000, Scene_Middle = 1010, Scene_Over = 1020, Header = 10000,
           Adv = 12000, CommonDialog = 15000, ScreenMask = 20000, SystemDialog = 21000, TouchEffect = 30000,
           RenderTexture1 = 40000, RenderTexture2 = 41000)
std::vector<std::string> LayerNames();  // to be registered with the engine at startup

NAMED_ENUM(CameraSettingType, Non = 0, DepthOnly = 100, Standard2D = 1000, Standard2D_ExceptCullingMask = 1001, Standard3D = 2000,
           SkelarViewer = 2001, StandardRenderTexture = 3000, Vuvo = 4000)
NAMED_ENUM(CanvasSettingType, Non = 0, OrderOnly = 100, Standard = 1000, Background = 2000, Debug = 90000)
NAMED_ENUM(OrderType, Non = 0, Under = 1000, Middle = 1010, Over = 1020)

// Configures the camera on its object for its type and depth band.
class CameraSetter : public VorbexBase {
 public:
  using SettingType = CameraSettingType;
  static constexpr float DefaultFieldOfView = 60, RenderTextureOrthographicSize = 60;

  void Setup();
  void ReInitializeDepth(int depth);  // offset within the band: higher ones draw later
  void SetDepth(DepthType depth);
  int GetDepthOffset() const { return DepthOffset; }
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, CameraSetter, Type, Depth, DepthOffset);

 private:
  SettingType Type = SettingType::Standard2D;
  DepthType Depth = DepthType::Scene_Middle;
  int DepthOffset = 0;
};

// Configures the canvas on its object for its type and its order among the canvases of a camera.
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
